namespace Kelvo.Sim;

/// <summary>
/// Marks a creep that a stack has spawned; the caster is the stacker and <see cref="Modifier.Stacks"/> the stack's level.
/// </summary>
public sealed class StackedNeutral : Modifier
{
    public const float GoldMult = 0.8f;
    public const float StackerShare = 0.25f;

    public override bool IsPurgable => false;
    public override bool IsPurgeException => false;
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;
    public override string? Icon => (Caster as HeroUnit)?.Def.Name;
}

/// <summary>Marks a creep that was away from its camp at a release, until it is back.</summary>
public sealed class NeutralCreepLost : Modifier
{
    public const float IconDelay = 15;

    private const string Particle = "particles/neutral_fx/generic_creep_lost.qpcf";

    public override bool IsHidden => true;
    public override bool IsPurgable => false;
    public override float ThinkInterval => 1;

    public override void OnThink()
    {
        if (NeutralAI.Of(Parent) is not { IsCamped: false } || Parent.Team != Team.Neutral)
        {
            Destroy();
        }
        else if (Effect == 0 && SimTime.Now - StartTime >= IconDelay)
        {
            Effect = Fx.On(Particle, Parent, SimFx.Overhead);
        }
    }
}

/// <summary>Shows that a camped creep sleeps at night.</summary>
public sealed class NeutralSleepAI : Modifier
{
    private const string Particle = "particles/neutral_fx/generic_creep_sleep.qpcf";

    public override bool IsHidden => true;
    public override bool IsPurgable => false;
    public override float ThinkInterval => 0.1f;

    public override void OnThink()
    {
        if (KelvoVision.IsDay || NeutralAI.Of(Parent) is not { IsCamped: true })
        {
            SimFx.Release(Effect);
            Effect = 0;
        }
        else if (Effect == 0)
        {
            Effect = Fx.On(Particle, Parent, SimFx.Overhead);
        }
    }
}

/// <summary>Makes a neutral creep stronger and richer step by step over the match.</summary>
public sealed class NeutralUpgrade(AbilityDef def) : CreepTrait(def)
{
    private readonly float stepTime = def.Value("increase_time", 1);
    private readonly int maxStep = (int)def.Value("max_level", 1);
    private readonly float damage = def.Value("increase_damage", 1);
    private readonly float health = def.Value("increase_health", 1);
    private readonly float armor = def.Value("increase_armor", 1);
    private readonly float attackSpeed = def.Value("increase_aspd", 1);

    public int Step { get; private set; }
    public override bool IsPurgable => false;
    public override float ThinkInterval => 1;
    public override float BonusDamage => damage * Step;
    public override float BonusHealth => health * Step;
    public override float Armor => armor * Step;
    public override float AttackSpeed => attackSpeed * Step;

    public override void OnThink()
    {
        int step = stepTime > 0 ? Math.Clamp((int)(KelvoVision.MatchTime / stepTime), 0, maxStep) : Step;
        if (step == Step)
            return;

        float oldHealth = Parent.MaxHealth;
        float oldMana = Parent.MaxMana;
        Step = step;
        Parent.KeepFractions(oldHealth, oldMana);
        if (Parent is CreepUnit creep)
        {
            creep.UpgradeGold = Value("increase_gold") * step;
            creep.UpgradeXp = Value("increase_xp") * step;
        }
    }
}
