namespace Kelvo.Tools;

/// <summary>Spreads heroes and two creep waves out before the living side's first middle tower, and has the first hero cast.</summary>
public sealed class StagedPoster : SimComponent
{
    public const float MatchTime = 250;
    public const float PeakSeconds = 2.28f;

    private const int Level = 7;
    private const int AttackTick = SimTime.Rate;
    private const int CastTick = 3 * SimTime.Rate / 2;
    private const int TeamSize = 5;

    // Places are in game units; those of the cast count from the first hero.
    private static readonly Vector2 Origin = new(-1090, -960);
    private static readonly Vector2 Aim = new(500, 330);
    private static readonly Vector2[] LivingCreeps = [new(-640, -640), new(-640, -760), new(-780, -780), new(-800, -900)];
    private static readonly Vector2[] BurntCreeps = [new(680, 760), new(800, 760), new(820, 900)];

    /// <summary>The first five are one side. A hero without a place stays where it is; one without a foe stands still.</summary>
    private static readonly (string Hero, Vector2? Place, int? Foe)[] Cast =
    [
        ("lina", Vector2.Zero, null),
        ("axe", new(250, -170), 5),
        ("crystal_maiden", new(60, -260), 5),
        ("juggernaut", new(-130, 400), 6),
        ("sniper", null, null),
        ("pudge", new(400, -120), 1),
        ("skeleton_king", new(10, 490), 3),
        ("lion", new(300, 560), 3),
        ("nevermore", new(600, 170), 1),
        ("earthshaker", null, null),
    ];

    private int ticks;

    protected override SimPhase Phase => SimPhase.Think;

    public static List<BotLineup.Slot> Lineup() =>
    [
        .. Cast.Select((part, seat) => new BotLineup.Slot(
            HeroDef.NamePrefix + part.Hero, seat < TeamSize ? Team.Radiant : Team.Dire, BotLineup.RoleOrder[seat % TeamSize])),
    ];

    public override void SimTick()
    {
        if (ticks == 0)
            TakePlaces();
        else if (ticks == AttackTick)
            Attack();
        else if (ticks == CastTick)
            MatchServer.Submit(MatchServer.Players[0].Id, GameCommand.CastAt(0, InWorld(Aim)));
        ticks++;
    }

    private static void TakePlaces()
    {
        foreach (var (player, part) in MatchServer.Players.Zip(Cast))
        {
            if (part.Place is not { } place)
                continue;

            var hero = player.Hero!;
            StagedBrawl.Prepare(hero, Level);
            hero.Orders.autoAcquire = false;
            hero.Orders.Stop();
            hero.Teleport(InWorld(place));
        }

        Gather(Team.Radiant, LivingCreeps);
        Gather(Team.Dire, BurntCreeps);
    }

    private static void Gather(Team team, Vector2[] places)
    {
        var nearest = Unit.All
            .Where(unit => unit.IsAlive && unit.Team == team && unit.Object.Get<CreepAI>() is not null)
            .OrderBy(unit => Vector3.Distance(unit.Position, InWorld(Vector2.Zero)));
        foreach (var (creep, place) in nearest.Zip(places))
            creep.Position = InWorld(place);
    }

    private static void Attack()
    {
        foreach (var (player, part) in MatchServer.Players.Zip(Cast))
        {
            if (part.Foe is { } foe)
                player.Hero!.Orders.Attack(MatchServer.Players[foe].Hero);
        }
    }

    private static Vector3 InWorld(Vector2 place) =>
        KelvoHeight.Snap(new Vector3(Origin.X + place.X, 0, Origin.Y + place.Y) * KelvoUnits.ToOstra);
}
