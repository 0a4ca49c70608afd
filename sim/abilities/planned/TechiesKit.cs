namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "techies_suicide".</summary>
public sealed class TechiesBlastOff : AbilityLogic;

/// <summary>For "techies_focused_detonate".</summary>
public sealed class TechiesFocusedDetonate : AbilityLogic;

/// <summary>For "techies_land_mines".</summary>
public sealed class TechiesLandMines : AbilityLogic;

/// <summary>For "techies_mutually_assured_destruction".</summary>
public sealed class TechiesMAD : AbilityLogic;

/// <summary>For "techies_minefield_sign".</summary>
public sealed class TechiesMinefieldSign : AbilityLogic;

/// <summary>For "techies_reactive_tazer".</summary>
public sealed class TechiesReactiveTazer : AbilityLogic;

/// <summary>For "techies_reactive_tazer_stop".</summary>
public sealed class TechiesReactiveTazerStop : AbilityLogic;

/// <summary>For "techies_sticky_bomb".</summary>
public sealed class TechiesStickyBomb : AbilityLogic;

/// <summary>Something laid on the ground to wait for enemies.</summary>
public abstract class TechiesTrapUnit : Summon;

/// <summary>A sticky bomb.</summary>
public sealed class TechiesBombUnit : TechiesTrapUnit;

/// <summary>The mine of the innate ability.</summary>
public sealed class TechiesInnateMineUnit : TechiesTrapUnit;

/// <summary>A land mine.</summary>
public sealed class TechiesLandMineUnit : TechiesTrapUnit;

/// <summary>The sign of a minefield.</summary>
public sealed class TechiesSignUnit : TechiesTrapUnit;
