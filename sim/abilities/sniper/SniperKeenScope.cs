namespace Kelvo.Sim;

/// <summary>Attacks hurt more the farther away the target stands.</summary>
[Ability("sniper_keen_scope")]
public sealed class SniperKeenScope : KitAbility
{
    protected override void KeepPassives() => Keep<KeenScopeDamage>();
}

/// <summary>The damage by distance.</summary>
public sealed class KeenScopeDamage : KitPassive
{
    public override float AttackDamagePct(Unit target) => target is BuildingUnit || !Parent.IsEnemy(target)
        ? 0
        : V("bonus_damage_for_range") * MathF.Floor(Parent.DistanceTo(target) / MathF.Max(1, V("bonus_damage_distance")));
}
