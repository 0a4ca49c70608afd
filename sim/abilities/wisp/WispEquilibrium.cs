namespace Kelvo.Sim;

/// <summary>The healthier the hero, the harder she hits; the more hurt, the better she heals and is healed.</summary>
[Ability("wisp_equilibrium")]
public sealed class WispEquilibrium : KitAbility
{
    protected override void KeepPassives()
    {
        Keep<WispEquilibriumModifier>();
        Keep<WispTentacles>();
    }
}

/// <summary>The balance.</summary>
public sealed class WispEquilibriumModifier : KitPassive
{
    public override float DamageOutgoingMultPct => V("damage_amplification") * HealthShare;
    public override float HealthRestorationPct => V("heal_amplification") * (1 - HealthShare);
    public override float HealSourceAmpPct => HealthRestorationPct;

    /// <summary>In whole percents.</summary>
    private float HealthShare => Maths.Clamp01((int)(Parent.Health * 100 / MathF.Max(Parent.MaxHealth, 1)) / 100f);
}

/// <summary>Only for show: the hero reaches out to somebody near, and now and then to somebody else.</summary>
public sealed class WispTentacles : KitPassive
{
    private const string TentaclesFx = "particles/units/heroes/hero_wisp/wisp_ambient_entity_tentacles.qpcf";
    private const float Radius = 256;
    private const int SwitchOneIn = 4;

    private Unit? current;

    public override float ThinkInterval => 1;

    public override void OnCreated()
    {
        Effect = Fx.On(TentaclesFx, Parent);
        OnThink();
    }

    public override void OnThink()
    {
        bool awake = Parent is { IsAlive: true, IsStunned: false };
        if (awake)
            Choose();
        if (awake && current is { IsAlive: true })
            new Fx(Effect).Size(10, 1).Bind(1, current.Invisible ? Parent : current);
        else
            new Fx(Effect).Size(10, 0);
    }

    private void Choose()
    {
        using var near = RentedList<Unit>.Rent();
        foreach (var unit in Unit.All)
        {
            if (Parent.DistanceTo(unit) <= Radius && Kit.IsCreature(unit))
                near.Add(unit);
        }
        near.RemoveAll(static unit => !unit.IsAlive || unit.Untargetable || unit.Invulnerable);
        if (near.Count < 2)
        {
            current = null;
        }
        else if (current is null || !near.Contains(current) || SimRandom.Range(0, SwitchOneIn) == 0)
        {
            var drawn = near[SimRandom.Range(0, near.Count)];
            current = drawn == Parent ? current : drawn;
        }
    }
}
