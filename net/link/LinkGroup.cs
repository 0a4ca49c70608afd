namespace Kelvo.Net;

/// <summary>What the links to the players of one match have in common.</summary>
public sealed class LinkGroup
{
    private readonly Dictionary<Team, SideRows> sides = [];

    /// <summary>The names in the snapshots and events.</summary>
    public NetStrings Names { get; } = new();

    internal SideRows RowsOf(Team side) => sides.TryGetValue(side, out var rows) ? rows : sides[side] = new SideRows(Names);
}
