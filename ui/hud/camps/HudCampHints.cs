using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The button that shows each camp's box on the ground, and when and where to lead its creeps to stack or to pull them.</summary>
internal sealed class HudCampHints
{
    private const float GlowSize = 112f;
    private const float LabelLift = 18f;

    /// <summary>How far beyond the screen a label is still placed, as a share of the screen.</summary>
    private const float Overscan = 0.1f;

    private readonly string stackWord = GameData.Localize("KELVO_HUD_NeutralPull_Stack", "Стак");
    private readonly string pullWord = GameData.Localize("KELVO_HUD_NeutralPull_Pull", "Отвод");
    private readonly string nowWord = $"<color=#ff4a3d>{GameData.Localize("KELVO_HUD_NeutralPull_Now", "Сейчас")}</color>";
    private readonly List<Label> labels = [];
    private readonly MobileHud hud;
    private readonly Image glow;
    private readonly UiRect labelRoot;
    private CampHintDrawing? drawing;
    private readonly ValueWatch<byte> stacks = new();
    private (int Second, ulong Empty)? built;

    public HudCampHints(MobileHud hud)
    {
        this.hud = hud;
        string title = GameData.Localize("KELVO_HudLayout_CampHints", "Подсказка лагерей");
        var button = HudWidgets.RoundButton(hud.Controls, "CampHints", SizeComms, "ico_camp_stack", Toggle, title);
        glow = HudWidgets.Disc(button, "Glow", "ring_thin", GlowSize, Gold);
        glow.Enabled = false;
        hud.Layout.Register("camphints", title, button.PlaceAt(CommsPlace.CampHints));
        labelRoot = Fill(Rect(hud.Root, "CampHintLabels")).Batched(clickable: false);
        labelRoot.MoveToBack();
        labelRoot.SetActive(false);
    }

    public bool On { get; private set; }

    private Team Side => hud.Hero.Team;

    public void Toggle()
    {
        On = !On;
        glow.Enabled = On;
        labelRoot.SetActive(On);
        drawing ??= CampHintDrawing.Create();
        drawing.Object.SetActive(On);
        built = null;
    }

    /// <summary>Call after the camera has moved.</summary>
    public void Follow()
    {
        if (!On)
            return;

        foreach (byte count in hud.Hero.CampStacks)
            stacks.Add(count);
        bool stacked = stacks.Changed();
        var state = (Maths.Floor(GameClient.MatchTime), hud.Hero.CampEmptyMask);
        if (stacked || state != built)
            Rebuild(GameClient.MatchTime);
        built = state;
        for (int i = 0; i < labels.Count; i++)
            Place(labels[i], MapData.Camps[i].Box);
    }

    public void Destroy() => drawing?.Object.Destroy();

    private void Rebuild(float time)
    {
        drawing!.Clear();
        for (int i = 0; i < MapData.Camps.Count; i++)
        {
            var camp = MapData.Camps[i];
            bool empty = (hud.Hero.CampEmptyMask >> i & 1) != 0;
            Draw(camp, empty, time);
            if (i == labels.Count)
                labels.Add(NewLabel());
            labels[i].Print(TextOf(camp, i < hud.Hero.CampStacks.Length ? hud.Hero.CampStacks[i] : 0, time));
            labels[i].Color = empty ? Muted : Ink;
        }

        drawing.Upload();
    }

    private void Draw(in MapData.Camp camp, bool empty, float time)
    {
        drawing!.Outline(camp.Box, empty ? Lumaro.CampEmpty : Lumaro.CampBox);
        bool stackOnLeft = CampHints.StackOnLeft(camp);
        if (camp.StackStart >= 0)
            drawing.Arrow(camp.Box, stackOnLeft, camp.StackArrow, CampHints.InStack(camp, time) ? Lumaro.CampNow : Lumaro.CampStack);
        if (!CampHints.HasPull(camp, Side))
            return;

        int heading = hud.Hero.Team == Team.Radiant ? camp.RadiantPullArrow : camp.DirePullArrow;
        drawing.Arrow(camp.Box, !stackOnLeft, heading, CampHints.InPull(camp, Side, time) ? Lumaro.CampNow : Lumaro.CampPull);
    }

    private ReadOnlySpan<char> TextOf(in MapData.Camp camp, int stacked, float time)
    {
        var stack = camp.StackStart >= 0 ? Wait(stackWord, CampHints.InStack(camp, time), CampHints.UntilStack(camp, time)) : [];
        var pull = CampHints.HasPull(camp, Side)
            ? Wait(pullWord, CampHints.InPull(camp, Side, time), CampHints.UntilPull(camp, Side, time))
            : [];
        string gap = stack.IsEmpty || pull.IsEmpty ? "" : "   ";
        return stacked > 0 ? Draft.Of($"{stack}{gap}{pull}  ×{stacked + 1}") : Draft.Of($"{stack}{gap}{pull}");
    }

    private ReadOnlySpan<char> Wait(string word, bool now, float seconds) =>
        now ? Draft.Of($"{word} {nowWord}") : Draft.Of($"{word} {Maths.Ceil(seconds)} с");

    private Label NewLabel()
    {
        var label = Txt(labelRoot, "Camp", "", 22, Ink, shadow: true);
        label.Wrap = false;
        label.Outline = new TextBacking(TextShadow, Vector2.Zero, 2);
        return label;
    }

    private void Place(Label label, Bounds box)
    {
        var seen = hud.Rig.Cam.WorldToViewportPoint(CampHintDrawing.MiddleOf(box) + Vector3.UnitZ * box.Extents.Z);
        label.Enabled = seen is { X: > -Overscan and < 1 + Overscan, Y: > -Overscan and < 1 + Overscan, Z: > 0 }
            && seen.Z < hud.Rig.Cam.FarClip;
        if (label.Enabled)
            Pin(label.Rect, Anchor.BL, 0, 0, seen.X * labelRoot.Size.X, seen.Y * labelRoot.Size.Y + LabelLift);
    }
}
