namespace Kelvo.Sim;

/// <summary>Once per cooldown lightning strikes some enemies near the carrier.</summary>
[PassiveItem("item_stormcrafter")]
public sealed class StormcrafterPassive : ItemPassive
{
    private const float BoltHeight = 100;

    public override float MoveSpeedFlat => V("passive_movement_bonus");
    public override float ManaRegen => V("bonus_mana_regen");
    public override float ThinkInterval => 0.1f;

    public override void OnThink()
    {
        if (IsIllusion || !Ready)
            return;

        using var candidates = NeutralFx.SeenFoes(Parent, V("range"));
        candidates.RemoveAll(static unit => unit.Invulnerable);
        if (candidates.Count > 0)
            StartItemCooldown();
        for (int bolts = Whole("max_targets"); bolts > 0 && candidates.Count > 0; bolts--)
            Strike(SimRandom.Take(candidates));
    }

    private void Strike(Unit target)
    {
        Fx.Towards(ChainLightning.Particle, KelvoUnits.Above(Parent.Position, BoltHeight), target);
        Apply<StormcrafterSlow>(target, V("slow_duration"));
        Damage(target, V("damage"), DamageType.Magical);
        target.PlaySound("Item.Stormcrafter.Lightning");
    }
}

/// <summary>The lightning's slow.</summary>
public sealed class StormcrafterSlow : ItemDebuff
{
    public override string EffectName => ItemFx.ClapEffect;
    public override string StatusEffect => ItemFx.ClapStatus;
    public override float MoveSpeedPct => -V("slow");
}
