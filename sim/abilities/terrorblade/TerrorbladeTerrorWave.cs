namespace Kelvo.Sim;

/// <summary>A ring that spreads from the hero, frightening and hurting whom it passes, and a while in the demon form.</summary>
[Ability("terrorblade_terror_wave")]
public sealed class TerrorbladeTerrorWave : KitAbility
{
    public override AimShape Aim => new(AimKind.Area, 0, V("scepter_radius"));

    public override void OnSpellStart()
    {
        Apply<TerrorbladeTerrorWaveThinker>(Owner, -1);
        if (Owner.Logic<TerrorbladeMetamorphosis>() is { Level: > 0 } metamorphosis)
            metamorphosis.Prolong(V("scepter_meta_duration"));
    }
}

/// <summary>The ring. It moves with the hero, and each step tests a narrow band outside its radius.</summary>
public sealed class TerrorbladeTerrorWaveThinker : KitFixture
{
    private const string WaveFx = "particles/units/heroes/hero_terrorblade/terrorblade_scepter.qpcf";
    private const float Band = 40;

    private readonly HashSet<Unit> hit = [];
    private bool started;
    private float radius;

    public override bool AllowMultiple => true;
    public override float ThinkInterval => SimTime.Dt;

    private float Speed => MathF.Max(1, V("scepter_speed"));

    public override void OnCreated() => Parent.PlaySound("Hero_Terrorblade.Metamorphosis.Scepter");

    public override void OnThink()
    {
        if (started)
        {
            Spread();
        }
        else if (SimTime.Now >= StartTime + V("scepter_spawn_delay"))
        {
            started = true;
            Effect = Fx.On(WaveFx, Parent).Size(1, Speed).Size(2, V("scepter_radius"));
        }
    }

    private void Spread()
    {
        radius += Speed * SimTime.Dt;
        using var foes = Foes(Parent.Position, radius + Band);
        foreach (var foe in foes)
        {
            if (Parent.DistanceTo(foe) - radius is >= 0 and <= Band && !foe.Untargetable && !foe.IsDebuffImmune && hit.Add(foe))
                Frighten(foe);
        }
        if (radius < V("scepter_radius") + Band)
            return;
        Fx.Release(ref Effect, immediate: true);
        Destroy();
    }

    private void Frighten(Unit foe)
    {
        foe.Find<TerrorbladeFear>(Parent)?.Destroy();
        Apply(foe, new TerrorbladeFear(Parent.Position), V("fear_duration"));
        Damage(foe, V("damage"), DamageType.Magical);
        foe.PlaySound("Hero_Terrorblade.Metamorphosis.Fear");
    }
}

/// <summary>Flight from where the hero stood.</summary>
public sealed class TerrorbladeFear(Vector3 from) : FearDebuff
{
    public override bool Disarmed => true;
    public override bool Silenced => true;
    public override Vector3? FearPoint => from;
}
