namespace Kelvo.Sim;

/// <summary>What a dispel reaches.</summary>
[Flags]
public enum DispelFlags
{
    None = 0,
    Buffs = 2,
    Debuffs = 4,
    Stuns = 8,
    PurgeException = 16,
    Strong = Debuffs | Stuns | PurgeException,
    IgnorePurgable = 64,
}
