/*
 * Counts what Tactics and Upkeep have seen take effect, for ScriptedPlayer to print and check
 * after the match.
 */
namespace Kelvo.Tools;

/// <summary>What the player has seen work.</summary>
internal sealed record Tally
{
    public int Purchases { get; set; }

    public int Casts { get; set; }

    public int Talents { get; set; }

    public int Teleports { get; set; }

    public override string ToString() => $"{Purchases} purchases, {Casts} casts, {Talents} talents, {Teleports} teleports";
}
