namespace Kelvo.Ui;

/// <summary>Gives every button of the menu a sound, chosen by its name and its place, and plays music while the menu lives.</summary>
public sealed class MenuAudio : Component
{
    public const string Click = "ui_generic_button_click";
    public const string TopMenu = "ui_topmenu_activate";
    public const string SettingsIn = "ui_settings_multi";
    public const string SettingsOut = "ui_settings_out_multi";
    public const string Quit = "ui.menu_quit";
    public const string PlayIn = "ui_find_match_slide_in";
    public const string PlayOut = "ui_find_match_slide_out";
    public const string HeroCard = "UI.HeroCard.Hover";
    public const string LockIn = "ui.pick_play";
    public const string AnnAllPick = "announcer_announcer_type_all_pick";
    public const string AnnPick10 = "announcer_announcer_count_pick_10";
    public const string AnnPick5 = "announcer_announcer_count_pick_5";

    public static readonly string[] AnnSelectHero = ["announcer_announcer_now_select", "announcer_announcer_choose_hero"];

    public static void Ui(string sound) => KelvoSound.PlayUi(sound);

    /// <summary>A line that is heard too seldom to be kept in memory.</summary>
    public static SoundHandle Voice(string? sound) => KelvoSound.PlayUi(sound, keep: false);

    /// <summary>The sound of a button that is clicked on a page; null when it is silent, or plays a sound of its own.</summary>
    public static string? Classify(SceneObject button, MenuUi.Page page) => (button.Parent?.Name, button.Name) switch
    {
        _ when page == MenuUi.Page.Pick => null,
        ("TopBar", "Settings") => SettingsIn,
        ("TopBar", "Quit") => Quit,
        ("TopBar", "Home") => TopMenu,
        ("TopBar", "TopBarHeroes") => page is MenuUi.Page.Heroes or MenuUi.Page.Hero ? null : TopMenu,
        ("Safe", "Back") when page == MenuUi.Page.Settings => SettingsOut,
        (_, "PlayScrim") => PlayOut,
        (_, "Play") => PlayIn,
        _ when page == MenuUi.Page.Heroes && Under(button, "Cards") => HeroCard,
        _ => Click,
    };

    protected override void OnStart()
    {
        if (!Exists(Scenes.Find<AudioListener>()))
            Object.Add<AudioListener>();
        Button.AnyClicked += OnClicked;
        MenuMusic.EnterMenu();
    }

    protected override void OnDestroy()
    {
        Button.AnyClicked -= OnClicked;
        MenuMusic.Stop();
    }

    private static bool Under(SceneObject element, string name) =>
        element.Parent is { } parent && (parent.Name == name || Under(parent, name));

    private void OnClicked(Button button)
    {
        if (button.Object.IsChildOf(Object) && Classify(button.Object, Object.Get<MenuUi>()!.Current) is { } sound)
            Ui(sound);
    }
}
