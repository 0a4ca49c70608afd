using System.Text.RegularExpressions;
using static Kelvo.Data.GameData;
using static Kelvo.Ui.ChatText;

namespace Kelvo.Ui;

/// <summary>What the HUD says when something happens in the match.</summary>
public static partial class EventTexts
{
    [GeneratedRegex("<font[^>]*>.*?</font>")]
    private static partial Regex FontSpan { get; }

    public static ReadOnlySpan<char> HeroKilled(in GameEvent e)
    {
        var victim = Subject(e);
        if (Killer(e) is { IsEmpty: false } killer)
            return KilledByHero(e, killer, victim);

        if (e.OtherTeam != Team.Neutral)
        {
            string line = BySide(e.Team, "KELVO_Chat_PlayerKilled", "Силы Тьмы убивают %s1!", "Силы Света убивают %s1!");
            return FirstSentence(Chat(line, victim));
        }

        return e.OtherName == "npc_kelvo_roshan"
            ? Chat(Localize("KELVO_Chat_PlayerKilledRoshan", "Рошан убил %s1!"), victim)
            : Chat(Localize("KELVO_Chat_PlayerKilledGeneric", "Нейтральный крип убивает %s1!"), victim);
    }

    public static ReadOnlySpan<char> TowerDestroyed(in GameEvent e) => Killer(e) switch
    {
        [] => Chat(BySide(e.Team, "KELVO_Chat_TowerKilled", "Силы Тьмы разрушили башню!", "Силы Света разрушили башню!")),
        var denier when e.OtherTeam == e.Team => Chat(Localize("KELVO_Chat_TowerDenied", "%s1 не отдаёт башню врагу!"), denier),
        var killer => Chat(Localize("KELVO_Chat_TowerPlayerKilled", "%s1 разрушает башню!"), killer),
    };

    public static ReadOnlySpan<char> BarracksDestroyed(in GameEvent e)
    {
        string name = e.Name ?? "";
        string side = BySide(e.Team, "KELVO_Chat_", "Света", "Тьмы");
        string lane = LaneOf(name);
        string kind = name.Contains("_melee_")
            ? Localize("KELVO_Chat_Melee", "ближнего боя")
            : Localize("KELVO_Chat_Ranged", "дальнего боя");
        return Killer(e) is { IsEmpty: false } killer
            ? Chat(Localize("KELVO_Chat_BarracksKilled_By", "%s4 разрушает казармы %s3 сил %s1 на %s2 линии!"), side, lane, kind, killer)
            : Chat(Localize("KELVO_Chat_BarracksKilled", "Казармы %s3 сил %s1 на %s2 линии разрушены!"), side, lane, kind);
    }

    public static ReadOnlySpan<char> RunePicked(in GameEvent e) => Chat(RuneLine((RuneType)e.Value, bottled: e.Flag), Subject(e));

    public static ReadOnlySpan<char> AegisPicked(in GameEvent e) =>
        Chat(Localize("KELVO_Chat_PickedUpAegis", $"%s1 подбирает: {ItemDef.Get(e.Detail)?.LocalizedName}!"), Subject(e));

    public static ReadOnlySpan<char> RoshanKilled(Team team) =>
        FirstSentence(BySide(team, "KELVO_Chat_KilledRoshan", "Силы Света убили Рошана!", "Силы Тьмы убили Рошана!"));

    public static string RoshanRoar(Team attackers) => attackers == Team.Radiant
        ? Localize("KELVO_HUD_RadiantRoshanRoar", "Рошан рычит! Его атакуют силы Света!")
        : Localize("KELVO_HUD_DireRoshanRoar", "Рошан рычит! Его атакуют силы Тьмы!");

    public static string TormentorKilled(in GameEvent e)
    {
        string line = BySide(e.Team, "KELVO_Chat_MinibossKilled", "Силы Света убили Терзателя!", "Силы Тьмы убили Терзателя!");
        string reward = Localize("KELVO_Miniboss_Shard", $"%s1 получает эффект: {ItemDef.Get(ItemNames.Shard)?.LocalizedName}");
        return string.IsNullOrEmpty(e.Name) ? line : $"{line}  {Chat(reward, Subject(e))}";
    }

    public static string Glyph(Team team) =>
        BySide(team, "KELVO_Chat_GlyphUsed", "Силы Света укрепили свои постройки.", "Силы Тьмы укрепили свои постройки.");

    public static string CourierKilled(Team team) =>
        BySide(team, "KELVO_Chat_CourierLost", "Курьер сил Света был убит.", "Курьер сил Тьмы был убит.");

    public static ReadOnlySpan<char> OutpostCaptured(string? outpost, bool ours)
    {
        string line = ours
            ? Localize("KELVO_HUD_OutpostCaptured", "Ваша команда захватила {s:outpost_name}")
            : Localize("KELVO_HUD_OutpostLost", "Вражеская команда захватила {s:outpost_name}");
        return Chat(line.Replace("{s:outpost_name}", Localize(OutpostKey(outpost ?? ""), "Аванпост")));
    }

