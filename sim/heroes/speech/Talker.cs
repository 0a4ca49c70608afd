namespace Kelvo.Sim;

/// <summary>
/// Chooses the lines that heroes and announcers speak. Its chance is not the simulation's, so speech never changes a match.
/// </summary>
public static class Talker
{
    public const string Announcer = "npc_kelvo_hero_announcer";
    public const string KillingSpree = "npc_kelvo_hero_announcer_killing_spree";
    public const int AnnouncerKey = -1;
    public const int KillingSpreeKey = -2;

    private const int HighestRandomNumber = 100;

    /// <summary>In the order of <see cref="SpeechConcept"/>.</summary>
    private static readonly string[] ConceptNames = Array.ConvertAll(
        [
            "SPAWN", "MOVE", "ATTACK", "CAST_ORDER", "CAST_EXECUTE", "DEATH", "KILL", "RESPAWN", "SELECT", "PURCHASE", "IMMORTALITY",
            "DENY", "LAST_HIT", "DEFEAT", "VICTORY", "BOTTLING", "POWERUP", "PAIN", "CUSTOM", "ACK", "LEVELUP", "LEARN", "NO_MANA",
            "COOLDOWN", "INTHEBAG", "TAUNT", "THANKS", "ITEMDROP", "ALLY_NEARBY", "LANE_MISSING", "EMOTE", "SHOPPING",
            "FOLLOWUP_POSITIVE", "FOLLOWUP_NEGATIVE", "FOLLOWUP_NEGATIVE_ONGOING", "SUMMON_DIED", "FOLLOWUP_GENERIC", "LEVEL_ABILITY",
            "ENEMY_NEARBY",
        ],
        (string name) => "TLK_KELVO_" + name);

    private static readonly Dictionary<int, Speaker> heroes = [];
    private static readonly Dictionary<(string Classname, Team Listener), Speaker> announcers = [];
    private static readonly SpeechQuery shared = new();
    private static readonly List<TalkerGroup> bestGroups = [];
    private static readonly List<TalkerLine> candidates = [];
    private static bool silent;

    /// <summary>The shared query, cleared. It serves one request.</summary>
    public static SpeechQuery Query()
    {
        shared.Clear();
        return shared;
    }

    public static string ConceptName(SpeechConcept concept) => ConceptNames[(int)concept];

    /// <summary>The pause after a line that names none of its own.</summary>
    public static float RespeakDelay(SpeechConcept concept) => concept switch
    {
        SpeechConcept.Pain => 2,
        SpeechConcept.Move or SpeechConcept.Attack => 3,
        SpeechConcept.Taunt or SpeechConcept.Emote => 10,
        SpeechConcept.Thanks => 30,
        SpeechConcept.Deny or SpeechConcept.LastHit => 60,
        SpeechConcept.InTheBag => 300,
        _ => 0,
    };

    public static Speaker Of(HeroUnit hero)
    {
        if (!heroes.TryGetValue(hero.Id, out var speaker))
            heroes[hero.Id] = speaker = new Speaker(hero.Def.Name, hero.Id);
        return speaker;
    }

    /// <summary>Seconds since a refused order of the hero last asked for the concept; this is such an order.</summary>
    public static float NagTime(HeroUnit hero, SpeechConcept concept)
    {
        float[] tried = Of(hero).Tried;
        float since = SimTime.Now - tried[(int)concept];
        tried[(int)concept] = SimTime.Now;
        return since;
    }

    /// <summary>Whether a line was spoken. With a <paramref name="listener"/>, only that hero's player hears it.</summary>
    public static bool Speak(
        HeroUnit? hero,
        SpeechConcept concept,
        SpeechQuery? query = null,
        SpeechTo to = SpeechTo.Default,
        float delay = 0,
        HeroUnit? listener = null)
    {
        if (!Exists(hero) || !(hero.IsAlive || concept is SpeechConcept.Death or SpeechConcept.Defeat or SpeechConcept.Victory))
            return false;

        var speaker = Of(hero);
        var onlyFor = listener ?? (to is SpeechTo.Default or SpeechTo.Single ? hero : null);
        if (SimTime.Now < speaker.Next[(int)concept] || MatchServer.PlayerOf(onlyFor) is { Bot: true })
            return false;

        query ??= Query();
        AddHeroCriteria(hero, concept, query);
        if (Choose(speaker, concept, query) is not { } line)
            return false;

        // Whoever hears it everywhere learns nothing of where the speaker is.
        bool fromPlace = onlyFor is null && to == SpeechTo.Nearby;
        float pause = line.Respeak > 0 ? line.Respeak : RespeakDelay(concept);
        speaker.Pause(concept, SimTime.Now + delay + line.Duration + pause);
        SimEvents.Emit(EventOf(speaker, line, delay) with
        {
            Entity = fromPlace ? hero.Id : 0,
            Pos = fromPlace ? hero.Position : default,
            OnlyFor = onlyFor?.Id ?? 0,
            Audience = onlyFor is null && to is SpeechTo.Team or SpeechTo.TeamNearby ? hero.Team : Team.None,
            Flag = fromPlace,
        });
        return true;
    }

