namespace Kelvo.Sim;

/// <summary>Tells a creep that a neighbour has just cast a spell of the named family.</summary>
public sealed class NeutralDoNotCast(string name) : Modifier
{
    public const float Seconds = 5;

    public string Name => name;
    public override bool IsHidden => true;
    public override bool IsPurgable => false;
    public override bool AllowMultiple => true;
}

/// <summary>The base of the modifiers through which a creep's passive ability works.</summary>
public abstract class NeutralPassiveModifier : KitModifier
{
    public override bool IsHidden => true;
    public override bool IsPurgable => false;
    public override bool PermanentAttribute => true;

    protected NeutralAbility A => (NeutralAbility)Ability!;
    protected bool Broken => Parent.PassivesDisabled;

    /// <summary>Whether passives were disabled when the lethal blow fell; death itself removes what disabled them.</summary>
    protected bool BrokenAtDeath { get; private set; }

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (amount >= Parent.Health - 0.5f)
            BrokenAtDeath = Broken;
    }

    /// <summary>Whether an effect on hit may touch a unit.</summary>
    protected bool ProcTarget(Unit? target, bool checkImmune) =>
        target is { IsAlive: true, Untargetable: false } and not (BuildingUnit or WardUnit) && Parent.IsEnemy(target)
        && !(checkImmune && (target.Invulnerable || target.IsMagicImmune));
}

/// <summary>A creep's frost, which slows movement and attacks.</summary>
public abstract class NeutralChill : FrostDebuff
{
    public override float MoveSpeedPct => Floored("movespeed_slow");
    public override float AttackSpeed => Floored("attackspeed_slow");
    public override string EffectName => "particles/generic_gameplay/generic_slowed_cold.qpcf";
}

/// <summary>A creep's disarm.</summary>
public sealed class NeutralDisarmed : Modifier
{
    public override bool IsDebuff => true;
    public override bool Disarmed => true;
}

/// <summary>A creep's break of passive abilities.</summary>
public sealed class NeutralBreak : Modifier
{
    public override bool IsDebuff => true;
    public override bool PassivesDisabled => true;
}

/// <summary>Ends a summoned creep when it runs out.</summary>
public sealed class NeutralKillTimer : Modifier
{
    public override bool IsHidden => true;
    public override bool IsPurgable => false;

    public override void OnDestroy()
    {
        if (Remaining <= 0.001f)
            (Parent as CreepUnit)?.ForceKill();
    }
}

/// <summary>Stuns in the name and with the icon of a creep's spell.</summary>
public static class NeutralStun
{
    public static StunModifier? Apply(Unit target, NeutralAbility spell, float duration)
    {
        var stun = target.AddModifier(new StunModifier(), spell.Npc, spell, duration);
        stun?.IconName = spell.Def.Texture;
        return stun;
    }
}
