using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The pill under the minimap: kills, deaths, assists, last hits and denies.</summary>
internal sealed class HudKda
{
    private const string KdaSep = "  <color=#d6ba804d>|</color>  ";
    private const float CentreY = 428f;
    private const float Height = 50f;
    private const float Margin = 12f;

    private readonly Label text;
    private readonly string[] tags = Tags();
    private (int Kills, int Deaths, int Assists, int LastHits, int Denies)? shown;

    public HudKda(MobileHud hud)
    {
        var pill = Panel(hud.Controls, "Kda", "pill", raycast: true).Rect;
        At(pill, Anchor.TL, HudMinimapFrame.CentreX, CentreY, SizeMinimap, Height);
        HudLongPressTip.Add(pill, "Убийства, смерти, помощь; добитые и не отданные крипы");
        text = HudWidgets.Overprint(pill, "T", 24, Ink, shadow: false);
        text.BestFit(16, 24);
        Fill(text.Rect, left: Margin, right: Margin);
        hud.Layout.Register("kda", "Счёт героя", pill);
    }

    public void Show(HeroMirror hero)
    {
        var score = (hero.Kills, hero.Deaths, hero.Assists, hero.LastHits, hero.Denies);
        if (shown == score)
            return;

        shown = score;
        text.Print($"{hero.Kills}{tags[0]}{KdaSep}{hero.Deaths}{tags[1]}{KdaSep}{hero.Assists}{tags[2]}{KdaSep}"
            + $"{hero.LastHits}/{hero.Denies}{tags[3]}");
    }

    private static string[] Tags()
    {
        string[] letters = GameData.Localize("KELVO_HUD_QuickStats_KDA", "У / С / П").Split('/', StringSplitOptions.TrimEntries);
        string creeps = GameData.Localize("KELVO_HUD_QuickStats_CS", "ДК / НО").Replace(" ", "");
        string[] tags = letters.Length == 3 ? [.. letters, creeps] : ["У", "С", "П", creeps];
        return Array.ConvertAll(tags, tag => $"<size=17><color=#8e98a3> {tag}</color></size>");
    }
}
