using System.Reflection;

namespace Kelvo.Content;

/// <summary>
/// Turns one area of the authored content into resources. Steps are found by themselves and run side by side, so none may read
/// what another writes. A step is skipped while its inputs and its code are unchanged.
/// </summary>
public abstract class ContentStep
{
    /// <summary>The authored files and folders that it reads, relative to the content folder.</summary>
    public abstract IEnumerable<string> Inputs { get; }

    /// <summary>The assemblies whose code it runs. Any change in one of them makes it run again.</summary>
    public virtual IEnumerable<Assembly> Code =>
        [GetType().Assembly, typeof(Mesh).Assembly, typeof(GameData).Assembly, typeof(Json).Assembly];

    public abstract void Run(ContentContext context);
}
