namespace Kelvo.Sim;

/// <summary>The numbers and words that float up from a unit.</summary>
public enum OverheadAlertType : byte
{
    Gold,
    Deny,
    Critical,
    Xp,
    BonusSpellDamage,
    Miss,
    Damage,
    Evade,
    Block,
    BonusPoisonDamage,
    Heal,
    ManaAdd,
    ManaLoss,
    MagicalBlock = 16,
    IncomingDamage,
    OutgoingDamage,
    DisableResist,
    Death,
    Blocked,
    ItemReceived,
    Shard,
    DeadlyBlow,
    ForceMiss,
    Aegis,
    Dispel,
    BonusPureDamage,
}
