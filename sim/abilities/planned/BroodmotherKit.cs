namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "broodmother_incapacitating_bite".</summary>
public sealed class BroodmotherIncapacitatingBite : AbilityLogic;

/// <summary>For "broodmother_insatiable_hunger".</summary>
public sealed class BroodmotherInsatiableHunger : AbilityLogic;

/// <summary>For "broodmother_spawn_spiderlings".</summary>
public sealed class BroodmotherSpawnSpiderlings : AbilityLogic;

/// <summary>For "broodmother_spiders_milk".</summary>
public sealed class BroodmotherSpidersMilk : AbilityLogic;

/// <summary>For "broodmother_spin_web".</summary>
public sealed class BroodmotherSpinWeb : AbilityLogic;

/// <summary>For "broodmother_sticky_snare".</summary>
public sealed class BroodmotherStickySnare : AbilityLogic;

/// <summary>A spiderling of the brood.</summary>
public sealed class BroodmotherSpiderlingUnit : Summon;
