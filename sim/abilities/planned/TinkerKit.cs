namespace Kelvo.Sim;

// This kit is not built yet. A class takes its [Ability] attribute when it is, and with the last the hero joins the pool.

/// <summary>For "tinker_deploy_turrets".</summary>
public sealed class TinkerDeployTurrets : AbilityLogic;

/// <summary>For "tinker_eureka".</summary>
public sealed class TinkerEureka : AbilityLogic;

/// <summary>For "tinker_keen_teleport".</summary>
public sealed class TinkerKeenTeleport : AbilityLogic;

/// <summary>For "tinker_laser".</summary>
public sealed class TinkerLaser : AbilityLogic;

/// <summary>For "tinker_march_of_the_machines".</summary>
public sealed class TinkerMarch : AbilityLogic;

/// <summary>For "tinker_rearm".</summary>
public sealed class TinkerRearm : AbilityLogic;

/// <summary>For "tinker_warp_grenade".</summary>
public sealed class TinkerWarpGrenade : AbilityLogic;

/// <summary>A deployed turret.</summary>
public sealed class TinkerTurretUnit : Summon;
