namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "morphling_adaptive_strike_agi".</summary>
public sealed class MorphlingAdaptiveStrike : AbilityLogic;

/// <summary>For "morphling_morph_agi", "morphling_morph_str".</summary>
public sealed class MorphlingAttributeShift(bool agi) : AbilityLogic
{
    public bool TowardsAgility => agi;
}

/// <summary>For "morphling_ebb_and_flow".</summary>
public sealed class MorphlingEbbAndFlow : AbilityLogic;

/// <summary>For "morphling_morph_replicate".</summary>
public sealed class MorphlingMorphReplicate : AbilityLogic;

/// <summary>For "morphling_replicate".</summary>
public sealed class MorphlingReplicate : AbilityLogic;

/// <summary>For "morphling_waveform".</summary>
public sealed class MorphlingWaveform : AbilityLogic;
