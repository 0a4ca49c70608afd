using System.IO.Enumeration;

namespace Kelvo.Platform;

/// <summary>A folder whose files are reached by relative names only. Names can come from outside, so none may lead out of it.</summary>
internal sealed class ResourceFolder(string root)
{
    public string Root { get; } = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));

    /// <summary>The file of that name with the first extension that exists. A refused name is logged and counts as missing.</summary>
    public string? FindFile(string name, ReadOnlySpan<string> extensions)
    {
        if (name.Length == 0 || !Admits(name))
            return null;

        foreach (string extension in extensions)
        {
            string file = Path.Join(Root, name + extension);
            if (File.Exists(file))
                return StaysInside(name, file) ? file : null;
        }
        return null;
    }

    public IEnumerable<string> NamesUnder(string name) =>
        FilesUnder(name).Select(file => Path.ChangeExtension(file, null)).Distinct().Order(StringComparer.Ordinal);

    /// <summary>With their extensions.</summary>
    public IEnumerable<string> FilesUnder(string name)
    {
        string folder = Path.Join(Root, name);
        if (!Admits(name) || !Directory.Exists(folder) || !StaysInside(name, folder))
            return [];

        var options = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.Hidden };
        var files = new FileSystemEnumerable<string>(folder, static (ref entry) => entry.ToFullPath(), options)
        {
            ShouldIncludePredicate = static (ref entry) => !entry.IsDirectory && !IsLink(ref entry),
            ShouldRecursePredicate = static (ref entry) => !IsLink(ref entry),
        };
        return files.Select(file => Path.GetRelativePath(Root, file).Replace('\\', '/'));
    }

    // Windows also marks as reparse points what OneDrive keeps, often the whole desktop. Only links have a target.
    private static bool IsLink(ref FileSystemEntry entry) =>
        entry.Attributes.HasFlag(FileAttributes.ReparsePoint) && new FileInfo(entry.ToFullPath()).LinkTarget is not null;

    private static bool Admits(string name)
    {
        if (name.Any(char.IsControl))
            return Refuse(name, "управляющие символы");
        if (name.StartsWith('/') || name.StartsWith('\\') || name.Contains(':'))
            return Refuse(name, "путь не относительный");
        if (name.Split('/', '\\').Any(part => part.TrimEnd() == ".."))
            return Refuse(name, "«..» в пути");
        return true;
    }

    private static bool Refuse(string name, string reason)
    {
        string printable = string.Concat(name.Select(c => char.IsControl(c) ? '?' : c));
        Log.Error($"[Resources] Имя ресурса «{printable}» отклонено: {reason}");
        return false;
    }

    private bool StaysInside(string name, string path) => LinksStayInside(path, depth: 0) || Refuse(name, "ссылка ведёт из папки ресурсов");

    // Every link on the way must point into the root, and so must every link on the way to its target.
    private bool LinksStayInside(string path, int depth)
    {
        const int MaxLinkDepth = 16;
        for (string? step = Path.TrimEndingDirectorySeparator(Path.GetFullPath(path)); step != Root; step = Path.GetDirectoryName(step))
        {
            if (step is null || depth > MaxLinkDepth)
                return false;
            if (new FileInfo(step).LinkTarget is { } target
                && !LinksStayInside(Path.Combine(Path.GetDirectoryName(step)!, target), depth + 1))
                return false;
        }
        return true;
    }
}
