namespace Kelvo.Sim;

/// <summary>The happenings that heroes and the announcers comment on.</summary>
public static class SpeechFeed
{
    private const string AnnounceEvent = "announce_event";
    private const float ReincarnateNearby = 400;
    private const float GameStartDelay = 1.5f;
    private const float MultiKillDelay = 1.5f;
    private const int ShortestStreak = 3;

    /// <summary>Steering orders closer together than this are one movement.</summary>
    private const float SteeringGap = 0.5f;

    private static readonly Team[] Sides = [Team.Radiant, Team.Dire];

    /// <summary>In the order of <see cref="RuneType"/>.</summary>
    private static readonly string[] RuneNames =
    [
        "KELVO_RUNE_DOUBLEDAMAGE", "KELVO_RUNE_HASTE", "KELVO_RUNE_ILLUSION", "KELVO_RUNE_INVISIBILITY", "KELVO_RUNE_REGENERATION",
        "KELVO_RUNE_ARCANE", "KELVO_RUNE_SHIELD", "KELVO_RUNE_BOUNTY", "KELVO_RUNE_WATER", "KELVO_RUNE_XP",
    ];

    private static readonly Dictionary<int, float> lastMoveDir = [];

    [SubscribeOnce]
    private static void Hook()
    {
        Rewards.HeroKillCounted += OnHeroKill;
        Unit.AnyDied += OnUnitDied;
        BuildingUnit.Destroyed += OnBuildingDestroyed;
        BuildingUnit.GameOver += OnGameOver;
        RoshanUnit.Killed += OnRoshanKilled;
        Runes.Picked += OnRunePicked;
    }

    [ClearAtWorldStart]
    public static void Reset() => lastMoveDir.Clear();

    public static void PreGame() => AnnounceToBoth(AnnounceEvent, "pre_game");

    public static void GameStart()
    {
        AnnounceToBoth(AnnounceEvent, "game_start");
        foreach (var hero in Unit.All.OfType<HeroUnit>())
            Talker.Speak(hero, SpeechConcept.Custom, Talker.Query().Set(AnnounceEvent, "game_start"), SpeechTo.Single, GameStartDelay);
    }

    public static void Command(HeroUnit? hero, GameCommand command, CommandResult result, int playerId)
    {
        if (!Exists(hero) || (command.Flags & GameCommand.FlagSquad) != 0)
            return;

        if (result == CommandResult.Ok)
            Acknowledge(hero, command, playerId);
        else if (command.Type is CommandType.Cast or CommandType.UseItem)
            Complain(hero, result);
    }

    public static void Spawn(HeroUnit hero) => Talker.Speak(hero, SpeechConcept.Spawn);

    public static void LevelUp(HeroUnit hero) => Talker.Speak(hero, SpeechConcept.LevelUp);

    public static void Death(HeroUnit hero, bool reincarnating, bool byAbility)
    {
        var query = Talker.Query().Set("reincarnating", reincarnating);
        if (reincarnating && byAbility)
        {
            query.Set("reincarnating_nearby_friendlies", HeroesNear(hero, friends: true));
            query.Set("reincarnating_nearby_enemies", HeroesNear(hero, friends: false));
        }

        Talker.Speak(hero, SpeechConcept.Death, query);
    }

    public static void Respawn(HeroUnit hero, bool reincarnated) =>
        Talker.Speak(hero, SpeechConcept.Respawn, Talker.Query().Set("reincarnating", reincarnated));

    public static void Taunt(HeroUnit hero) => Talker.Speak(hero, SpeechConcept.Taunt, to: SpeechTo.Nearby);

    public static void Hexed(HeroUnit hero, string? type) =>
        Talker.Speak(hero, SpeechConcept.Custom, Talker.Query().Set("morphedtype", type ?? "").Set("morphed", true), SpeechTo.Nearby);

    public static void CastExecute(HeroUnit hero, AbilitySlot slot)
    {
        var query = Talker.Query().Set("abilityname", slot.Def.Name).Set("abilitylevel", slot.Level);
        var target = slot.Logic?.Target;
        if ((target is IllusionUnit illusion ? illusion.Source : target) is HeroUnit aimedAt)
            query.Set("targetclassname", aimedAt.Def.Name);
        slot.Logic?.ModifyCriteria(query);
        Talker.Speak(hero, SpeechConcept.CastExecute, query);
    }

    private static void Acknowledge(HeroUnit hero, in GameCommand command, int playerId)
    {
        switch (command.Type)
        {
            case CommandType.Move:
            case CommandType.MoveDir when BeginsSteering(playerId):
                Talker.Speak(hero, SpeechConcept.Move);
                break;
            case CommandType.Attack or CommandType.AttackAuto:
                Talker.Speak(hero, SpeechConcept.Attack);
                break;
            case CommandType.Buy:
                Talker.Speak(hero, SpeechConcept.Purchase, Talker.Query().Set("itemname", command.S ?? "").Set("expensive_item", false));
                break;
        }
    }

