namespace Kelvo.Sim;

/// <summary>Whenever its carrier has taken enough damage, shoots at some enemies, heroes first.</summary>
[ItemBehaviour("item_rattlecage")]
public sealed class RattlecageLogic : ItemLogic
{
    public override bool HasActive => false;

    public override Modifier CreateIntrinsic() => new RattlecagePassive(this);

    public void Volley()
    {
        using var others = NeutralFx.SeenFoes(Owner, V("radius"));
        using var heroes = RentedList<Unit>.CopyOf(others);
        heroes.RemoveAll(static unit => !unit.LooksLikeHero);
        others.RemoveAll(static unit => unit.LooksLikeHero || unit is CourierUnit);
        for (int shots = Whole("target_count"); shots > 0 && heroes.Count + others.Count > 0; shots--)
        {
            var target = SimRandom.Take(heroes.Count > 0 ? heroes : others);
            Launch(target, V("projectile_speed"), "particles/items2_fx/rattlecage_projectile.qpcf", () => Hit(target));
        }
    }

    private void Hit(Unit target)
    {
        var shot = new DamageInfo(Owner, Slot, V("projectile_damage"), DamageType.Physical) { Reflection = true, NoSpellAmp = true };
        target.TakeDamage(shot);
        Apply<RattlecageSlow>(target, V("slow_duration"));
    }
}

/// <summary>Counts the damage taken, and forgets it after a pause.</summary>
public sealed class RattlecagePassive(RattlecageLogic cage) : ItemPassive
{
    private float taken;
    private float lastDamage;

    public override float Armor => V("armor");

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (amount <= 0 || IsIllusion)
            return;

        taken = amount + (SimTime.Now - lastDamage < V("damage_reset_interval") ? taken : 0);
        lastDamage = SimTime.Now;
        if (taken < V("damage_threshold"))
            return;

        taken = 0;
        cage.Volley();
    }
}

/// <summary>The slow of a shot from the cage.</summary>
public sealed class RattlecageSlow : ItemDebuff
{
    public override float MoveSpeedPct => -V("slow");
    public override float AttackSpeed => -V("slow");
}