    /// <summary>Whether an announcer had a line for the side.</summary>
    public static bool Announce(string classname, Team listener, SpeechQuery query, float delay = 0)
    {
        if (!announcers.TryGetValue((classname, listener), out var speaker))
        {
            speaker = new Speaker(classname, classname == KillingSpree ? KillingSpreeKey : AnnouncerKey);
            announcers[(classname, listener)] = speaker;
        }

        if (Choose(speaker, SpeechConcept.Custom, query.Set("player_team", listener.Word())) is not { } line)
            return false;

        if (line.Respeak > 0)
            speaker.LineNext[line] = SimTime.Now + delay + line.Duration + line.Respeak;
        SimEvents.Emit(EventOf(speaker, line, delay) with { Audience = listener });
        return true;
    }

    /// <summary>Nobody speaks any more in this world.</summary>
    public static void Silence() => silent = true;

    [ClearAtWorldStart]
    public static void Reset()
    {
        silent = false;
        heroes.Clear();
        announcers.Clear();
        shared.Clear();
        bestGroups.Clear();
        candidates.Clear();
    }

    private static void AddHeroCriteria(HeroUnit hero, SpeechConcept concept, SpeechQuery query)
    {
        query.Set("level", hero.Level);
        query.Set("healthfrac", hero.MaxHealth > 0 ? hero.Health / hero.MaxHealth : 0);
        query.Set("hasscepter", hero.HasScepter);
        if (!query.Has("reincarnating"))
            query.Set("reincarnating", false);

        switch (hero.Def.Name)
        {
            case "npc_kelvo_hero_terrorblade":
                query.Set("metamorphosis", hero.Find<TerrorbladeMetamorphosisModifier>() is not null);
                break;
            case "npc_kelvo_hero_techies" when concept == SpeechConcept.Respawn:
                query.Set("respawnfromsuicide", false);
                break;
            case "npc_kelvo_hero_skeleton_king":
                query.Set("refresher", CarriesRefresher(hero.Items));
                break;
        }
    }

    private static bool CarriesRefresher(Inventory inventory)
    {
        for (int position = 0; position < Inventory.Slots; position++)
        {
            if (inventory.EquippedAt(position)?.Def.Name == "item_refresher")
                return true;
        }

        return false;
    }

    private static TalkerLine? Choose(Speaker speaker, SpeechConcept concept, SpeechQuery query)
    {
        if (silent)
            return null;

        query.Set("classname", speaker.Classname);
        query.Set("randomnum", Dice.Range(0, HighestRandomNumber + 1));
        query.Set("gametime", KelvoVision.MatchTime);
        query.Set("isdaytime", KelvoVision.IsDay);
        CollectBestGroups(speaker, TalkerDef.For(speaker.Classname, ConceptName(concept)), query);
        if (bestGroups.Count == 0)
            return null;

        var group = bestGroups[Dice.Range(0, bestGroups.Count)];
        var line = PickLine(speaker, group);
        speaker.Remember(group, line);
        return line;
    }

    private static void CollectBestGroups(Speaker speaker, List<TalkerGroup> groups, SpeechQuery query)
    {
        bestGroups.Clear();
        float best = float.NegativeInfinity;
        foreach (var group in groups)
        {
            if (group.Score < best || !query.Meets(group) || !speaker.HasLine(group))
                continue;

            if (group.Score > best)
                bestGroups.Clear();
            best = group.Score;
            bestGroups.Add(group);
        }
    }

    /// <summary>The group has a free line. Its last one is repeated only when no other is.</summary>
    private static TalkerLine PickLine(Speaker speaker, TalkerGroup group)
    {
        var last = speaker.Last.GetValueOrDefault(group);
        candidates.Clear();
        foreach (var line in group.Lines)
        {
            if (line != last && speaker.Free(line))
                candidates.Add(line);
        }

        return candidates.Count > 0 ? candidates[Dice.Range(0, candidates.Count)] : last!;
    }

    private static SimEvent EventOf(Speaker speaker, TalkerLine line, float delay) =>
        new() { Kind = SimEventKind.Speech, Name = line.Sound, Value = delay, Index = speaker.Key };
}
