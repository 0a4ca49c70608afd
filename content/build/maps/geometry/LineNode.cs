namespace Kelvo.Content;

/// <summary>A corner of a line or an outline, with the half width of the line there.</summary>
public readonly record struct LineNode(MapPoint At, double HalfWidth)
{
    /// <summary>Rounds a line by cutting its corners several times. An open line keeps its two ends.</summary>
    public static LineNode[] CutCorners(LineNode[] nodes, int times, bool closed)
    {
        for (int round = 0; round < times; round++)
            nodes = CutOnce(nodes, closed);
        return nodes;
    }

    private static LineNode[] CutOnce(LineNode[] nodes, bool closed)
    {
        var cut = new List<LineNode>();
        int sides = closed ? nodes.Length : nodes.Length - 1;
        for (int i = 0; i < sides; i++)
        {
            var from = nodes[i];
            var to = nodes[(i + 1) % nodes.Length];
            cut.Add(!closed && i == 0 ? from : QuarterWay(from, to));
            cut.Add(!closed && i == sides - 1 ? to : QuarterWay(to, from));
        }

        return [.. cut];
    }

    private static LineNode QuarterWay(LineNode from, LineNode to) =>
        new(from.At * 0.75 + to.At * 0.25, from.HalfWidth * 0.75 + to.HalfWidth * 0.25);
}
