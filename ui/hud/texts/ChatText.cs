using System.Text.RegularExpressions;

namespace Kelvo.Ui;

/// <summary>Puts the lines of toasts and of the chat feed together from localised texts and coloured names.</summary>
public static partial class ChatText
{
    private static readonly Dictionary<string, string> richLines = new(64);

    [GeneratedRegex(@"\{[a-z]:[\w:]+\}")]
    private static partial Regex Placeholder { get; }

    /// <summary>A localised text with "%s1", "%s2" and so on filled in, as rich text.</summary>
    public static ReadOnlySpan<char> Chat(
        string text, ReadOnlySpan<char> s1 = default, ReadOnlySpan<char> s2 = default, ReadOnlySpan<char> s3 = default,
        ReadOnlySpan<char> s4 = default)
    {
        if (!richLines.TryGetValue(text, out string? rich))
            richLines[text] = rich = Placeholder.Replace(KelvoText.Html(text), "");

        var line = Draft.Filled(rich, "%s4", s4);
        return Draft.Filled(Draft.Filled(Draft.Filled(line, "%s3", s3), "%s2", s2), "%s1", s1).Trim();
    }

    public static ReadOnlySpan<char> HeroLabel(int entity, string? npc, Team team) =>
        Draft.Colored(KelvoText.HeroName(npc), RelationColor(entity, team));

    public static ReadOnlySpan<char> FirstSentence(ReadOnlySpan<char> text) =>
        text.IndexOf("! ") is > 0 and var end ? text[..(end + 1)] : text;

    /// <summary>White for the player's own hero, else the colour of an ally or an enemy.</summary>
    public static Color RelationColor(int entity, Team team)
    {
        if (entity != 0 && entity == ClientWorld.LocalHero)
            return Color.White;
        return team == ClientWorld.LocalTeam ? MobileUi.Radiant : MobileUi.Dire;
    }
}
