using static Kelvo.Ui.DemoSheet;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The controls of the hero sandbox. Only its sheets take touches, so that the game can be played beside them.</summary>
public sealed class MobileDemoPanel : MobilePanel
{
    private const float SheetW = 690f;
    private const float FooterH = 112f;
    private const float Gap = 12f;
    private const float FooterPadding = 20f;

    private DemoSheet main = null!;
    private DemoMoreSheet more = null!;
    private DemoUnitChips chips = null!;
    private Button pauseButton = null!;

    /// <summary>Kept from the answers, because no snapshot comes while the game stands still.</summary>
    private bool paused;

    /// <summary>The heroes to offer; set by whoever starts the match.</summary>
    public static Func<IReadOnlyList<string>>? Heroes { get; set; }

    protected override int RefreshEveryFrames => 1;

    /// <summary>Builds the panel and its button; null outside the sandbox.</summary>
    public static MobileDemoPanel? Build(MobileHud hud)
    {
        if (GameClient.Mode != MatchMode.Demo)
            return null;

        string title = GameData.Localize("HeroDemo_ButtonCategory", "Проба героя");
        var panel = Create<MobileDemoPanel>(hud, hud.Overlays, "HeroDemo");
        panel.Object.Get<Image>()!.Enabled = false;
        panel.main = new DemoSheet(panel.Rect, "Sheet", Margin, SheetW, title, () => hud.Close(panel), FooterH);
        panel.more = new DemoMoreSheet(panel.Rect, Margin + SheetW + Gap);
        panel.BuildSpawning();
        panel.BuildEditing();
        panel.BuildGlobal();
        panel.BuildFooter();

        var button = HudWidgets.RoundButton(hud.Controls, "HeroDemoButton", SizeCorner, "ico_demo", panel.Toggle, title);
        hud.Layout.Reserve(button.PlaceAt(CornerPlace.Match), HudRoom.Corner);
        button.Object.Add(new DemoHeroWatch(hud.Rig));

        // A panel that was never shown is not told of its end, but the button is.
        button.Object.Add(new DemoFeedback(panel.OnAnswer));
        return panel;
    }

    public override void Refresh()
    {
        main.ShowSwitches(GameClient.Demo);
        SetOn(pauseButton, paused);
        chips.Show();
        more.Show();
    }

    private void Toggle()
    {
        if (Object.ActiveSelf)
            hud.Close(this);
        else
            hud.Open(this);
    }

    private void OnAnswer(DemoAction action, bool done)
    {
        if (action == DemoAction.Pause && done)
            paused = !paused;
        if (DemoTexts.For(action, done, GameClient.Demo) is { } text)
            hud.Toast(text);
    }

    private void BuildSpawning()
    {
        main.Header("SpawnUnits_ButtonCategory", "СОЗДАТЬ", () => more.Toggle(DemoPage.Spawning));
        var picker = new DemoHeroPicker(main, Heroes?.Invoke() ?? []);
        Btn(main.Row(), "ChangeMyHero_Button", "Поменять героя", () => Send(DemoAction.ChangeHero, npc: picker.Chosen))
            .Interactable = picker.Chosen is not null;

        var row = main.Row();
        Btn(row, "Ally_Button", "+Союзник", () => Send(DemoAction.SpawnAlly, npc: picker.Chosen), Radiant);
        Btn(row, "Enemy_Button", "+Враг", () => Send(DemoAction.SpawnEnemy, npc: picker.Chosen), Dire);
        if (UnitTemplates.Has("npc_kelvo_hero_target_dummy"))
            Btn(row, "DummyTarget_Button", "+Мишень", static () => Send(DemoAction.SpawnDummy));
        main.Rule();
    }

    private void BuildEditing()
    {
        main.Header("EditUnits_ButtonCategory", "ВЫБРАННЫЕ СУЩЕСТВА");
        chips = new DemoUnitChips(main);

        var levels = main.Row();
        Edit(levels, "LevelUpSelectedHeroes_Button", "+1 УР.", DemoAction.LevelUp);
        Edit(levels, "MaxLevelUpSelectedHeroes_Button", "+30 УР.", DemoAction.MaxLevel);
        var gifts = main.Row();
        Edit(gifts, "Invuln_Button", "Неуязв.", DemoAction.Invulnerable);
        Edit(gifts, "ScepterSelectedHeroes_Button", "+SCEPTER", DemoAction.Scepter);
        Edit(gifts, "ShardSelectedHeroes_Button", "+SHARD", DemoAction.Shard);
        var fate = main.Row();
        Edit(fate, "SwapTeam_Button", "Сторона", DemoAction.SwapTeam);
        Edit(fate, "Reset_Button", "Сбросить", DemoAction.Reset);
        Edit(fate, "RemoveSpawns_Button", "Удалить", DemoAction.Remove);
        main.Rule();

        void Edit(UiRect row, string key, string fallback, DemoAction action) =>
            Btn(row, key, fallback, () => Send(action, chips.Selected));
    }

    private void BuildGlobal()
    {
        main.Header("Global_ButtonCategory", "Общее", () => more.Toggle(DemoPage.Settings));
        var first = main.Row();
        main.Switch(first, "FreeSpells_Button", "Беск. мана", DemoAction.FreeSpells, DemoFlags.FreeSpells);
        main.Switch(first, "SpawnCreeps_Button", "Крипы", DemoAction.LaneCreeps, DemoFlags.LaneCreeps);
        var second = main.Row();
        main.Switch(second, "TowersEnabled_Button", "Башни", DemoAction.Towers, DemoFlags.Towers);
        main.Switch(second, "NightEnable_Button", "Ночь", DemoAction.Night, DemoFlags.Night);

        var refresh = main.Row();
        var caption = Txt(refresh, "Refresh", GameData.Localize("Refresh_Title", "Обновить:"), 25, Muted, TextAlign.MiddleLeft, Semi);
        Prefer(caption.Rect, width: 150);
        Btn(refresh, "RefreshSpells_Button", "Закл.", static () => Send(DemoAction.RefreshSpells));
        Btn(refresh, "RefreshHealth_Button", "Здоровье", static () => Send(DemoAction.RefreshHealth));
    }

    private void BuildFooter()
    {
        var footer = BottomStrip(MobileUi.Rect(main.Rect, "Footer"), 0, FooterH);
        TopStrip(Img(footer, "Line", "white", Gold2.WithAlpha(0.25f)).Rect, 0, height: 2);
        var row = Fill(ButtonRow(footer), FooterPadding, FooterPadding, FooterPadding, FooterPadding);
        pauseButton = Btn(row, "PauseDemo_Button", "Пауза", static () => Send(DemoAction.Pause));
        pauseButton.Once = true;
        if (MobileHud.OnReturnToMenu is { } leave)
            Btn(row, "QuitDemo_Button", "Выйти", leave, Danger);
    }

    /// <summary>Hands on the answers to the sandbox's commands for as long as it exists.</summary>
    private sealed class DemoFeedback(Action<DemoAction, bool> answered) : Component
    {
        protected override void OnCreate() => GameClient.Feedback += OnFeedback;

        protected override void OnDestroy() => GameClient.Feedback -= OnFeedback;

        private void OnFeedback(GameCommand command, CommandResult result)
        {
            if (command.Type == CommandType.Demo)
                answered((DemoAction)command.A, result == CommandResult.Ok);
        }
    }
}
