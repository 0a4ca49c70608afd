namespace Kelvo.Sim;

/// <summary>An item that gains charges when enemy heroes die nearby, and spends them to heal an ally or hurt an enemy over time.</summary>
public abstract class SoulItemLogic : ItemLogic
{
    public override bool CanCast => Item.Charges > 0;

    protected virtual bool GainsSouls => true;

    /// <summary>The owner's own death gives a charge even when the item is not empty.</summary>
    protected virtual bool ChargeOnOwnDeathAlways => false;

    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override void OnItemOwnerDied(DamageInfo killingBlow, bool reincarnating)
    {
        if (ChargeOnOwnDeathAlways || Item.Charges < 1)
            Item.SetCharges(Item.Charges + Whole("soul_additional_charges"));
    }

    /// <summary>Puts a soul effect on a unit, in place of the effects of weaker or equal rank that other soul items left there.</summary>
    protected bool Bestow(Unit target, SoulEffect effect)
    {
        foreach (var other in target.WalkModifiers())
        {
            if (other is SoulEffect rival && rival.IsDebuff == effect.IsDebuff && rival.GetType() != effect.GetType())
            {
                if (rival.Rank > effect.Rank)
                    return false;

                rival.Destroy();
            }
        }

        return Apply(target, effect, V("duration")) is not null;
    }

    /// <summary>Each death feeds at most one item of each kind per team.</summary>
    [SubscribeOnce]
    private static void ListenToDeaths() => Unit.AnyDied += OnAnyDied;

    private static void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (victim is not HeroUnit)
            return;

        using var claims = RentedList<(ItemDef, Team)>.Rent();
        foreach (var unit in Unit.All)
        {
            for (int i = 0; i < Inventory.EquippedCount && unit is HeroUnit hero && hero.IsEnemy(victim); i++)
            {
                if (hero.Items.EquippedAt(i)?.Logic is SoulItemLogic soul && !claims.Contains((soul.Def, hero.Team))
                    && soul.Collect(victim))
                {
                    claims.Add((soul.Def, hero.Team));
                }
            }
        }
    }

    private bool Collect(Unit victim)
    {
        bool collects = GainsSouls && victim.WithinRadius(Owner.Position, V("soul_radius"));
        if (collects)
            Item.SetCharges(Item.Charges + Whole(Item.Charges == 0 ? "soul_initial_charge" : "soul_additional_charges"));

        return collects;
    }
}
