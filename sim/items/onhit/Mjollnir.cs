namespace Kelvo.Sim;

/// <summary>The greater chain lightning; its active charges an ally so that hits on it discharge into the enemies around.</summary>
[ItemBehaviour("item_mjollnir")]
public sealed class MjollnirLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new ChainLightningPassive(greater: true);

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        Apply<MjollnirStatic>(unit, V("static_duration"));
        unit.PlaySound("KELVO_Item.Mjollnir.Activate");
        ItemFx.Line(Owner, unit, ItemLine.Mjollnir);
    }
}

/// <summary>The charge: it strikes the attacker, then some enemies at random.</summary>
public sealed class MjollnirStatic : ItemModifier
{
    private const float MinDamage = 5;
    private const float Jitter = 1.2f;

    private float readyAt;
    private int loop;

    public override void OnCreated() => loop = Parent.PlaySound("KELVO_Item.Mjollnir.Loop");

    public override void OnDestroy()
    {
        SimFx.StopSound(loop);
        Parent.PlaySound("KELVO_Item.Mjollnir.DeActivate");
    }

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (d.Attacker is { } attacker && amount > MinDamage && SimTime.Now >= readyAt
            && Roll("static_chance", ItemRoll.StaticCharge) && Parent.IsEnemy(attacker))
        {
            // At least one step, or two charged heroes would answer each other without end.
            readyAt = SimTime.Now + Math.Max(V("static_cooldown"), SimTime.Dt);
            Discharge(attacker);
        }
    }

    private void Discharge(Unit attacker)
    {
        float radius = V("static_radius");
        using var others = Area.Find(Parent, Parent.Position, radius, TargetTeam.Enemy);
        others.RemoveAll(unit => unit == attacker || !KelvoVision.Visible(unit, Parent.Team));
        if (attacker is { IsAlive: true } and not BuildingUnit && Parent.DistanceTo(attacker) <= radius)
            Strike(attacker);

        for (int strikes = Whole("static_strikes"); strikes > 0 && others.Count > 0; strikes--)
        {
            var victim = others[SimRandom.Range(0, others.Count)];
            others.Remove(victim);
            Strike(victim);
        }
    }

    private void Strike(Unit victim)
    {
        Fx.Between(ChainLightning.Particle, victim, Parent).Value(2, NextJitter(), NextJitter(), NextJitter()).Release();
        Damage(victim, V("static_damage"), DamageType.Magical);

        static float NextJitter() => SimRandom.Range(-Jitter, Jitter);
    }
}
