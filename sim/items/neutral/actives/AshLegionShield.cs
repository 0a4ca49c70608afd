namespace Kelvo.Sim;

/// <summary>Gives the players' units around the owner a barrier against physical damage; the owner's own slows it.</summary>
[ItemBehaviour("item_ash_legion_shield")]
public sealed class AshLegionShieldLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        using var allies = Allies(Owner.Position, V("block_radius"));
        allies.RemoveAll(static unit => !ItemPassive.PlayerOwned(unit) || !Kit.IsCreature(unit));
        foreach (var ally in allies)
        {
            Apply<AshLegionShieldBuff>(ally, V("duration"));
            if (ally != Owner)
                ally.PlaySound("item_ash_legion_shield.target");
        }

        Owner.PlaySound("item_ash_legion_shield");
    }
}

/// <summary>The shield's barrier.</summary>
public sealed class AshLegionShieldBuff : BarrierModifier
{
    public override string EffectName => "particles/items2_fx/ash_legion_buckler.qpcf";
    public override float MoveSpeedFlat => Parent == Caster ? -V("slow") : 0;

    protected override DamageType? Stops => DamageType.Physical;

    public override void OnCreated() => OnRefresh();

    public override void OnRefresh() => Left = V("block_amount");
}
