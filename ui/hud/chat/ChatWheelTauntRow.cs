using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The pill under the chat wheel that plays the hero's taunt.</summary>
internal sealed class ChatWheelTauntRow
{
    private const float Drop = 400f;

    private static readonly Vector2 Size = new(560f, 84f);
    private static readonly Vector2 IconSize = new(104f, 72f);

    private readonly HeroMirror hero;
    private readonly UiRect row;
    private readonly Image icon;
    private readonly Label title;
    private readonly Label seconds;
    private TauntDef? taunt;

    public ChatWheelTauntRow(UiRect overlay, HeroMirror hero, Action sent)
    {
        this.hero = hero;
        row = Center(Panel(overlay, "Taunt", "pill_dark", raycast: true).Rect, Size.X, Size.Y, dy: -Drop);
        icon = Img(row, "Icon");
        icon.KeepAspect = true;
        Pin(icon.Rect, Anchor.ML, IconSize.X, IconSize.Y, Space10);
        title = Txt(row, "Name", "", 26, Ink, TextAlign.MiddleLeft, shadow: true);
        Fill(title.Rect, left: IconSize.X + Space22, right: 70);
        seconds = Txt(row, "Cd", "", 26, Muted, TextAlign.MiddleRight, shadow: true);
        Fill(seconds.Rect, right: Space22);
        OnClick(row, () =>
        {
            GameClient.Send(GameCommand.Taunt(taunt!.Id));
            sent();
        });
    }

    public void Show(bool wanted)
    {
        var equipped = TauntDef.Worn(hero.Npc, hero.Appearance);
        row.SetActive(wanted && equipped is not null);
        if (equipped is null)
            return;

        if (taunt != equipped)
        {
            taunt = equipped;
            icon.Sprite = Resources.Load<Sprite>("TauntIcons/" + taunt.Icon);
            icon.Enabled = icon.Sprite is not null;
            title.Text = taunt.Title;
        }

        bool cooling = hero.TauntCooldown > HudTauntButton.ReadyBelow;
        seconds.Text = cooling ? HudWidgets.Countdown(hero.TauntCooldown) : "";
        title.Color = cooling ? Muted : Ink;
    }
}
