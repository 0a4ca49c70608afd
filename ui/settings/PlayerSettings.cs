using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

/// <summary>
/// All that the player can set. The menu's page and the sheet of a match both draw <see cref="All"/>, so a new setting is one entry
/// there. Those that other code reads have a name here.
/// </summary>
public static class PlayerSettings
{
    public const string Controls = "Управление";
    public const string Interface = "Интерфейс";
    public const string Graphics = "Графика";

    public static ChoiceSetting Joystick => new("kelvo.ui.joystick", "Джойстик", ["Плавающий", "Фиксированный"]) { Section = Controls };

    public static ChoiceSetting Camera =>
        new("kelvo.ui.camera", Localize("kelvo_settings_camera", "Камера"), ["За героем", "Свободная"]) { Section = Controls };

    public static ChoiceSetting ZoomLock =>
        new(KelvoCameraRig.ZoomPref, Localize("kelvo_settings_camera_disable_zoom", "Отключить приближение камеры"), OffOn)
        {
            Section = Controls,
        };

    public static RangeSetting ButtonScale => new("kelvo.ui.scale", "Размер кнопок", 0.8f, 1.25f) { Section = Interface };

    public static RangeSetting HudAlpha => new("kelvo.ui.alpha", "Видимость интерфейса", 0.5f, 1) { Section = Interface };

    /// <summary>The profile of the simulated network that an offline match runs through; 0 for none.</summary>
    public static ChoiceSetting NetLoop =>
        new(LoopbackNet.SettingKey, "Сеть: петля (отладка)", [OffOn[0], "Wi-Fi", "LTE", "Плохая"]);

    /// <summary>In the order of the menu's page. A choice of one option is none.</summary>
    public static IEnumerable<Setting> All => Table.Where(setting => setting is not ChoiceSetting { Options.Count: < 2 });

    private static Setting[] Table =>
    [
        Joystick,
        Camera,
        ZoomLock,
        new ChoiceSetting("kelvo.ui.attack", "Атака", ["Ближайшего", "Героев", "Слабейшего"])
        {
            Section = Controls,
            Note = "Кого бьёт кнопка атаки",
            Effect = picked => GameClient.AttackPriority = (AttackPriority)picked,
        },
        new ChoiceSetting(KelvoQuality.QualityKey, Localize("kelvo_settings_appearancevideo", "Качество"), QualityNames)
        {
            Section = Graphics,
            Default = (int)KelvoQuality.Current,
            Effect = ApplyQuality,
        },
        new ChoiceSetting(KelvoQuality.ResolutionKey, Localize("kelvo_settings_resolution", "Разрешение"), KelvoQuality.ResolutionNames)
        {
            Section = Graphics,
            Default = KelvoQuality.DefaultResolution,
            Effect = KelvoQuality.SetResolution,
        },
        new ChoiceSetting(KelvoQuality.FpsKey, "Частота кадров", KelvoQuality.FpsNames)
        {
            Section = Graphics,
            Effect = KelvoQuality.SetFps,
        },
        new ChoiceSetting(KelvoPerfOverlay.SettingKey, "Показывать FPS", OffOn)
        {
            Section = Interface,
            Effect = picked => KelvoPerfOverlay.Show(picked == 1),
        },
        new ChoiceSetting(NetDiagOverlay.SettingKey, "Показывать сеть", OffOn)
        {
            Section = Interface,
            Effect = picked => NetDiagOverlay.Show(picked == 1),
        },
        ButtonScale,
        HudAlpha,
        new ChoiceSetting("kelvo.ui.healfx", "След лечения на полосках здоровья", OffOn)
        {
            Section = Interface,
            InMenu = false,
            Effect = picked => HealthTrail.HealingEffect = picked == 1,
        },
        new RangeSetting(MenuMusic.VolumeKey, Localize("kelvo_settings_musicvolume", "Музыка"), 0, 1),
        new ChoiceSetting(CosmeticsDef.EnabledKey, "Наборы и насмешки героев", OffOn),
        NetLoop,
    ];

    private static string[] OffOn => [Localize("UI_Off", "Выкл."), Localize("UI_On", "Вкл.")];

    private static string[] QualityNames =>
    [
        Localize("kelvo_settings_texturequality_low", "Низкое"),
        Localize("kelvo_settings_texturequality_med", "Среднее"),
        Localize("kelvo_settings_texturequality_high", "Высокое"),
    ];

    /// <summary>Puts every stored value in force.</summary>
    public static void ApplyAll()
    {
        foreach (var setting in All)
            setting.Apply();
    }

    private static void ApplyQuality(int level)
    {
        KelvoQuality.Apply((KelvoQualityLevel)level);
        MenuStage.ApplyQuality();
    }
}
