namespace Kelvo.Client;

/// <summary>The recently lost and the recently healed part of a health bar, which drain away, and the bar's markers.</summary>
public struct HealthTrail
{
    public const float HealthPerMarker = 250;
    public const int MajorEvery = 4;
    public const float MarkerWidth = 2;

    /// <summary>From this maximum on the minor markers would blur into one, so they are left out.</summary>
    public const float HighThreshold = 15000;

    // Changes below these fractions of the maximum leave no trail.
    private const float HurtThreshold = 0.01f;
    private const float HealThreshold = 0.007f;
    private const float HurtDecayTimeMin = 0.3f;
    private const float HurtDecayTimeMax = 0.8f;
    private const float HealDecayTimeMin = 0.2f;
    private const float HealDecayTimeMax = 0.4f;
    private const float DrainDelay = 0.1f;

    public static bool HealingEffect;

    private Segment hurt;
    private Segment heal;
    private float? lastHealth;
    private bool healSeen;

    public readonly float Hurt => hurt.Amount;

    public readonly float Heal => heal.Amount;

    public static int MarkerCount(float health) => health >= HealthPerMarker + 1 ? (int)(health / HealthPerMarker) : 0;

    public static float MajorAlpha(float max) => (max < HighThreshold ? 225 : 128) / 255f;

    public static float MinorAlpha(float max) => max < HighThreshold ? 96 / 255f : 0;

    public void Reset() => this = default;

    public void Tick(float health, float max, float now, float dt)
    {
        hurt.Drain(now, dt);
        heal.Drain(now, dt);
        float gain = max > 0 ? health - (lastHealth ?? health) : 0;
        if (-gain > max * HurtThreshold)
            hurt.Grow(-gain, Maths.Lerp(HurtDecayTimeMin, HurtDecayTimeMax, -2 * gain / max), now);
        else if (healSeen && gain > max * HealThreshold)
            heal.Grow(gain, Maths.Lerp(HealDecayTimeMin, HealDecayTimeMax, 2 * gain / max), now);

        // The first rise is the bar filling up after a spawn, not a heal.
        healSeen |= gain > 0;
        lastHealth = health;
        hurt.Amount = MathF.Min(hurt.Amount, MathF.Max(0, max - health));
    }

    /// <summary>Where the hurt trail ends, as a fraction of the bar.</summary>
    public readonly float HurtEnd(float health, float max) => max > 0 ? Maths.Clamp01((health + Hurt) / max) : 0;

    /// <summary>Where the heal trail starts, as a fraction of the bar.</summary>
    public readonly float HealStart(float health, float max) => max > 0 ? Maths.Clamp01((health - (HealingEffect ? Heal : 0)) / max) : 0;

    private struct Segment
    {
        public float Amount;

        private float rate;
        private float grewAt;

        public void Grow(float by, float drainSeconds, float now)
        {
            Amount += by;
            rate = Amount / drainSeconds;
            grewAt = now;
        }

        public void Drain(float now, float dt)
        {
            if (now > grewAt + DrainDelay)
                Amount = MathF.Max(0, Amount - rate * dt);
        }
    }
}
