namespace Kelvo.Sim;

/// <summary>A modifier put on a unit by an item; it shows that item's icon.</summary>
public abstract class ItemModifier : Modifier
{
    public override string? Icon => Ability?.Def.Name;

    public Item? Item => Ability as Item;

    protected bool ParentHas<T>()
        where T : Modifier => Parent.Find<T>() is not null;

    /// <summary>Rolls the percent chance that a value gives.</summary>
    protected bool Roll(string chanceKey, ItemRoll roll) => Parent.RollPseudoRandom(V(chanceKey), (int)roll);

    /// <summary>Whether some player other than the parent has really hurt it.</summary>
    protected bool IsPlayerDamage(DamageInfo d, float amount) => amount > 0 && d.Attacker != Parent && ItemFx.IsPlayerBlow(d);

    /// <summary>Shows a number over a unit to the caster's team.</summary>
    protected void AlertTeam(OverheadAlertType type, Unit over, float value) =>
        SimFx.Alert(type, over, Maths.RoundEven(value), Caster?.Team);
}

/// <summary>A harmful item effect.</summary>
public abstract class ItemDebuff : ItemModifier
{
    public override bool IsDebuff => true;
}

/// <summary>An item effect that no dispel removes.</summary>
public abstract class UndispellableModifier : ItemModifier
{
    public override bool IsPurgable => false;
    public override bool IsPurgeException => false;
}

/// <summary>A hidden note on a unit, for example that it must not get a team effect again yet.</summary>
public abstract class ItemMarker : UndispellableModifier
{
    public override bool IsHidden => true;
}
