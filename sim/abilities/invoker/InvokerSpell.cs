namespace Kelvo.Sim;

/// <summary>One of the ten spells, castable only while invoked. The definitions tie its values to the levels of the orbs.</summary>
public abstract class InvokerSpell : KitAbility
{
    public override bool CanCast => InvokerInvoke.Of(Caster)?.IsInvoked(Slot) == true;
}