    public static ReadOnlySpan<char> Buyback(HeroMirror hero) =>
        Chat(Localize("KELVO_Chat_BuyBack", "%s1 выкупается в игру!"), HeroLabel(hero.Id, hero.Npc, hero.Team));

    /// <summary>Only the own team's pings arrive.</summary>
    public static ReadOnlySpan<char> Ping(in GameEvent e)
    {
        var signal = Draft.Colored(MobileMapPanel.PingText(e.Value), MobileMapPanel.PingColor(e.Value));
        return Draft.Of($"{HeroLabel(e.Entity, e.Name, ClientWorld.LocalTeam)}: {signal}");
    }

    public static ReadOnlySpan<char> Phrase(in GameEvent e, ChatPhrase phrase)
    {
        string audience = e.Flag ? Localize("kelvo_all_chat_label", "[ВСЕМ]") + " " : "";
        return Draft.Of($"{Subject(e)}: {audience}{Draft.Colored(phrase.Message, HudChatFeed.MessageColor)}");
    }

    public static ReadOnlySpan<char> PhraseCooldown(in GameEvent e)
    {
        string line = ChatWheelDef.Get(e.Value) is { All: true }
            ? Localize("KELVO_Chat_ChatWheelAllChatAudioCooldown",
                "В общий чат можно отправлять не более 2 звуков в минуту (осталось: %s1).")
            : Localize("KELVO_Chat_ChatWheelAudioCooldown",
                "Из колеса чата можно отправлять не больше 2 звуков каждые 30 секунд (осталось: %s1).");
        return Draft.Colored(Draft.Filled(line, "%s1", HudWidgets.Digits(Maths.Ceil(e.Amount))), MobileUi.Muted);
    }

    private static ReadOnlySpan<char> Subject(in GameEvent e) => HeroLabel(e.Entity, e.Name, e.Team);

    private static ReadOnlySpan<char> Killer(in GameEvent e) =>
        e.OtherKind == EntityKind.Hero && !string.IsNullOrEmpty(e.OtherName) ? HeroLabel(e.Other, e.OtherName, e.OtherTeam) : [];

    /// <summary>One of two texts whose keys end in "Good" and "Bad", by the side.</summary>
    private static string BySide(Team team, string key, string radiant, string dire) =>
        team == Team.Radiant ? Localize(key + "Good", radiant) : Localize(key + "Bad", dire);

    private static ReadOnlySpan<char> KilledByHero(in GameEvent e, ReadOnlySpan<char> killer, ReadOnlySpan<char> victim)
    {
        if (e.Other == e.Entity)
            return Chat(Localize("KELVO_Chat_PlayerDeniedSelf", "%s1 совершает самоубийство!"), victim);
        if (e.OtherTeam == e.Team)
            return Chat(Localize("KELVO_Chat_PlayerDenied", "%s1 не отдает врагу игрока %s2!"), killer, victim);
        if (e.Value == 0)
            return Chat("%s2 погибает. %s1 одерживает верх!", killer, victim);

        var bounty = Draft.Colored(Draft.Of($"{e.Value}"), MobileUi.Gold);
        return Chat(Localize("KELVO_Chat_PlayerKilled", "%s1 получает %s3 золота за голову %s2!"), killer, victim, bounty);
    }

    private static string LaneOf(string barracks)
    {
        if (barracks.EndsWith("_top"))
            return Localize("KELVO_Chat_LaneTop", "верхней");
        return barracks.EndsWith("_mid") ? Localize("KELVO_Chat_LaneMid", "центральной") : Localize("KELVO_Chat_LaneBot", "нижней");
    }

    private static string OutpostKey(string outpost)
    {
        if (outpost.EndsWith("_bottom"))
            return "KELVO_OutpostName_South";
        return outpost.EndsWith("_top") ? "KELVO_OutpostName_North" : "KELVO_OutpostName_Default";
    }

    /// <summary>A rune without a line of its own borrows that of double damage, with its own coloured name put in.</summary>
    private static string RuneLine(RuneType type, bool bottled)
    {
        string name = type == RuneType.Wisdom ? "XP" : type.ToString();
        string prefix = bottled && type != RuneType.Wisdom ? "KELVO_Chat_Rune_Bottle_" : "KELVO_Chat_Rune_";
        if (Localize(prefix + name, "") is { Length: > 0 } own)
            return own;

        string line = Localize(prefix + "DoubleDamage", "%s1 активирует руну <font color='#82CAFF'>усиления урона</font>.");
        var spotted = FontSpan.Match(Localize($"KELVO_Chat_Rune_{name}_Spotted", ""));
        return spotted.Success ? FontSpan.Replace(line, _ => spotted.Value, count: 1) : line;
    }
}
