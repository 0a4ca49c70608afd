using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The button that shows while the hero has illusions or summons. A tap hands the controls to them or back, a hold to them and the
/// hero together; the button beside it calls them back.
/// </summary>
internal sealed class HudSquad
{
    private const float SquadX = 790f;
    private const float SquadY = 640f;
    private const float SquadSize = 112f;
    private const float RallySize = 84f;
    private const float RallyDistance = 124f;
    private const float SquadScan = 0.15f;
    private const float PortraitShare = 0.86f;
    private const float PressedScale = 0.93f;

    private static readonly Color IllusionTint = new(0.62f, 0.8f, 1f);

    /// <summary>The picture of an ability or an item for the units whose names begin so.</summary>
    private static readonly (string Prefix, string Icon)[] SquadIcons =
    [
        ("npc_kelvo_broodmother_spider", "broodmother_spawn_spiderlings"),
        ("npc_kelvo_invoker_forged_spirit", "invoker_forge_spirit"),
        ("npc_kelvo_wraith_king_skeleton", "skeleton_king_bone_guard"),
        ("npc_kelvo_juggernaut_healing_ward", "juggernaut_healing_ward"),
        ("npc_kelvo_necronomicon", "item_demonicon"),
    ];

    private readonly MobileHud hud;
    private readonly HudOrders orders;
    private readonly HudSquadFrame frame;
    private readonly UiRect button;
    private readonly UiRect rally;
    private readonly Image portrait;
    private readonly Image rim;
    private readonly Label count;
    private readonly Label caption;
    private float nextScan;
    private (string? Npc, EntityKind Kind)? shownLeader;

    public HudSquad(MobileHud hud)
    {
        this.hud = hud;
        orders = hud.Orders;
        frame = new HudSquadFrame(hud.Controls);

        button = Ring(hud.Controls, "Squad", SquadSize, icon: null, rim: "btn_fill").PlaceAt(Anchor.TL, SquadX, SquadY).Batched();
        MenuPress.On(button.Object.Add(new HudSquadButton(Toggle, () => orders.SetControl(ControlTarget.All))), PressedScale);
        portrait = RoundIcon(button, SquadSize * RingIconScale, S("ico_squad"));
        rim = Disc(button, "Rim", "rim", SquadSize);
        var pill = Center(Img(button, "Count", "pill_dark", GlassSolid).Rect, width: 48, height: 34, dx: 46, dy: 46);
        count = Overprint(pill, "N", 22, Gold2, shadow: false);
        caption = Caption(button, "", SquadSize);

        rally = Center(Ring(button, "Rally", RallySize, "ico_rally", "КО МНЕ"), RallySize, RallySize, RallyDistance);
        MenuPress.On(OnClick(rally, Rally));
        hud.Layout.Register("squad", "Отряд (иллюзии и призванные)", button);
        hud.Layout.Reserve(button, HudRoom.Elsewhere);
    }

    /// <summary>The room of its buttons, which they also need while they are hidden.</summary>
    public Rect Area
    {
        get
        {
            var first = button.AreaIn(hud.Root);
            var second = rally.AreaIn(hud.Root);
            var corner = Vector2.Min(first.Min, second.Min);
            return new Rect(corner, Vector2.Max(first.Max, second.Max) - corner);
        }
    }

    public void Show()
    {
        if (Time.Unscaled >= nextScan)
        {
            nextScan = Time.Unscaled + SquadScan;
            orders.ScanSquad();
        }

        bool commanding = orders.Control != ControlTarget.Hero;
        frame.Show(commanding);
        button.SetActive(orders.SquadUnits.Count > 0 || hud.EditingLayout);
        rally.SetActive(hud.Hero.SquadManual > 0);
        count.Text = Digits(orders.SquadUnits.Count);
        rim.Color = commanding ? ToggleRim : Color.White;
        caption.Text = orders.Control == ControlTarget.All ? "ВСЕ" : "ОТРЯД";
        caption.Color = commanding ? ToggleRim : Muted;
        if (orders.SquadUnits is [var leader, ..] && shownLeader != (leader.Npc, leader.Kind))
            ShowPortrait(leader);
    }

    private static Sprite? IconOf(ClientEntity unit)
    {
        if (unit.Kind == EntityKind.Illusion)
            return HeroIcon(unit.Npc);

        foreach (var (prefix, icon) in SquadIcons)
        {
            if (unit.Npc?.StartsWith(prefix) == true)
                return ItemDef.Get(icon)?.IconSprite ?? SpellIcon(icon);
        }
        return null;
    }

    private void ShowPortrait(ClientEntity leader)
    {
        shownLeader = (leader.Npc, leader.Kind);
        var icon = IconOf(leader);
        portrait.Sprite = icon ?? S("ico_squad");
        portrait.Rect.SizeDelta = new Vector2(SquadSize * (icon is null ? RingIconScale : PortraitShare));
        portrait.Color = leader.Kind == EntityKind.Illusion ? IllusionTint : Color.White;
    }

    private void Toggle() => orders.SetControl(orders.Control == ControlTarget.Hero ? ControlTarget.Squad : ControlTarget.Hero);

    private void Rally()
    {
        // First, because it may tell the squad to halt, which would end its following.
        orders.SetControl(ControlTarget.Hero);
        GameClient.Send(GameCommand.SquadFollow());
    }
}
