namespace Kelvo.Sim;

/// <summary>The hero's illusions hit harder while they are near him.</summary>
[Ability("terrorblade_dark_ostra")]
public sealed class TerrorbladeDarkOstra : KitAbility
{
    private Pulse poll = new(0.1f);

    public override void Think()
    {
        if (!poll.IsDue())
            return;
        foreach (var unit in Unit.All)
        {
            if (Kit.OwnIllusion(unit, Owner))
                Apply<TerrorbladeDarkOstraModifier>(unit, -1)?.Inside = unit.WithinRadius(Owner.Position, V("radius"));
        }
    }
}

/// <summary>On each illusion; it shows only while it counts.</summary>
public sealed class TerrorbladeDarkOstraModifier : KitFixture
{
    public bool Inside;

    public override bool IsHidden => !Inside;
    public override float DamageOutgoingMultPct => Inside && !Ability!.IsBroken ? (int)V("inside_radius_bonus_damage_pct") : 0;
}
