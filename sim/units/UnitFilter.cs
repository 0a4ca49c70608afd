namespace Kelvo.Sim;

/// <summary>Why a unit is no valid target.</summary>
public enum UnitFilterResult
{
    Success = 0,
    FailFriendly = 1,
    FailEnemy = 2,
    FailHero = 3,
    FailConsideredHero = 4,
    FailCreep = 5,
    FailBuilding = 6,
    FailCourier = 7,
    FailOther = 8,
    FailAncient = 9,
    FailIllusion = 10,
    FailSummoned = 11,
    FailDominated = 12,
    FailInvulnerable = 13,
    FailOutOfWorld = 14,
    FailMagicImmuneAlly = 16,
    FailMagicImmuneEnemy = 17,
    FailAttackImmune = 18,
    FailInvisible = 19,
    FailDead = 20,
    FailCustom = 23,
    FailDisableHelp = 25,
}

/// <summary>Checks a unit against the target masks of an ability or item and names the first rule that fails.</summary>
public static class UnitFilter
{
    public static TargetType KindOf(Unit? u) => u switch
    {
        { IsHero: true } or IllusionUnit => TargetType.Hero,
        BuildingUnit => TargetType.Building,
        WardUnit => TargetType.Other,
        CourierUnit => TargetType.Courier,
        _ => TargetType.Creep,
    };

    public static bool IsAncient(Unit? u) => u?.Def?.Raw["IsAncient"]?.Text == "1";

    public static UnitFilterResult Check(Unit caster, Unit? t, AbilityDef def) =>
        Check(caster, t, def.TeamMask, def.TypeMask, def.FlagMask);

    public static UnitFilterResult Check(Unit caster, Unit? t, TargetTeam team, TargetType type, TargetFlags flags = 0)
    {
        if (t is null)
            return UnitFilterResult.FailCustom;
        if (!t.IsAlive && !flags.HasFlag(TargetFlags.Dead))
            return UnitFilterResult.FailDead;

        bool enemy = caster.IsEnemy(t);
        if ((team & TargetTeam.Both) != 0 && (team & (enemy ? TargetTeam.Enemy : TargetTeam.Friendly)) == 0)
            return enemy ? UnitFilterResult.FailEnemy : UnitFilterResult.FailFriendly;
        if ((type & ~TargetType.Custom) != 0 && (type & KindOf(t)) == 0)
            return WrongKind(KindOf(t));
        return CheckFlags(caster, t, enemy, flags);
    }

    private static UnitFilterResult WrongKind(TargetType kind) => kind switch
    {
        TargetType.Hero => UnitFilterResult.FailHero,
        TargetType.Creep => UnitFilterResult.FailCreep,
        TargetType.Building => UnitFilterResult.FailBuilding,
        TargetType.Courier => UnitFilterResult.FailCourier,
        _ => UnitFilterResult.FailOther,
    };

    private static UnitFilterResult CheckFlags(Unit caster, Unit t, bool enemy, TargetFlags flags)
    {
        if (!Has(TargetFlags.Invulnerable) && t.Invulnerable)
            return UnitFilterResult.FailInvulnerable;
        if (!Has(TargetFlags.OutOfWorld) && t.OutOfGame)
            return UnitFilterResult.FailOutOfWorld;
        if (Has(TargetFlags.NotAncients) && IsAncient(t))
            return UnitFilterResult.FailAncient;
        if (Has(TargetFlags.NotIllusions) && t is IllusionUnit)
            return UnitFilterResult.FailIllusion;
        if (Has(TargetFlags.NotMagicImmuneAllies) && !enemy && t.IsDebuffImmune)
            return UnitFilterResult.FailMagicImmuneAlly;
        if ((Has(TargetFlags.RangedOnly) && t.IsMeleeNow) || (Has(TargetFlags.MeleeOnly) && !t.IsMeleeNow))
            return UnitFilterResult.FailCustom;
        if (Has(TargetFlags.ManaOnly) && t.MaxMana <= 0)
            return UnitFilterResult.FailCustom;
        if (Has(TargetFlags.NoInvis) && t.Invisible && !KelvoVision.Visible(t, caster.Team))
            return UnitFilterResult.FailInvisible;
        return UnitFilterResult.Success;

        bool Has(TargetFlags flag) => (flags & flag) != 0;
    }
}
