namespace Kelvo.Platform;

/// <summary>The named scenes of the program. One is active at a time; loading another destroys it first.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Action> builders = [];
    private static SceneLoad? pending;

    /// <summary>Raised when the scene's objects are created and before their start hooks run.</summary>
    public static event Action<string>? Loaded;

    /// <summary>Raised when nothing of the scene is left.</summary>
    public static event Action<string>? Unloaded;

    /// <summary>Empty while no scene is loaded.</summary>
    public static string ActiveName { get; private set; } = "";

    public static IReadOnlyCollection<SceneObject> Roots => RootList;

    internal static LinkedList<SceneObject> RootList { get; } = new();

    public static void Register(string name, Action build) => builders[name] = build;

    public static bool Has(string name) => builders.ContainsKey(name);

    public static void Load(string name)
    {
        var build = BuilderOf(name);
        Clear();
        ActiveName = name;
        Guard.Run(build, $"[Scene] Загрузка «{name}»");
        Guard.Raise(Loaded, name, "[Scene] Loaded");
    }

    /// <summary>Loads between two later frames, so that a loading screen is drawn first. A newer request replaces a waiting one.</summary>
    public static SceneLoad LoadAsync(string name)
    {
        BuilderOf(name);
        pending ??= new SceneLoad();
        pending.Name = name;
        return pending;
    }

    /// <summary>Destroys the active scene; with <paramref name="includeKept"/> also the objects that outlive scenes.</summary>
    public static void Clear(bool includeKept = false)
    {
        // Hooks of dying objects may create new ones, which belong to the old scene too.
        while (DestroyRoots(includeKept))
            FrameLoop.FlushDestroyed();
        FrameLoop.DropDestroyed();
        if (includeKept)
            pending = null;

        string unloaded = ActiveName;
        ActiveName = "";
        if (unloaded.Length > 0)
            Guard.Raise(Unloaded, unloaded, "[Scene] Unloaded");
    }

    public static T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in RootList)
        {
            if ((includeInactive || root.ActiveSelf) && root.GetInChildren<T>(includeInactive) is { } found)
                return found;
        }
        return null;
    }

    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        List<T> results = [];
        foreach (var root in RootList)
        {
            if (includeInactive || root.ActiveSelf)
                root.GetAllInChildren(results, includeInactive);
        }
        return results;
    }

    internal static void AdvanceLoad()
    {
        if (pending is not { } load || !load.Advance())
            return;

        pending = null;
        Load(load.Name);
        load.Complete();
    }

    private static Action BuilderOf(string name) =>
        builders.GetValueOrDefault(name) ?? throw new ArgumentException($"There is no scene named '{name}'.", nameof(name));

    private static bool DestroyRoots(bool includeKept)
    {
        SceneObject[] doomed = [.. RootList.Where(root => includeKept || !root.SurvivesScenes)];
        foreach (var root in doomed)
            root.Destroy();
        return doomed.Length > 0;
    }
}
