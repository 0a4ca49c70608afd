namespace Kelvo.Sim;

/// <summary>
/// A minion that counts as its player's own unit: its blows break potions, and it wears its owner's look. One that walks along is a
/// <see cref="Follower"/>.
/// </summary>
public abstract class Summon(AbilitySlot? ability = null) : Minion(ability), ISummonedUnit
{
    public override int Appearance => Owner.Appearance;
}
