using System.Collections;

namespace Kelvo.Tools;

/// <summary>What the steps of a scripted player are written with.</summary>
internal static class Script
{
    /// <summary>Seconds of the game's own clock; a whole hero selection fits in.</summary>
    private const float LongestWait = 600;

    private const float LongestAnswer = 1.5f;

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

    /// <summary>The elements of a name that a click would reach.</summary>
    public static IEnumerable<UiRect> Reachable(UiRect under, string namePrefix) =>
        Descendants(under).Where(element => element.Name.StartsWith(namePrefix) && Hand.CanReach(element));

    public static IEnumerator ClosePanel(MobileHud hud)
    {
        yield return null;
        if (hud.PanelOpen)
            yield return Hand.Tap(Reachable(hud.Overlays, "Close").First());
        Expect(!hud.PanelOpen, "Панель не закрывается");
    }

    /// <summary>Waits for as long as the server may take to show an order's effect.</summary>
    public static IEnumerator Answer(Func<bool> shown)
    {
        for (float end = Time.Unscaled + LongestAnswer; !shown() && Time.Unscaled < end;)
            yield return null;
    }
}
