namespace Kelvo.Sim;

/// <summary>A spell as <see cref="NeutralAI"/> sees it: it looks at the world now and then and says whether it wants to be cast.</summary>
public interface INeutralSpell
{
    const int NoTarget = (int)AbilityBehavior.NoTarget;
    const int UnitTarget = (int)AbilityBehavior.UnitTarget;

    bool CastByNeutralAI { get; }

    /// <summary><see cref="NoTarget"/> or <see cref="UnitTarget"/>; anything else is never cast.</summary>
    int NeutralAICastType { get; }

    bool NeutralAIWantsCast { get; }
    Unit? NeutralAITarget { get; }

    void NeutralAIThink(CreepUnit caster);

    /// <summary>True when the cast, or the walk towards its target, has begun.</summary>
    bool NeutralAICast(CreepUnit caster, Unit? target);
}
