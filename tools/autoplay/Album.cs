namespace Kelvo.Tools;

/// <summary>Takes one screenshot of each kind of moment in a match, into a folder. Without a folder it takes none.</summary>
internal sealed class Album(GameHost host, string? folder)
{
    private readonly HashSet<string> taken = [];
    private string? waiting;

    public int Match { get; set; }

    /// <summary>The picture is taken when the present frame is complete.</summary>
    public void Take(string moment)
    {
        if (waiting is null && taken.Add(FileName(moment)))
            waiting = FileName(moment);
    }

    public void Develop()
    {
        if (waiting is not null && folder is not null)
            host.Screenshot(Path.Combine(folder, waiting));
        waiting = null;
    }

    private string FileName(string moment) => $"{Match}-{moment}.png";
}
