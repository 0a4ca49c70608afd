namespace Kelvo.Data;

/// <summary>How far an item works for somebody who did not buy it.</summary>
public enum ItemShareability : byte
{
    Default,
    Fully,
    Partially,
    Not,
}
