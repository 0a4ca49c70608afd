namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "invoker_alacrity".</summary>
public sealed class InvokerAlacrity : AbilityLogic;

/// <summary>For "invoker_chaos_meteor".</summary>
public sealed class InvokerChaosMeteor : AbilityLogic;

/// <summary>For "invoker_cold_snap".</summary>
public sealed class InvokerColdSnap : AbilityLogic;

/// <summary>For "invoker_deafening_blast".</summary>
public sealed class InvokerDeafeningBlast : AbilityLogic;

/// <summary>For "invoker_emp".</summary>
public sealed class InvokerEmp : AbilityLogic;

/// <summary>For "invoker_forge_spirit".</summary>
public sealed class InvokerForgeSpirit : AbilityLogic;

/// <summary>For "invoker_ghost_walk".</summary>
public sealed class InvokerGhostWalk : AbilityLogic;

/// <summary>For "invoker_ice_wall".</summary>
public sealed class InvokerIceWall : AbilityLogic;

/// <summary>For "invoker_quas", "invoker_wex", "invoker_exort".</summary>
public sealed class InvokerOrb(char element) : AbilityLogic
{
    public char Element => element;
}

/// <summary>For "invoker_sun_strike".</summary>
public sealed class InvokerSunStrike : AbilityLogic;

/// <summary>For "invoker_tornado".</summary>
public sealed class InvokerTornado : AbilityLogic;

/// <summary>A forged spirit.</summary>
public sealed class ForgedSpiritUnit : Summon;

/// <summary>The disarm that the blast leaves.</summary>
public sealed class InvokerDeafeningBlastDisarm : Modifier;
