namespace Kelvo.Sim;

/// <summary>Throws a clutch of eggs that hurts and slows. If its victim dies soon, spiderlings hatch from it.</summary>
[Ability("broodmother_spawn_spiderlings")]
public sealed class BroodmotherSpawnSpiderlings : UnitTargetAbility
{
    private const string ProjectileFx = "particles/units/heroes/hero_broodmother/broodmother_web_cast.qpcf";
    private const string SpawnFx = "particles/units/heroes/hero_broodmother/broodmother_spiderlings_spawn.qpcf";
    private const int MaxStacks = 6;

    public override bool TargetFilter(Unit target) => !target.IsMagicImmune;

    public void Hatch(Unit body, int count)
    {
        if (!HasCaster || count < 1)
            return;
        Fx.At(SpawnFx, body.Position);
        SimFx.Sound("Hero_Broodmother.SpawnSpiderlings", body.Position);
        for (int i = 0; i < count; i++)
            new BroodmotherSpiderlingUnit(this).Spawn(body.Position);
    }

    protected override void CastOn(Unit target)
    {
        Owner.PlaySound("Hero_Broodmother.SpawnSpiderlingsCast");
        Kit.Throw(Owner, target, V("projectile_speed"), ProjectileFx, () => Hit(target));
    }

    private void Hit(Unit target)
    {
        if (!HasCaster || target.Invulnerable || target.IsMagicImmune || target.Count<BroodmotherSpawnDebuff>() > MaxStacks)
            return;
        Apply<BroodmotherSpawnDebuff>(target, V("buff_duration"));
        Apply<BroodmotherSpawnSlow>(target, V("slow_duration"));
        Damage(target, V("damage"), DamageType.Magical);
        target.PlaySound("Hero_Broodmother.SpawnSpiderlingsImpact");
    }
}

/// <summary>One clutch of eggs.</summary>
public sealed class BroodmotherSpawnDebuff : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_broodmother/broodmother_spiderlings_debuff.qpcf";
    public override bool AllowMultiple => true;

    public override void OnDestroy()
    {
        if (!Parent.IsAlive)
            Logic<BroodmotherSpawnSpiderlings>().Hatch(Parent, (int)V("count"));
    }
}

/// <summary>The weight of the clutch.</summary>
public sealed class BroodmotherSpawnSlow : KitDebuff
{
    public override float MoveSpeedPct => -V("movement_speed");
}
