namespace Kelvo.Sim;

/// <summary>A planted ward: invisible, immobile and short-lived. A sentry also sees the invisible.</summary>
public sealed class WardUnit : Unit
{
    private const float ExpiryDamage = 1_000_000;
    private const float CorpseTime = 0.2f;

    private float maxHealth;
    private float dieAt = float.PositiveInfinity;
    private float trueSight;

    public override float BaseMaxHealth => maxHealth > 0 ? maxHealth : base.BaseMaxHealth;
    public override bool Invisible => !Any(ModifierTrait.Revealed, static m => m.Revealed);
    public override float TrueSight => trueSight;

    /// <summary>Two wards side by side would hold up whoever walks between them.</summary>
    public override bool NoUnitCollision => true;

    public void Init(string npcName, Team team, AbilityDef item, float lifetime, float trueSightRange)
    {
        maxHealth = item.Value("health", 1);
        trueSight = trueSightRange;
        InitUnit(GameData.Unit(npcName) ?? throw new GameDataException("[GameData] нет юнита " + npcName), team);
        dieAt = SimTime.Now + lifetime;
        Orders.autoAcquire = false;
        Orders.fixedFacing = true;
    }

    public override void SimTick()
    {
        base.SimTick();
        if (IsAlive && SimTime.Now >= dieAt)
            TakeDamage(new DamageInfo(null, null, ExpiryDamage, DamageType.Pure));
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        Fx.On(trueSight > 0 ? "particles/items2_fx/ward_die_generic_sentry.qpcf" : "particles/items2_fx/ward_die_generic.qpcf", this);
        GameWorld.Despawn(Object, CorpseTime);
    }
}
