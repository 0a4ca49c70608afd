using System.Reflection;

namespace Kelvo.Tools;

/// <summary>
/// Marks a static method that takes a <see cref="GalleryStage"/> and builds something to look at. The name "figure" also answers to
/// "figure:axe"; the method finds "axe" in <see cref="GalleryStage.Argument"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class GalleryEntryAttribute(string name, string summary = "") : Attribute
{
    public string Name { get; } = name;

    public string Summary { get; } = summary;

    public int Width { get; set; } = 1600;

    public int Height { get; set; } = 900;
}

/// <summary>An entry cannot show what it was asked for.</summary>
public sealed class GalleryException(string message) : Exception(message);

/// <summary>The scenes in which one thing can be looked at alone.</summary>
public static class Gallery
{
    private const BindingFlags AnyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static List<(GalleryEntryAttribute Entry, Action<GalleryStage> Build)> Find() =>
    [
        .. from type in typeof(Gallery).Assembly.GetTypes()
           from method in type.GetMethods(AnyStatic)
           let entry = method.GetCustomAttribute<GalleryEntryAttribute>()
           where entry is not null
           orderby entry.Name
           select (entry, method.CreateDelegate<Action<GalleryStage>>()),
    ];
}
