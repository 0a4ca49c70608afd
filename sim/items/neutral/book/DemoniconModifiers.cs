using static Kelvo.Sim.DemoniconUnit;

namespace Kelvo.Sim;

/// <summary>What the book adds to each of its units.</summary>
public sealed class DemoniconBonus : ItemMarker
{
    public override float BonusHealth => Parent.BaseMaxHealth;
    public override float BaseDamagePct => 75;
}

/// <summary>The warrior's attacks burn mana and deal damage for it.</summary>
public sealed class NecronomiconManaBurn : ItemMarker
{
    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type != DamageType.Physical || Parent.PassivesDisabled || r.Target.MaxMana <= 0)
            return 0;

        int burnt = (int)r.Target.BurnMana(AV(ManaBurnName, "burn_amount"));
        SimFx.Alert(OverheadAlertType.ManaLoss, r.Target, burnt);
        Fx.On(SatyrManaBurn.BurnFx, r.Target);
        return MathF.Floor(burnt * MathF.Floor(AV(ManaBurnName, "burn_damage_conversion")) / 100);
    }
}

/// <summary>The archer's allies walk faster.</summary>
public sealed class NecronomiconArcherAura : AuraModifier
{
    public override void OnCreated()
    {
        Aura.Radius = AV(AuraName, "radius");
        Aura.CreateBuff = static () => new NecronomiconArcherSpeed();
    }
}

/// <summary>The speed near an archer.</summary>
public sealed class NecronomiconArcherSpeed : Modifier
{
    public override string Icon => AuraName;
    public override float MoveSpeedPct { get; } = AV(AuraName, "ms_bonus");
}

/// <summary>The slow of the archer's purge, which wears off in steps.</summary>
public sealed class NecronomiconPurgeSlow : KitDebuff
{
    private readonly float rate = AV(PurgeName, "purge_rate");

    public override string Icon => PurgeName;
    public override float MoveSpeedPct => rate > 0 ? -StepDecay.Pct(SimTime.Now - StartTime, Duration, rate) : 0;
}
