namespace Kelvo.Sim;

/// <summary>A hidden modifier that carries an aura. Subclasses configure <see cref="Aura"/> when they are created.</summary>
public class AuraModifier : Modifier
{
    public readonly ItemAura Aura = new();

    public override bool IsHidden => true;
    public override bool PermanentAttribute => true;
    public override float ThinkInterval => ItemAura.Interval;

    public virtual bool AuraActive => Parent.IsAlive && !Parent.PassivesDisabled;

    public override void OnThink()
    {
        if (AuraActive)
            Aura.Tick(Parent, Ability);
    }
}

/// <summary>The aura of an item; unlike an ability's it works while passives are disabled.</summary>
public class ItemAuraSource : AuraModifier
{
    public override bool IsPurgable => false;
    public override bool IsPurgeException => false;
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;
    public override bool AuraActive => Parent.IsAlive;

    public static bool MagicImmuneEnemyReject(Unit unit) => unit.IsMagicImmune;
}

/// <summary>What an item aura puts on a unit: a buff for allies and a debuff for everybody else.</summary>
public class ItemAuraBuff : ItemModifier
{
    public override bool IsDebuff => Caster is not null && Caster.Team != Parent.Team;
}
