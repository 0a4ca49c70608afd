namespace Kelvo.Sim;

/// <summary>The constants, tables and formulas that the whole game shares.</summary>
public static class KelvoRules
{
    public const float HpPerStr = 22;
    public const float HpRegenPerStr = 0.1f;
    public const float ManaPerInt = 12;
    public const float ManaRegenPerInt = 0.05f;
    public const float ArmorPerAgi = 1f / 6;
    public const float AttackSpeedPerAgi = 1;
    public const float MagicResistPerInt = 0.001f;
    public const float DamagePerPrimary = 1;
    public const float DamagePerUniversalAttr = 0.45f;
    public const int MaxLevel = 30;
    public const float BaseAttackSpeed = 100;
    public const float MinAttackSpeed = 20;
    public const float MaxAttackSpeed = 700;
    public const float MinMoveSpeed = 100;
    public const float MaxMoveSpeed = 550;
    public const float DenyHealthPct = 0.5f;
    public const float BuildingDenyHealthPct = 0.1f;
    public const float HeroModelScale = 1.12f;
    public const float InnateMeleeBlockPct = 50;
    public const float InnateMeleeBlockAmount = 16;
    public const bool FountainProtection = true;
    public const float XpShareRadius = 1500;

    /// <summary>In seconds. So long an attack in passing lasts unless it is repeated; a held attack button does so more often.</summary>
    public const float PassingAttackTime = 0.4f;

    /// <summary>The hero level at which each talent tier opens.</summary>
    public static readonly IReadOnlyList<int> TalentLevels = [10, 15, 20, 25];

    /// <summary>The levels that give a talent point; the last four also open the second talent of each tier.</summary>
    public static readonly IReadOnlyList<int> TalentPointLevels = [10, 15, 20, 25, 27, 28, 29, 30];

    private const float ArmorFactor = 0.06f;

    /// <summary>Entry i is the total experience at which a hero reaches level i + 1.</summary>
    public static readonly int[] XpTable =
    [
        0, 240, 640, 1160, 1760, 2440, 3200, 4000, 4900, 5900, 7000, 8200, 9500, 10900, 12400,
        14000, 15700, 17500, 19400, 21400, 23600, 26000, 28600, 31400, 34400, 38400, 43400, 49400, 56400, 63900,
    ];

    /// <summary>Entry i is the seconds that a hero of level i + 1 stays dead.</summary>
    public static readonly float[] RespawnTable =
        [6, 8, 10, 14, 16, 26, 28, 30, 32, 34, 36, 46, 48, 50, 52, 54, 56, 66, 70, 74, 78, 82, 86, 90, 100, 100, 100, 100, 100, 100];

    /// <summary>The factor on physical damage; above 1 for negative armour.</summary>
    public static float ArmorMultiplier(float armor) => 1 - ArmorFactor * armor / (1 + ArmorFactor * MathF.Abs(armor));

    /// <summary>Seconds between two attacks for a base attack time.</summary>
    public static float AttackInterval(float bat, float attackSpeed) => bat / AttackRate(attackSpeed);

    /// <summary>Seconds from the start of an attack to its blow.</summary>
    public static float ScaledAttackPoint(float attackPoint, float attackSpeed) => attackPoint / AttackRate(attackSpeed);

    public static float RespawnTime(int level) => RespawnTable[Math.Clamp(level, 1, MaxLevel) - 1];

    /// <summary>The gold for each hero of the other team, and the extra gold for the hero that destroyed the building.</summary>
    public static (int Team, int Killer) BuildingBounty(bool tower, int tier, bool meleeBarracks) => (tower, tier) switch
    {
        (true, 1) => (90, 120),
        (true, 2) => (110, 130),
        (true, 3) => (125, 140),
        (true, _) => (145, 150),
        _ => (meleeBarracks ? 155 : 90, 140),
    };

    public static int SecondTalentLevel(int tier) => TalentPointLevels[TalentLevels.Count + Math.Clamp(tier, 0, TalentLevels.Count - 1)];

    /// <summary>The definition's hull, or one that fits the model when it has none.</summary>
    public static float BuildingHull(UnitDef def, float modelHalfWidth) =>
        def.HullRadius > 0 || modelHalfWidth <= 0 ? def.HullRadius : MathF.Max(0, modelHalfWidth - def.CollisionPadding);

    private static float AttackRate(float attackSpeed) => Math.Clamp(attackSpeed, MinAttackSpeed, MaxAttackSpeed) / BaseAttackSpeed;
}
