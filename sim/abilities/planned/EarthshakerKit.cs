namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "earthshaker_aftershock".</summary>
public sealed class EarthshakerAftershock : AbilityLogic;

/// <summary>For "earthshaker_echo_slam".</summary>
public sealed class EarthshakerEchoSlam : AbilityLogic;

/// <summary>For "earthshaker_enchant_totem".</summary>
public sealed class EarthshakerEnchantTotem : AbilityLogic;

/// <summary>For "earthshaker_fissure".</summary>
public sealed class EarthshakerFissure : AbilityLogic;

/// <summary>For "earthshaker_slugger".</summary>
public sealed class EarthshakerSlugger : AbilityLogic;
