namespace Kelvo.Net;

/// <summary>One row for each source of vision. Several may share an id, so the key also counts them.</summary>
internal static class ViewerRows
{
    public const int MaxRepeats = 1 << RepeatBits;

    private const int RepeatBits = 16;

    public static long Key(int id, int repeat) => ((long)id << RepeatBits) + repeat;

    public static void Write(DeltaFrame table, in FowViewer viewer, int repeat)
    {
        var w = table.BeginRow(Key(viewer.Id, repeat));
        w.U8((byte)viewer.Type);
        w.WritePos(viewer.Pos);
        w.U16(float.IsFinite(viewer.Radius) ? Math.Clamp(NetQuant.Round(viewer.Radius), 0, ushort.MaxValue) : 0);
        table.EndGroup();
    }

    public static void Read(DeltaFrame table, List<FowViewer> viewers)
    {
        for (int row = 0; row < table.Count; row++)
        {
            var r = table.Read(row, 0);
            viewers.Add(new FowViewer
            {
                Id = (int)(table.Keys[row] >> RepeatBits),
                Type = (FowViewerType)r.U8(),
                Pos = r.ReadPos(),
                Radius = r.U16(),
            });
        }
    }
}
