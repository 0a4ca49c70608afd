namespace Kelvo.Sim;

/// <summary>Lets the allies around block part of every attack, the more the sturdier the owner is.</summary>
[ItemBehaviour("item_crimson_guard")]
public sealed class CrimsonGuardLogic()
    : TeamActiveLogic("bonus_aoe_radius", "Item.CrimsonGuard.Cast", "particles/items2_fx/vanguard_active_launch.qpcf")
{
    public override Modifier CreateIntrinsic() => new DamageBlockPassive(ItemRoll.CrimsonBlock);

    protected override void Help(Unit ally)
    {
        if (ally.Find<CrimsonGuardExtra>() is null)
            Apply<CrimsonGuardExtra>(ally, V("duration"));
    }
}

/// <summary>The lent block; an ally has one at a time.</summary>
public sealed class CrimsonGuardExtra : UndispellableModifier
{
    public override float PhysicalConstantBlock(DamageInfo d)
    {
        float block = V("block_damage_active") + (Exists(Caster) ? Caster.MaxHealth * V("max_hp_pct") / 100 : 0)
            - (Parent.IsMeleeNow ? 0 : V("block_penalty_ranged"));
        if (!Roll("block_chance_active", ItemRoll.Independent) || block <= 0)
            return 0;

        Fx.On("particles/items2_fx/vanguard_active_impact.qpcf", Parent).Release();
        return block;
    }
}
