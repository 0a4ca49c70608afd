namespace Kelvo.Sim;

/// <summary>Kills store charges; the cast raises a skeleton for each.</summary>
[Ability(Name)]
public sealed class WraithKingBoneGuard : KitAbility
{
    public const string Name = "skeleton_king_bone_guard";

    private const float ChargePerKill = 0.5f;

    private float charges;

    public override bool CanCast => charges >= 1 || V("min_skeleton_spawn") > 0;
    public override int Counter => (int)charges;

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_SkeletonKing.MortalStrike.Cast");
        int count = Counter + Whole("min_skeleton_spawn");
        charges -= Counter;
        for (int i = 1; i <= count; i++)
            SimDelay.After(V("spawn_interval") * i, Raise);
    }

    protected override void Subscribe() => ListenDied(OnAnyDied);

    private void Raise()
    {
        if (HasCaster && Owner.IsAlive)
            SkeletonUnit.Spawn(Owner, Slot, Owner.Position, null);
    }

    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (blow.Attacker != Owner || !Kit.IsCreature(victim) || (victim as SkeletonUnit)?.Owner == Owner)
            return;
        if (victim.IsHero && !Owner.IsEnemy(victim))
            return;

        float worth = victim.IsHero ? V("skeleton_charges_per_hero_multiplier") : 1;
        charges = MathF.Min(V("max_skeleton_charges"), charges + ChargePerKill * worth);
    }
}
