namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "terrorblade_conjure_image".</summary>
public sealed class TerrorbladeConjureImage : AbilityLogic;

/// <summary>For "terrorblade_dark_ostra".</summary>
public sealed class TerrorbladeDarkOstra : AbilityLogic;

/// <summary>For "terrorblade_demon_zeal".</summary>
public sealed class TerrorbladeDemonZeal : AbilityLogic;

/// <summary>For "terrorblade_metamorphosis".</summary>
public sealed class TerrorbladeMetamorphosis : AbilityLogic;

/// <summary>For "terrorblade_reflection".</summary>
public sealed class TerrorbladeReflection : AbilityLogic;

/// <summary>For "terrorblade_sunder".</summary>
public sealed class TerrorbladeSunder : AbilityLogic;

/// <summary>For "terrorblade_terror_wave".</summary>
public sealed class TerrorbladeTerrorWave : AbilityLogic;

/// <summary>Marks a hero in metamorphosis.</summary>
public sealed class TerrorbladeMetamorphosisModifier : Modifier;
