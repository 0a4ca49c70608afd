namespace Kelvo.Content;

/// <summary>
/// Turns one area of the authored content into resources. Steps are found by themselves and run side by side, so none may read
/// what another writes. A step is skipped while its inputs are unchanged.
/// </summary>
public abstract class ContentStep
{
    /// <summary>
    /// The files and folders, relative to the content folder, whose change makes the step run again: what it reads, and the
    /// code that it runs (such as "build/maps" or "../engine/procedural").
    /// </summary>
    public abstract IEnumerable<string> Inputs { get; }

    public abstract void Run(ContentContext context);
}
