using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

/// <summary>A setting that stores the index of one of its options. A stored index out of range counts as the nearest one.</summary>
public sealed record ChoiceSetting(string Key, string Title, IReadOnlyList<string> Options, int Default = 0)
{
    public int Value
    {
        get => Math.Clamp(Settings.GetInt(Key, Default), 0, Options.Count - 1);
        set => Settings.SetInt(Key, value);
    }
}

/// <summary>A setting that stores a number within a range.</summary>
public sealed record RangeSetting(string Key, string Title, float Min, float Max, float Default = 1)
{
    public float Value
    {
        get => Settings.GetFloat(Key, Default);
        set => Settings.SetFloat(Key, value);
    }
}

/// <summary>What the player can set: keys, titles, options and defaults, the same wherever a setting is shown.</summary>
public static class PlayerSettings
{
    public static ChoiceSetting Joystick => new("kelvo.ui.joystick", "Джойстик", ["Плавающий", "Фиксированный"]);

    public static ChoiceSetting Camera => new("kelvo.ui.camera", Localize("kelvo_settings_camera", "Камера"), ["За героем", "Свободная"]);

    public static ChoiceSetting ZoomLock =>
        Switch(KelvoCameraRig.ZoomPref, Localize("kelvo_settings_camera_disable_zoom", "Отключить приближение камеры"));

    public static ChoiceSetting Attack => new("kelvo.ui.attack", "Атака", ["Ближайшего", "Героев", "Слабейшего"]);

    public static ChoiceSetting Quality => new(
        KelvoQuality.QualityKey,
        Localize("kelvo_settings_appearancevideo", "Качество"),
        [
            Localize("kelvo_settings_texturequality_low", "Низкое"),
            Localize("kelvo_settings_texturequality_med", "Среднее"),
            Localize("kelvo_settings_texturequality_high", "Высокое"),
        ],
        (int)KelvoQuality.Current);

    public static ChoiceSetting Resolution => new(
        KelvoQuality.ResolutionKey,
        Localize("kelvo_settings_resolution", "Разрешение"),
        KelvoQuality.ResolutionNames,
        KelvoQuality.DefaultResolution);

    public static ChoiceSetting FrameRate => new(KelvoQuality.FpsKey, "Частота кадров", KelvoQuality.FpsNames);

    public static ChoiceSetting PerfOverlay => Switch(KelvoPerfOverlay.SettingKey, "Показывать FPS");

    public static ChoiceSetting HealingTrail => Switch("kelvo.ui.healfx", "След лечения на полосках здоровья");

    public static RangeSetting ButtonScale => new("kelvo.ui.scale", "Размер кнопок", 0.8f, 1.25f);

    public static RangeSetting HudAlpha => new("kelvo.ui.alpha", "Прозрачность интерфейса", 0.5f, 1);

    private static ChoiceSetting Switch(string key, string title) =>
        new(key, title, [Localize("UI_Off", "Выкл."), Localize("UI_On", "Вкл.")]);
}
