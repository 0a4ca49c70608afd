using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The sheet where the player chooses one of a hero's scepter or shard upgrades.</summary>
public sealed class MobileUpgradePicker : MobilePanel
{
    private const float CardW = 600;
    private const float CardH = 660;
    private const float CardGap = 30;

    private readonly List<(int Id, Image Card, OpacityGroup Opacity)> options = [];
    private UiRect row = null!;
    private Button confirm = null!;
    private bool scepter;
    private int selected;

    private bool ChoiceIsDue => scepter ? hud.Hero.NeedsScepterChoice : hud.Hero.NeedsShardChoice;

    public static MobileUpgradePicker Build(MobileHud hud, UiRect parent)
    {
        var picker = Create<MobileUpgradePicker>(hud, parent, "UpgradePicker");
        picker.Sheet("", 2000, 960);
        picker.headTitle.Size = 34;
        picker.row = TopStrip(Line(MobileUi.Rect(picker.body, "Options"), CardGap, align: TextAlign.UpperCenter).Rect, 24, CardH);
        picker.confirm = Capsule(picker.body, "Confirm", "", gold: true, 30);
        Pin(picker.confirm.Rect, Anchor.BC, 560, 84, 0, 36);
        picker.confirm.Clicked += picker.Confirm;
        return picker;
    }

    /// <summary>Fills the sheet with the scepter's or the shard's options. The selection survives while the mode stays the same.</summary>
    public void SetMode(bool scepter)
    {
        if (Change(ref this.scepter, scepter))
            selected = 0;
        headTitle.Text =
            Localize(scepter ? "KELVO_ChooseUpgrade_ScepterUpgrade" : "KELVO_ChooseUpgrade_ShardUpgrade", "Выберите улучшение");
        Clear(row);
        options.Clear();
        foreach (int id in (scepter ? hud.Hero.Def?.ScepterChoiceIds : hud.Hero.Def?.ShardChoiceIds) ?? [])
            BuildOption(id);
        Refresh();
    }

    public override void Refresh()
    {
        int taken = scepter ? hud.Hero.ScepterUpgrade : hud.Hero.ShardUpgrade;
        if (taken != 0)
            selected = taken;
        foreach (var (id, card, opacity) in options)
        {
            card.Sprite = HudWidgets.CardFace(chosen: ChoiceIsDue && id == selected && id != taken, owned: id == taken);
            opacity.Alpha = taken != 0 && id != taken ? 0.45f : 1;
        }
        SetCapsule(confirm, Localize("KELVO_ChooseUpgrade_Confirm", "Подтвердить"), ChoiceIsDue && selected != 0, gold: true);
    }

    public void Confirm()
    {
        if (selected == 0 || !ChoiceIsDue)
            return;
        GameClient.Send(GameCommand.ChooseUpgrade(scepter, selected));
        hud.Close(this);
    }

    private void BuildOption(int id)
    {
        var card = Panel(row, "Option" + id, "card", raycast: true);
        Column(Prefer(card.Rect, CardW, CardH), 12, new Insets(26, 26, 22, 22));
        card.Rect.Get<LayoutElement>()!.FlexibleWidth = 0;
        Txt(card.Rect, "Title", KelvoText.OptionTitle(id), 30, Gold2, TextAlign.MiddleLeft, Heading, shadow: true);
        List<AbilityMirror> abilities = [];
        KelvoText.UpgradeAbilities(hud.Hero, scepter, id, abilities);
        foreach (var ability in abilities)
        {
            var heading = Line(MobileUi.Rect(card.Rect, ability.Def!.Name), 16).Rect;
            Prefer(Img(heading, "Icon", SpellIcon(ability) ?? S("btn_fill")).Rect, 80, 80);
            var name = Txt(heading, "Name", KelvoText.AbilityName(ability.Def), 28, Ink, TextAlign.MiddleLeft);
            Prefer(name.Rect, width: 0, flexibleWidth: 1);
            if (KelvoText.UpgradeDescription(ability, scepter, new KelvoText.UpgradePreview(hud.Hero, scepter, id)) is { Length: > 0 } text)
                Txt(card.Rect, "Desc", text, 24, Ink, TextAlign.UpperLeft, Regular);
        }
        OnClick(card.Rect, () =>
        {
            selected = id;
            Refresh();
        });
        options.Add((id, card, card.Rect.Add<OpacityGroup>()));
    }
}