    private static bool BeginsSteering(int playerId)
    {
        bool continues = lastMoveDir.TryGetValue(playerId, out float last) && SimTime.Now - last <= SteeringGap;
        lastMoveDir[playerId] = SimTime.Now;
        return !continues;
    }

    private static void Complain(HeroUnit hero, CommandResult refusal)
    {
        if (refusal is not (CommandResult.NoMana or CommandResult.Cooldown))
            return;

        var concept = refusal == CommandResult.NoMana ? SpeechConcept.NoMana : SpeechConcept.Cooldown;
        Talker.Speak(hero, concept, Talker.Query().Set("nagtime", Talker.NagTime(hero, concept)));
    }

    private static int HeroesNear(HeroUnit hero, bool friends) => Unit.All.Count(other =>
        other is HeroUnit { IsAlive: true } && other != hero && (other.Team == hero.Team) == friends
        && hero.DistanceTo(other) <= ReincarnateNearby);

    private static void OnHeroKill(Rewards.HeroKill kill)
    {
        var query = Talker.Query()
            .Set("targetclassname", kill.Victim.Def.Name)
            .Set("streak", kill.Streak)
            .Set("multiplekillcount", kill.MultiKill)
            .Set("firstblood", kill.FirstBlood)
            .Set("blinkdaggertime", SimTime.Now - kill.Killer.LastBlinkTime);
        if (kill.Ability is { } ability)
            query.Set("abilityname", ability.Def.Name);
        Talker.Speak(kill.Killer, SpeechConcept.Kill, query, kill.FirstBlood ? SpeechTo.All : SpeechTo.Default);

        foreach (var side in Sides)
            AnnounceKill(kill, side);
    }

    private static void AnnounceKill(in Rewards.HeroKill kill, Team side)
    {
        if (kill.FirstBlood)
        {
            Talker.Announce(Talker.KillingSpree, side, KillCriteria(kill).Set("firstblood", true));
            return;
        }

        if (kill.Streak >= ShortestStreak)
            Talker.Announce(Talker.KillingSpree, side, KillCriteria(kill).Set("streak", kill.Streak));
        Talker.Announce(Talker.KillingSpree, side, KillCriteria(kill).Set("multiplekillcount", kill.MultiKill), MultiKillDelay);
    }

    private static SpeechQuery KillCriteria(in Rewards.HeroKill kill) => Talker.Query()
        .Set(AnnounceEvent, "hero_kill")
        .Set("team_kill_streak", kill.TeamStreak)
        .Set("firstblood", false)
        .Set("victim_team", kill.Victim.Team.Word());

    private static void OnUnitDied(Unit victim, DamageInfo blow)
    {
        if (victim is HeroUnit or BuildingUnit || blow.Attacker is not HeroUnit killer)
            return;

        bool denied = !killer.IsEnemy(victim);
        var query = Talker.Query().Set("deny", denied).Set("lasthitcount", killer.LastHits).Set("killedclass", victim.Def.Name);
        Talker.Speak(killer, denied ? SpeechConcept.Deny : SpeechConcept.LastHit, query);
    }

    private static void OnBuildingDestroyed(BuildingUnit building, Unit? killer)
    {
        if (building.Kind is not (BuildingKind.Tower or BuildingKind.Barracks))
            return;

        string loss = building.Kind == BuildingKind.Tower ? "tower_killed" : "barracks_killed";
        bool denied = Exists(killer) && killer.Team == building.Team;
        foreach (var side in Sides)
            Talker.Announce(Talker.Announcer, side, LossOf(building, loss, side).Set("lane", building.Lane).Set("deny", denied));

        if (building.Kind != BuildingKind.Barracks || !BuildingUnit.AllBarracksDown(building.Team))
            return;

        foreach (var side in Sides)
            Talker.Announce(Talker.Announcer, side, LossOf(building, "mega_creeps", side));
    }

    private static SpeechQuery LossOf(BuildingUnit building, string loss, Team listener) =>
        Talker.Query().Set(AnnounceEvent, listener == building.Team ? loss : "enemy_" + loss);

    private static void OnGameOver(Team winner)
    {
        AnnounceToBoth("winning_team", winner == Team.Radiant ? "good" : "bad");
        foreach (var hero in Unit.All.OfType<HeroUnit>())
            Talker.Speak(hero, hero.Team == winner ? SpeechConcept.Victory : SpeechConcept.Defeat);
        Talker.Silence();
    }

    private static void OnRoshanKilled(Team team, int kills) =>
        AnnounceToBoth(AnnounceEvent, team == Team.Radiant ? "roshan_killed_good" : "roshan_killed_bad");

    private static void OnRunePicked(HeroUnit hero, RuneType type, bool bottled)
    {
        if (bottled)
            Talker.Speak(hero, SpeechConcept.Bottling);
        else
            Talker.Speak(hero, SpeechConcept.Powerup, Talker.Query().Set("poweruptype", RuneNames.ElementAtOrDefault((int)type) ?? ""));
    }

    private static void AnnounceToBoth(string key, string value)
    {
        foreach (var side in Sides)
            Talker.Announce(Talker.Announcer, side, Talker.Query().Set(key, value));
    }
}
