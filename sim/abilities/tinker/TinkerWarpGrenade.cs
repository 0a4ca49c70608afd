namespace Kelvo.Sim;

/// <summary>A grenade that sends its victim away from the hero, the further the nearer it stood, and shortens its reach.</summary>
[Ability("tinker_warp_grenade")]
public sealed class TinkerWarpGrenade : UnitTargetAbility
{
    private const string FlareFx = "particles/units/heroes/hero_tinker/tinker_shard_warp_flare.qpcf";
    private const string StartFx = "particles/units/heroes/hero_tinker/tinker_shard_warp_start_b.qpcf";
    private const string EndFx = "particles/units/heroes/hero_tinker/tinker_shard_warp_end_b.qpcf";
    private const float Speed = 1900;

    public override bool TargetFilter(Unit target) => target is not RoshanUnit && !target.IsMagicImmune;

    protected override void CastOn(Unit target)
    {
        var away = new Course(target.Position, Kit.Direction(target.Position - Owner.Position, Facing));
        var destination = away.At(V("warp_distance_factor") * MathF.Max(0, CastRange - Owner.DistanceTo(target)));
        Owner.PlaySound("Hero_Tinker.Warp.Cast");
        Kit.Throw(Owner, target, Speed, FlareFx, () => Impact(target, destination));
    }

    private void Impact(Unit target, Vector3 destination)
    {
        if (!HasCaster || target.IsMagicImmune)
            return;
        Damage(target, V("damage"), DamageType.Magical);
        if (!target.IsAlive)
            return;
        Fx.At(StartFx, target.Position);
        target.Position = Kit.OpenGround(destination);
        target.Orders.Stop();
        target.FindClearSpace(avoidUnits: false);
        Fx.At(EndFx, target.Position);
        target.PlaySound("Hero_Tinker.Warp.Target");
        Apply<TinkerWarpDebuff>(target, V("debuff_duration"));
    }
}

/// <summary>Short-sighted after the warp.</summary>
public sealed class TinkerWarpDebuff : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_tinker/tinker_shard_warp_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_brewmaster_thunder_clap.qpcf";
    public override float AttackRangePct => -V("range_reduction");
    public override float CastRangePct => -V("range_reduction");
}
