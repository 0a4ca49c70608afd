namespace Kelvo.Sim;

/// <summary>Slows the attacks of the enemies around; its active sends out a ring of frost.</summary>
[ItemBehaviour("item_shivas_guard")]
public sealed class ShivaLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new ShivaAura();

    public override void OnSpellStart()
    {
        Leave(new ShivaThinker(), Owner.Position);
        Owner.PlaySound("KELVO_Item.ShivasGuard.Activate");
    }
}

/// <summary>The guard's cold around its owner.</summary>
public sealed class ShivaAura : HostileAura<ShivaAura, ShivaAuraBuff>;

/// <summary>Slower attacks.</summary>
public sealed class ShivaAuraBuff : ItemAuraBuff
{
    public override bool IsDebuff => true;
    public override float AttackSpeed => MathF.Floor(V("aura_attack_speed"));
}

/// <summary>The slow that the ring leaves.</summary>
public sealed class ShivaBlast : ChillDebuff
{
    public override float MoveSpeedPct => V("blast_movement_speed");
}

/// <summary>The ring: it grows around its caster, wherever that goes, and strikes each enemy once.</summary>
public sealed class ShivaThinker : ThinkerLogic
{
    private const float RevealRadius = 800;
    private const float RevealTime = 2;
    private const float RevealEvery = 0.2f;

    private readonly HashSet<Unit> struck = [];
    private float startTime;
    private float nextReveal;

    public override float ThinkInterval => SimTime.Dt;

    private float Speed => Math.Max(1, V("blast_speed"));

    public override void OnCreated()
    {
        float reach = V("blast_radius");
        startTime = SimTime.Now;
        Effect = Fx.On("particles/items2_fx/shivas_guard_active.qpcf", Caster!).Value(1, reach, reach / Speed, Speed);
    }

    public override void OnThink()
    {
        float reach = V("blast_radius");
        float radius = Math.Min(reach, (SimTime.Now - startTime) * Speed);
        if (Exists(Caster))
            Sweep(Caster, radius);

        if (!Exists(Caster) || radius >= reach)
            Destroy();
    }

    private void Sweep(Unit caster, float radius)
    {
        if (SimTime.Now >= nextReveal)
        {
            nextReveal = SimTime.Now + RevealEvery;
            KelvoVision.Reveal(caster.Position, RevealRadius, RevealTime, Team);
        }

        using var victims = Area.Find(caster, caster.Position, radius, TargetTeam.Enemy);
        foreach (var victim in victims)
        {
            if (struck.Add(victim))
            {
                Apply<ShivaBlast>(victim, V("blast_debuff_duration"));
                Damage(victim, V("blast_damage"), DamageType.Magical);
                Fx.On("particles/items2_fx/shivas_guard_impact.qpcf", victim).Bind(1, victim).Release();
            }
        }
    }
}
