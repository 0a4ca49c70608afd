using System.Collections;

namespace Kelvo.Tools;

/// <summary>What the steps of a scripted player are written with.</summary>
internal static class Script
{
    /// <summary>Seconds of the game's own clock; a whole hero selection fits in.</summary>
    private const float LongestWait = 600;

    public static void Expect(bool condition, string complaint)
    {
        if (!condition)
            Log.Error($"[Autoplay] {complaint}");
    }

    /// <exception cref="TimeoutException">It never came true.</exception>
    public static IEnumerator Until(Func<bool> condition, string complaint)
    {
        for (float end = Time.Unscaled + LongestWait; !condition();)
        {
            if (Time.Unscaled > end)
                throw new TimeoutException(complaint);
            yield return null;
        }
    }

    /// <summary>An element and all below it that are shown.</summary>
    public static List<UiRect> Descendants(UiRect element)
    {
        List<UiRect> all = [];
        element.Object.GetAllInChildren(all);
        return all;
    }
}
