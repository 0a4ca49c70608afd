namespace Kelvo.Sim;

/// <summary>One cast of the freezing field: slow pulses, and explosions that go round the quarters and through three rings.</summary>
internal sealed class Blizzard
{
    private const string ExplosionFx = "particles/units/heroes/hero_crystalmaiden/maiden_freezing_field_explosion.qpcf";
    private const int Rings = 3;
    private const float Quarter = 90;

    private readonly CrystalMaidenFreezingField field;
    private readonly int total;
    private readonly float interval;
    private readonly float startedAt = SimTime.Now;
    private readonly Dictionary<Unit, float> insideSince = [];
    private readonly HashSet<Unit> bitten = [];
    private Pulse chill = new(0.2f);
    private int exploded;

    public Blizzard(CrystalMaidenFreezingField field, float duration)
    {
        this.field = field;
        total = field.Whole("num_explosions") * (100 + Math.Max(0, (int)field.V("shard_bonus_explosion"))) / 100;
        interval = duration / Math.Max(1, total);
    }

    public void Step()
    {
        if (chill.IsDue())
            Chill();
        while (exploded < total && SimTime.Now >= startedAt + interval * (exploded + 1) && field.Owner.IsAlive)
            Explode(exploded++);
    }

    /// <summary>Slows everyone inside, and freezes, once, whoever has stayed for long enough.</summary>
    private void Chill()
    {
        var hero = field.Owner;
        float delay = field.V("frostbite_delay");
        using var foes = field.Foes(hero.Position, field.V("radius"));
        foes.RemoveAll(static foe => foe.IsDebuffImmune);
        foreach (var foe in foes)
        {
            field.Apply<FreezingFieldSlow>(foe, field.V("slow_duration"));
            insideSince.TryAdd(foe, SimTime.Now);
            if (delay > 0 && SimTime.Now - insideSince[foe] >= delay && bitten.Add(foe))
                hero.Logic<CrystalMaidenFrostbite>()?.Freeze(foe, hero);
        }
        Area.ForgetLeavers(insideSince, foes);
    }

    private void Explode(int index)
    {
        var hero = field.Owner;
        float angle = index % 4 * Quarter + SimRandom.Range(0, Quarter);
        float inner = (int)field.V("explosion_min_dist");
        float ringWidth = (field.V("explosion_max_dist") - inner) / Rings;
        float distance = inner + ringWidth * ((index + 1) % Rings + SimRandom.Value);
        var at = KelvoHeight.Snap(hero.Position + Kit.Bearing(angle) * KelvoUnits.U(distance));
        hero.Fx.Witnessed.At(ExplosionFx, at);
        hero.PlaySound("hero_Crystal.freezingField.explosion");

        float radius = field.V("explosion_radius");
        using var foes = field.Foes(at, radius);
        foreach (var foe in foes)
            field.Damage(foe, field.V("damage"), DamageType.Magical);
        CrystalCloneUnit.ShatterNear(hero, at, radius);
    }
}
