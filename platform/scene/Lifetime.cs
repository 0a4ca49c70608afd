using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Kelvo.Platform;

/// <summary>The one test for "is it still there": false for null and for anything destroyed.</summary>
public static class Lifetime
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Exists([NotNullWhen(true)] Component? component) => component is { Destroyed: false };

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Exists([NotNullWhen(true)] SceneObject? sceneObject) => sceneObject is { Destroyed: false };

    /// <summary>For references held through an interface. Whatever is not part of a scene exists unless it is null.</summary>
    public static bool Exists([NotNullWhen(true)] object? thing) => thing switch
    {
        Component component => !component.Destroyed,
        SceneObject sceneObject => !sceneObject.Destroyed,
        _ => thing is not null,
    };
}
