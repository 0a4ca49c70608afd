namespace Kelvo.Sim;

/// <summary>Turns the notifications of the rules into game events.</summary>
public static class GameEventFeed
{
    private const int TormentorGoldWithShard = TormentorUnit.TeamGold;
    private const int TormentorGoldWithoutShard = TormentorUnit.TeamGold + TormentorUnit.NoShardGold;

    [SubscribeOnce]
    private static void Hook()
    {
        Rewards.GoldGained += OnGoldGained;
        Rewards.HeroKilled += OnHeroKilled;
        BuildingUnit.Destroyed += OnBuildingDestroyed;
        BuildingUnit.GameOver += winner => EmitForTeam(GameEventKind.GameOver, winner);
        Runes.Picked += OnRunePicked;
        Glyph.Used += team => EmitForTeam(GameEventKind.Glyph, team);
        RoshanUnit.Killed += (team, kills) => EmitForTeam(GameEventKind.RoshanKilled, team, kills);
        RoshanUnit.Roared += team => EmitForTeam(GameEventKind.RoshanRoar, team);
        TormentorUnit.Killed += OnTormentorKilled;
        Outpost.Captured += OnOutpostCaptured;
        GroundItem.PickedUp += (hero, item) => GameEvents.Emit(About(GameEventKind.ItemPicked, hero) with { Detail = item.Name });
        Unit.AnyDamaged += OnDamaged;
    }

    /// <summary>An event whose subject is the unit.</summary>
    public static GameEvent About(GameEventKind kind, Unit subject) =>
        new() { Kind = kind, Entity = subject.Id, Name = subject.Def.Name, Team = subject.Team };

    /// <summary>Names the unit as the event's other party. An illusion counts as its owner.</summary>
    public static void Killer(ref GameEvent gameEvent, Unit? unit)
    {
        if (!Exists(unit))
            return;

        if (unit is IllusionUnit illusion && Exists(illusion.Owner))
            unit = illusion.Owner;
        gameEvent.Other = unit.Id;
        gameEvent.OtherName = unit.Def?.Name;
        gameEvent.OtherTeam = unit.Team;
        gameEvent.OtherKind = unit switch
        {
            HeroUnit => EntityKind.Hero,
            BuildingUnit => EntityKind.Building,
            WardUnit => EntityKind.Ward,
            _ => EntityKind.Unit,
        };
    }

    private static void EmitForTeam(GameEventKind kind, Team team, int value = 0) =>
        GameEvents.Emit(new GameEvent { Kind = kind, Team = team, Value = value });

    private static void EmitWithKiller(GameEvent gameEvent, Unit? killer)
    {
        Killer(ref gameEvent, killer);
        GameEvents.Emit(gameEvent);
    }

    private static void OnGoldGained(HeroUnit hero, int gold, Vector3 position)
    {
        if (MatchServer.PlayerOf(hero) is { } player)
            GameEvents.Emit(new() { Kind = GameEventKind.GoldGained, Entity = hero.Id, Value = gold, Pos = position, Player = player.Id });
    }

    private static void OnHeroKilled(Unit? killer, HeroUnit victim, int gold) =>
        EmitWithKiller(About(GameEventKind.HeroKilled, victim) with { Value = gold, Pos = victim.Position }, killer);

    private static void OnBuildingDestroyed(BuildingUnit building, Unit? killer)
    {
        var destroyed = About(GameEventKind.BuildingDestroyed, building);
        EmitWithKiller(destroyed with { Value = building.Tier, Type = (byte)building.Kind, Pos = building.Position }, killer);
    }

    private static void OnRunePicked(HeroUnit hero, RuneType rune, bool bottled) =>
        GameEvents.Emit(About(GameEventKind.RunePicked, hero) with { Value = (int)rune, Flag = bottled, Audience = hero.Team });

    private static void OnTormentorKilled(Team team, HeroUnit? shardReceiver) =>
        GameEvents.Emit(Exists(shardReceiver)
            ? About(GameEventKind.TormentorKilled, shardReceiver) with { Team = team, Value = TormentorGoldWithShard }
            : new GameEvent { Kind = GameEventKind.TormentorKilled, Team = team, Value = TormentorGoldWithoutShard });

    private static void OnOutpostCaptured(Outpost outpost, Team team) =>
        GameEvents.Emit(
            new() { Kind = GameEventKind.OutpostCaptured, Entity = outpost.Id, Name = outpost.Name, Team = team, Pos = outpost.Position });

    private static void OnDamaged(Unit target, DamageInfo damage, float amount)
    {
        if (amount <= 0 || target is not HeroUnit hero || MatchServer.PlayerOf(hero) is not { Link: not null } player)
            return;

        var taken = new GameEvent
        {
            Kind = GameEventKind.DamageTaken,
            Entity = hero.Id,
            Amount = amount,
            Type = (byte)damage.Type,
            Detail = damage.Ability?.Def?.Name,
            Player = player.Id,
        };
        EmitWithKiller(taken, damage.Attacker);
    }
}
