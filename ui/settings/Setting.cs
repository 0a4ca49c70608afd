namespace Kelvo.Ui;

/// <summary>Something the player can set. It is stored under its key, and carries its effect unless that needs a HUD.</summary>
public abstract record Setting(string Key, string Title)
{
    /// <summary>The heading it stands under in a match's sheet; null keeps it out of matches.</summary>
    public string? Section { get; init; }

    /// <summary>Whether the menu's page has a row for it.</summary>
    public bool InMenu { get; init; } = true;

    /// <summary>Puts the stored value in force.</summary>
    public abstract void Apply();
}

/// <summary>A setting that stores the index of one of its options. A stored index out of range counts as the nearest one.</summary>
public sealed record ChoiceSetting(string Key, string Title, IReadOnlyList<string> Options, int Default = 0) : Setting(Key, Title)
{
    public string? Note { get; init; }

    public Action<int>? Effect { get; init; }

    public int Value => Math.Clamp(Settings.GetInt(Key, Default), 0, Options.Count - 1);

    /// <summary>Written to disk at once, so that the choice outlives a crash that it may cause.</summary>
    public void Choose(int option)
    {
        Settings.SetInt(Key, option);
        Settings.Save();
        Apply();
    }

    public override void Apply() => Effect?.Invoke(Value);
}

/// <summary>A setting that stores a number within a range.</summary>
public sealed record RangeSetting(string Key, string Title, float Min, float Max, float Default = 1) : Setting(Key, Title)
{
    public Action<float>? Effect { get; init; }

    public float Value => Math.Clamp(Settings.GetFloat(Key, Default), Min, Max);

    /// <summary>A slider for this setting, which the caller places. The disk is written when it is let go.</summary>
    public Slider BuildSlider(UiRect parent)
    {
        var slider = MobileUi.SliderBar(parent, "Slider", Min, Max);
        slider.Rect.Add<PrefsSaveOnRelease>();
        slider.SetQuietly(Value);
        slider.Changed += value =>
        {
            Settings.SetFloat(Key, value);
            Apply();
        };
        return slider;
    }

    public override void Apply() => Effect?.Invoke(Value);
}
