using System.Text.RegularExpressions;
using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

// What the HUD says and plays when something happens in the match.
public sealed partial class MobileHud
{
    private static readonly Dictionary<string, string> richLines = new(64);

    [GeneratedRegex(@"\{[a-z]:[\w:]+\}")]
    private static partial Regex Placeholder { get; }

    [GeneratedRegex("<font[^>]*>.*?</font>")]
    private static partial Regex FontSpan { get; }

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

    private static ReadOnlySpan<char> HeroLabel(int id, string? npc, Team team) => Draft.Colored(HeroName(npc), RelationColor(id, team));

    private static ReadOnlySpan<char> FirstSentence(ReadOnlySpan<char> text) =>
        text.IndexOf("! ") is > 0 and var end ? text[..(end + 1)] : text;

    /// <summary>One of two texts whose keys end in "Good" and "Bad", by the side.</summary>
    private static string BySide(Team team, string key, string radiant, string dire) =>
        team == Team.Radiant ? Localize(key + "Good", radiant) : Localize(key + "Bad", dire);

    private static ReadOnlySpan<char> Subject(in GameEvent e) => HeroLabel(e.Entity, e.Name, e.Team);

    private static ReadOnlySpan<char> Killer(in GameEvent e) =>
        e.OtherKind == EntityKind.Hero && !string.IsNullOrEmpty(e.OtherName) ? HeroLabel(e.Other, e.OtherName, e.OtherTeam) : [];

    private static Sprite? ItemIcon(string item) => ItemDef.Get(item)?.IconSprite;

    private static ReadOnlySpan<char> KillLine(in GameEvent e)
    {
        var victim = Subject(e);
        var bounty = Draft.Colored(Draft.Of($"{e.Value}"), MobileUi.Gold);
        if (Killer(e) is { IsEmpty: false } killer)
        {
            if (e.Other == e.Entity)
                return Chat(Localize("KELVO_Chat_PlayerDeniedSelf", "%s1 совершает самоубийство!"), victim);
            if (e.OtherTeam != e.Team && e.Value == 0)
                return Chat("%s1 сражает героя %s2!", killer, victim);
            return e.OtherTeam == e.Team
                ? Chat(Localize("KELVO_Chat_PlayerDenied", "%s1 не отдает врагу игрока %s2!"), killer, victim)
                : Chat(Localize("KELVO_Chat_PlayerKilled", "%s1 получает %s3 золота за голову %s2!"), killer, victim, bounty);
        }

        if (e.OtherTeam != Team.Neutral)
        {
            string line = BySide(e.Team, "KELVO_Chat_PlayerKilled", "Силы Тьмы убивают %s1!", "Силы Света убивают %s1!");
            return FirstSentence(Chat(line, victim));
        }

        return e.OtherName == "npc_kelvo_roshan"
            ? Chat(Localize("KELVO_Chat_PlayerKilledRoshan", "Рошан убил %s1!"), victim)
            : Chat(Localize("KELVO_Chat_PlayerKilledGeneric", "Нейтральный крип убивает %s1!"), victim);
    }

    /// <summary>Goes through the lines for kills once, so that the first kill of each kind finds its line ready.</summary>
    private static void PrepareKillLines()
    {
        var kill = new GameEvent { Entity = -1, Team = Team.Dire, Other = -2, OtherName = "npc", OtherTeam = Team.Radiant };
        KillLine(kill);
        KillLine(kill with { Team = Team.Radiant, OtherTeam = Team.Dire });
        KillLine(kill with { OtherKind = EntityKind.Hero });
        KillLine(kill with { OtherKind = EntityKind.Hero, Value = 1 });
    }

    private static ReadOnlySpan<char> TowerLine(in GameEvent e) => Killer(e) switch
    {
        [] => Chat(BySide(e.Team, "KELVO_Chat_TowerKilled", "Силы Тьмы разрушили башню!", "Силы Света разрушили башню!")),
        var denier when e.OtherTeam == e.Team => Chat(Localize("KELVO_Chat_TowerDenied", "%s1 не отдаёт башню врагу!"), denier),
        var killer => Chat(Localize("KELVO_Chat_TowerPlayerKilled", "%s1 разрушает башню!"), killer),
    };

