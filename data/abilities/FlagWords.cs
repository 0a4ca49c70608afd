namespace Kelvo.Data;

/// <summary>The words that definitions write for flags, separated by "|". They belong to the file format, not to the enums.</summary>
internal static class FlagWords
{
    public static readonly FlagTable<AbilityBehavior> Behavior = new("KELVO_ABILITY_BEHAVIOR_")
    {
        ["HIDDEN"] = AbilityBehavior.Hidden,
        ["PASSIVE"] = AbilityBehavior.Passive,
        ["NO_TARGET"] = AbilityBehavior.NoTarget,
        ["UNIT_TARGET"] = AbilityBehavior.UnitTarget,
        ["POINT"] = AbilityBehavior.Point,
        ["AOE"] = AbilityBehavior.Aoe,
        ["NOT_LEARNABLE"] = AbilityBehavior.NotLearnable,
        ["CHANNELLED"] = AbilityBehavior.Channelled,
        ["OPTIONAL_UNIT_TARGET"] = AbilityBehavior.OptionalUnitTarget,
        ["TOGGLE"] = AbilityBehavior.Toggle,
        ["DIRECTIONAL"] = AbilityBehavior.Directional,
        ["IMMEDIATE"] = AbilityBehavior.Immediate,
        ["AUTOCAST"] = AbilityBehavior.Autocast,
        ["ROOT_DISABLES"] = AbilityBehavior.RootDisables,
        ["DONT_CANCEL_CHANNEL"] = AbilityBehavior.DontCancelChannel,
        ["DONT_PROC_OTHER_ABILITIES"] = AbilityBehavior.DontProcOtherAbilities,
        ["AURA"] = AbilityBehavior.Aura,
        ["IGNORE_BACKSWING"] = AbilityBehavior.IgnoreBackswing,
        ["IGNORE_CHANNEL"] = AbilityBehavior.IgnoreChannel,
        ["INNATE_UI"] = AbilityBehavior.Innate,
        ["IGNORE_INVISIBLE"] = AbilityBehavior.IgnoreInvisible,
        ["DONT_RESUME_ATTACK"] = AbilityBehavior.DontResumeAttack,
        ["OVERSHOOT"] = AbilityBehavior.Overshoot,
        ["SUPPRESS_ASSOCIATED_CONSUMABLE"] = AbilityBehavior.SuppressAssociatedConsumable,
        ["DONT_RESUME_MOVEMENT"] = AbilityBehavior.DontResumeMovement,
        ["IGNORE_PSEUDO_QUEUE"] = AbilityBehavior.IgnorePseudoQueue,
        ["VECTOR_TARGETING"] = AbilityBehavior.VectorTargeting,
        ["UNSWAPPABLE"] = AbilityBehavior.Unswappable,
        ["DONT_CANCEL_MOVEMENT"] = AbilityBehavior.DontCancelMovement,
        ["ATTACK"] = AbilityBehavior.Attack,
    };

    public static readonly FlagTable<TargetTeam> Team = new("KELVO_UNIT_TARGET_TEAM_")
    {
        ["FRIENDLY"] = TargetTeam.Friendly,
        ["ENEMY"] = TargetTeam.Enemy,
        ["BOTH"] = TargetTeam.Both,
        ["CUSTOM"] = TargetTeam.Custom,
    };

    public static readonly FlagTable<TargetType> Type = new("KELVO_UNIT_TARGET_")
    {
        ["HERO"] = TargetType.Hero,
        ["CREEP"] = TargetType.Creep,
        ["BUILDING"] = TargetType.Building,
        ["COURIER"] = TargetType.Courier,
        ["OTHER"] = TargetType.Other,
        ["TREE"] = TargetType.Tree,
        ["CUSTOM"] = TargetType.Custom,
        ["BASIC"] = TargetType.Basic,
        ["ALL"] = TargetType.All,
    };

    public static readonly FlagTable<TargetFlags> Condition = new("KELVO_UNIT_TARGET_FLAG_", lenient: true)
    {
        ["RANGED_ONLY"] = TargetFlags.RangedOnly,
        ["MELEE_ONLY"] = TargetFlags.MeleeOnly,
        ["DEAD"] = TargetFlags.Dead,
        ["MAGIC_IMMUNE_ENEMIES"] = TargetFlags.MagicImmuneEnemies,
        ["NOT_MAGIC_IMMUNE_ALLIES"] = TargetFlags.NotMagicImmuneAllies,
        ["INVULNERABLE"] = TargetFlags.Invulnerable,
        ["FOW_VISIBLE"] = TargetFlags.FowVisible,
        ["NO_INVIS"] = TargetFlags.NoInvis,
        ["NOT_ANCIENTS"] = TargetFlags.NotAncients,
        ["PLAYER_CONTROLLED"] = TargetFlags.PlayerControlled,
        ["NOT_DOMINATED"] = TargetFlags.NotDominated,
        ["NOT_SUMMONED"] = TargetFlags.NotSummoned,
        ["NOT_ILLUSIONS"] = TargetFlags.NotIllusions,
        ["NOT_ATTACK_IMMUNE"] = TargetFlags.NotAttackImmune,
        ["MANA_ONLY"] = TargetFlags.ManaOnly,
        ["CHECK_DISABLE_HELP"] = TargetFlags.CheckDisableHelp,
        ["NOT_CREEP_HERO"] = TargetFlags.NotCreepHero,
        ["OUT_OF_WORLD"] = TargetFlags.OutOfWorld,
        ["NOT_NIGHTMARED"] = TargetFlags.NotNightmared,
        ["PREFER_ENEMIES"] = TargetFlags.PreferEnemies,
        ["RESPECT_OBSTRUCTIONS"] = TargetFlags.RespectObstructions,
    };
}
