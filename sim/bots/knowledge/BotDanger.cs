namespace Kelvo.Sim;

/// <summary>
/// Circles that bots should not stand in. A modifier only implements this; other effects also join <see cref="BotDanger.Thinkers"/>.
/// </summary>
public interface IBotDangerArea
{
    Unit? DangerSource { get; }

    /// <summary>The number of circles; 0 while the area is harmless.</summary>
    int DangerZones { get; }

    bool DangerBlockedByMagicImmune { get; }

    Vector3 DangerCenter(int zone);

    float DangerRadius(int zone);

    /// <summary>How bad standing in it is for a hero, 0 to 1.</summary>
    float DangerScore(HeroUnit hero);

    bool DangerAppliesTo(HeroUnit hero);
}

/// <summary>An aimed projectile that bots should step aside from; it joins <see cref="BotDanger.Linear"/> while it flies.</summary>
public interface IBotLinearThreat
{
    Unit? DangerSource { get; }
    Vector3 DangerPosition { get; }

    /// <summary>Game units a second.</summary>
    Vector3 DangerVelocity { get; }

    /// <summary>Seconds since the launch.</summary>
    float DangerFlown { get; }

    /// <summary>Half the width of its path; 0 once it no longer threatens.</summary>
    float DangerRadius { get; }

    bool DangerBlockedByMagicImmune { get; }

    float DangerScore(HeroUnit hero);
}

/// <summary>Where spell effects tell the bots of their danger.</summary>
public static class BotDanger
{
    public static readonly List<IBotDangerArea> Thinkers = [];
    public static readonly List<IBotLinearThreat> Linear = [];

    /// <summary>A factor for danger scores: 1 up to health <paramref name="a"/>, falling to 1 − k at a + b.</summary>
    public static float HpF(Unit hero, float a, float b, float k) => 1 - (k * Maths.Clamp01((hero.Health - a) / b));

    [ClearAtWorldStart]
    public static void Reset()
    {
        Thinkers.Clear();
        Linear.Clear();
    }
}