    private static ReadOnlySpan<char> BarracksLine(in GameEvent e)
    {
        string name = e.Name ?? "";
        string side = BySide(e.Team, "KELVO_Chat_", "Света", "Тьмы");
        string lane = name.EndsWith("_top") ? Localize("KELVO_Chat_LaneTop", "верхней")
            : name.EndsWith("_mid") ? Localize("KELVO_Chat_LaneMid", "центральной")
            : Localize("KELVO_Chat_LaneBot", "нижней");
        string kind = name.Contains("_melee_")
            ? Localize("KELVO_Chat_Melee", "ближнего боя")
            : Localize("KELVO_Chat_Ranged", "дальнего боя");
        return Killer(e) is { IsEmpty: false } killer
            ? Chat(Localize("KELVO_Chat_BarracksKilled_By", "%s4 разрушает казармы %s3 сил %s1 на %s2 линии!"), side, lane, kind, killer)
            : Chat(Localize("KELVO_Chat_BarracksKilled", "Казармы %s3 сил %s1 на %s2 линии разрушены!"), side, lane, kind);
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

    private static string TormentorLine(in GameEvent e)
    {
        string line = BySide(e.Team, "KELVO_Chat_MinibossKilled", "Силы Света убили Терзателя!", "Силы Тьмы убили Терзателя!");
        string reward = Localize("KELVO_Miniboss_Shard", $"%s1 получает эффект: {ItemDef.Get(ItemNames.Shard)?.LocalizedName}");
        return string.IsNullOrEmpty(e.Name) ? line : $"{line}  {Chat(reward, Subject(e))}";
    }

    private void OnGameEvent(GameEvent e)
    {
        switch (e.Kind)
        {
            case GameEventKind.HeroKilled:
                OnHeroKilled(e);
                break;
            case GameEventKind.BuildingDestroyed:
                OnBuildingDestroyed(e);
                break;
            case GameEventKind.RunePicked when e.Team == Hero.Team:
                Toast(Chat(RuneLine((RuneType)e.Value, e.Flag), Subject(e)), MinimapIcons.Get(Runes.MinimapIcon((RuneType)e.Value)));
                break;
            case GameEventKind.ItemPicked when e.Detail == ItemNames.Aegis:
                string pickedUp = Localize("KELVO_Chat_PickedUpAegis", $"%s1 подбирает: {ItemDef.Get(e.Detail)?.LocalizedName}!");
                Toast(Chat(pickedUp, Subject(e)), ItemIcon(e.Detail));
                break;
            case GameEventKind.RoshanKilled when e.Team is Team.Radiant or Team.Dire:
                string slain = BySide(e.Team, "KELVO_Chat_KilledRoshan", "Силы Света убили Рошана!", "Силы Тьмы убили Рошана!");
                Toast(FirstSentence(slain), ItemIcon(ItemNames.Aegis));
                break;
            case GameEventKind.Glyph:
                Toast(BySide(e.Team, "KELVO_Chat_GlyphUsed", "Силы Света укрепили свои постройки.", "Силы Тьмы укрепили свои постройки."));
                break;
            case GameEventKind.GameOver:
                ShowGameOver(e.Team);
                break;
            case GameEventKind.DamageTaken:
                death.OnEvent(e);
                break;
            case GameEventKind.GameStarted:
                KelvoSound.Play("GameStart.RadiantAncient", Rig.Focus);
                KelvoSound.Play("GameStart.DireAncient", Rig.Focus);
                break;
            case GameEventKind.OutpostCaptured:
                OnOutpostCaptured(e);
                break;
            case GameEventKind.TormentorKilled:
                Toast(TormentorLine(e));
                break;
            case GameEventKind.RoshanRoar:
                OnRoshanRoar(e.Team);
                break;
            case GameEventKind.CourierKilled:
                string lost = BySide(e.Team, "KELVO_Chat_CourierLost", "Курьер сил Света был убит.", "Курьер сил Тьмы был убит.");
                Toast(lost, ItemIcon("item_courier"));
                break;
            case GameEventKind.Ping:
                OnPing(e);
                break;
        }
    }

    private void OnHeroKilled(in GameEvent e)
    {
        bool own = e.Entity == Hero.Id;
        if (own)
            death.OnEvent(e);
        Toast(KillLine(e), HeroPortrait(e.Name));
        KelvoSound.PlayUi(own ? "jingle_death_self" : e.Team == Hero.Team ? "jingle_kill_other" : "jingle_kill_own");
    }

    private void OnBuildingDestroyed(in GameEvent e)
    {
        HideMarkersNear(e.Pos);
        switch ((BuildingKind)e.Type)
        {
            case BuildingKind.Tower:
                Toast(TowerLine(e));
                break;
            case BuildingKind.Barracks:
                Toast(BarracksLine(e));
                break;
            case BuildingKind.Ancient:
                Rig.LookAt(e.Pos);
                break;
        }
    }

    private void OnPing(in GameEvent e)
    {
        var color = MobileMapPanel.PingColor(e.Value);
        minimapPings.Show(e.Pos, color);
        mapPanel.ShowPing(e.Pos, e.Value);
        KelvoSound.PlayUi("General.Ping");
        Toast($"{HeroLabel(e.Entity, e.Name, Hero.Team)}: {MobileUi.Colored(MobileMapPanel.PingText(e.Value), color)}");
    }

    private void OnOutpostCaptured(in GameEvent e)
    {
        string place = e.Name?.EndsWith("_bottom") == true ? "South" : e.Name?.EndsWith("_top") == true ? "North" : "Default";
        bool ours = e.Team == Hero.Team;
        string line = ours
            ? Localize("KELVO_HUD_OutpostCaptured", "Ваша команда захватила {s:outpost_name}")
            : Localize("KELVO_HUD_OutpostLost", "Вражеская команда захватила {s:outpost_name}");
        Toast(Chat(line.Replace("{s:outpost_name}", Localize("KELVO_OutpostName_" + place, "Аванпост"))));
        KelvoSound.Play(ours ? "Outpost.Captured.Notification" : "Outpost.Captured", Rig.Focus);
    }

    private void OnRoshanRoar(Team attackers)
    {
        Toast(attackers == Team.Radiant
            ? Localize("KELVO_HUD_RadiantRoshanRoar", "Рошан рычит! Его атакуют силы Света!")
            : Localize("KELVO_HUD_DireRoshanRoar", "Рошан рычит! Его атакуют силы Тьмы!"));
        KelvoSound.Play("Roshan.RevengeRoar.Layer", GameClient.Roshan.Pos);
    }
}
