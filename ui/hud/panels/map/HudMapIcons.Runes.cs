namespace Kelvo.Ui;

// One icon for each rune spot.
public sealed partial class HudMapIcons
{
    private const float BountySize = 325;
    private const float PowerSize = 487;

    private readonly List<(RuneSightings.Spot Spot, Image Icon)> runeIcons = [];
    private RuneSightings runes = null!;

    private void BuildRuneSpots()
    {
        foreach (var spot in runes.Spots)
        {
            runeIcons.Add((spot, Icon(low, "rune_spot", 0)));
            Place(runeIcons[^1].Icon, spot.World);
        }
    }

    private void ShowRunes()
    {
        runes.Update();
        foreach (var (spot, icon) in runeIcons)
        {
            icon.Enabled = spot.Rune is not null || spot.MayHoldRune;
            icon.Sprite = MinimapIcons.Get(spot.Rune is { } rune ? Runes.MinimapIcon(rune) : "minimap_rune_unknown");
            Resize(icon, spot.Rune == RuneType.Bounty ? BountySize : PowerSize);
        }
    }
}
