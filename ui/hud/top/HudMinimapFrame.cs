using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The small map in the upper left corner, with its pings and the button that opens the large one.</summary>
internal sealed class HudMinimapFrame
{
    public const float CentreX = 261f;

    private const float CentreY = 205f;
    private const float Border = 6f;
    private const float PingSize = 26f;
    private const float ExpandSize = 52f;
    private const float ExpandIconSize = 32f;

    private static readonly MinimapStyle Style = new(PerUnit: 0.0375f, MinIcon: 12, Tower: 12, Creep: 8, HeroRing: 40, HeroIcon: 30);

    private readonly HudMinimap minimap;

    public HudMinimapFrame(MobileHud hud)
    {
        var frame = At(Panel(hud.Controls, "Minimap", raycast: true).Rect, Anchor.TL, CentreX, CentreY, SizeMinimap, SizeMinimap);
        var map = Img(frame, "Map", HudMinimap.MapSprite, MinimapTint, raycast: true);
        Fill(map.Rect, Border, Border, Border, Border).Batched();
        Pings = HudPingMarks.Attach(map.Rect, PingSize);
        minimap = HudMinimap.Create(hud, map, Style);
        minimap.OnPick = point => hud.Casting.Armed is not null && hud.Casting.FireArmed(point);
        minimap.OnRelease = () =>
        {
            if (hud.CameraFollows)
                hud.Rig.Recenter();
        };

        // Beside the map: every corner of it has something to show.
        var expand = Pos(Panel(frame, "Expand", "pill_dark", raycast: true).Rect, SizeMinimap + Border, 0, ExpandSize, ExpandSize);
        Disc(expand, "I", "ico_expand", ExpandIconSize);
        OnClick(expand, () => hud.Open(hud.MapPanel));
        HudLongPressTip.Add(expand, "Большая карта");
        hud.Layout.Register("minimap", "Мини-карта", frame);
    }

    public HudPingMarks Pings { get; }

    /// <summary>The ground that the map shows at a screen point; null outside the map.</summary>
    public Vector3? MapPoint(Vector2 screen) => minimap.ScreenToWorld(screen, out var point) ? point : null;
}
