namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "wisp_equilibrium".</summary>
public sealed class WispEquilibrium : AbilityLogic;

/// <summary>For "wisp_overcharge".</summary>
public sealed class WispOvercharge : AbilityLogic;

/// <summary>For "wisp_relocate".</summary>
public sealed class WispRelocate : AbilityLogic;

/// <summary>For "wisp_spirits".</summary>
public sealed class WispSpirits : AbilityLogic;

/// <summary>For "wisp_spirits_in", "wisp_spirits_out".</summary>
public sealed class WispSpiritsToggle(int dir) : AbilityLogic
{
    public int Direction => dir;
}

/// <summary>For "wisp_tether".</summary>
public sealed class WispTether : AbilityLogic;

/// <summary>For "wisp_tether_break".</summary>
public sealed class WispTetherBreak : AbilityLogic;

/// <summary>A spirit that circles its hero.</summary>
public sealed class WispSpiritUnit : Summon;
