namespace Kelvo.Sim;

/// <summary>An ability whose upgrade lets it be cast from further away than its definition's range.</summary>
public interface IExtraReach
{
    float ExtraReach { get; }
}

/// <summary>Tells the hero of the reach of an <see cref="IExtraReach"/>, so that he does not walk up to the plain range first.</summary>
public sealed class ExtraReachPassive : KitPassive
{
    public override float CastRangeBonusFor(AbilityDef ability) =>
        Ability is { Logic: IExtraReach logic } slot && slot.Def == ability ? logic.ExtraReach : 0;
}
