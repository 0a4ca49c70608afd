/*
 * Plays chases between two heroes on a server in the same process, which the client reaches over a
 * simulated network with delay, jitter and loss. Play sets up the match once; Run then goes
 * through the kinds of flight, and Chase steers the fleeing hero while Watch runs one frame at a
 * time and compares the shown hero's steps with what his speed allows. The swing counters belong
 * to the prediction and run on through the whole session, so Run works with differences, whereas
 * rushed and slidBack are reset for each kind.
 */
using Kelvo.Net;

namespace Kelvo.Bench;

/// <summary>How well the own hero's prediction shows him after an enemy who runs, turns and stops.</summary>
internal sealed class ChaseBenchmark : Benchmark
{
    private const float Frame = 1f / 60;
    private const float ChaseSeconds = 6;

    /// <summary>The way of a steady runner varies by less than this share from frame to frame.</summary>
    private const float Unsteadiness = 0.15f;

    /// <summary>
    /// The fixed seed gives the same sequence of random numbers in each session, so that results
    /// can be compared.
    /// </summary>
    private readonly Random random = new(1);
    private HeroUnit hero = null!;
    private HeroUnit prey = null!;
    private float rushed;
    private float slidBack;

    private enum Flight
    {
        Straight,
        Zigzag,
        StopAndGo,
    }

    public override string Name => "chase";

    public override string Summary =>
        "the own hero as he is shown in chases over the simulated network: false swings and jerks. "
        + "--chases N (of each kind, 120) --ping MS (80)";

    public override void Run(CommandLine options)
    {
        int chases = options.Number("chases", 120);
        // Turns a round trip in milliseconds into one way in seconds: 80 / 2000 = 0.04.
        Play(options.Number("ping", 80f) / 2000);
        foreach (var flight in Enum.GetValues<Flight>())
        {
            var prediction = GameClient.OwnMove!;
            // Swings that earlier chases left unmatched; they are taken off below, so that only
            // the growth during this kind counts as false.
            int unmatched = prediction.Actions.PredictedSwings - prediction.Actions.MatchedSwings;
            int foreign = prediction.ForeignSwings;
            int matched = prediction.Actions.MatchedSwings;
            rushed = 0;
            slidBack = 0;
            for (int chase = 0; chase < chases; chase++)
                Chase(flight);

            Report("true swings", prediction.Actions.MatchedSwings - matched);
            Report("false swings", prediction.Actions.PredictedSwings - prediction.Actions.MatchedSwings - unmatched);
            Report("swings shown late", prediction.ForeignSwings - foreign);
            Report("rushed ahead", rushed, "m");
            Report("slid back", slidBack, "m");

            // Scales to 100 chases, whatever their number: 6 cases in 120 chases are reported as
            // 5.
            void Report(string what, double value, string unit = "") =>
                Figure($"{flight}, {what} in 100 chases", value * 100 / chases, unit);
        }
    }

    private static void Wait(float seconds)
    {
        for (float left = seconds; left > 0; left -= Frame)
            FrameLoop.Run(Frame);
    }

    private void Chase(Flight flight)
    {
        // Puts both heroes in a fresh place, 5 metres apart before snapping to walkable ground.
        // The second of waiting runs without Watch, so the jump of the teleport does not count as
        // rushing or sliding.
        hero.Orders.Stop();
        prey.Orders.Stop();
        hero.Teleport(OpenGround(Vector3.Zero, 12));
        prey.Teleport(OpenGround(hero.Position, 5));
        Wait(1);

        GameClient.Send(GameCommand.Attack(prey.Id));
        float turnAt = 0;
        bool runs = false;
        for (float time = 0; time < ChaseSeconds; time += Frame)
        {
            if (time >= turnAt)
            {
                // Only StopAndGo switches between running and standing. As runs starts out false,
                // its first turn makes the prey run as well.
                runs = flight != Flight.StopAndGo || !runs;
                // A straight flight gets no second turn within the chase; the others turn again
                // after 0.6 to 1.8 seconds.
                turnAt = time + (flight == Flight.Straight ? ChaseSeconds : 0.6f + (1.2f * random.NextSingle()));
                // Aims at a random point 20 metres round a spot that lies 25 metres further from
                // the hero, so before snapping the goal is at least 5 metres onward, yet the
                // direction varies widely.
                if (runs)
                    prey.Orders.MoveTo(OpenGround(prey.Position + ((prey.Position - hero.Position).Normalized() * 25), 20));
                else
                    prey.Orders.Stop();
            }

            Watch();
        }
    }

    private void Watch()
    {
        var me = ClientWorld.Me!;
        var before = me.ViewPos;
        // Healed before each frame, so that the hero's hits do not kill the prey and end the chase
        // early.
        prey.RestoreFull();
        FrameLoop.Run(Frame);

        var step = (me.ViewPos - before).Flat();
        // The part of the step along the shown facing; a negative value means that he moved
        // backwards.
        float ahead = Vector3.Dot(step, Vector3.UnitZ.RotatedY(me.ShownYaw));
        slidBack += MathF.Max(0, -ahead);
        // Only the excess over a normal step with its 15 per cent tolerance is added. At 3 metres
        // a second, steps of up to 3 / 60 * 1.15 = 0.0575 metres are free.
        rushed += MathF.Max(0, step.Length() - (KelvoUnits.U(hero.MoveSpeed) * Frame * (1 + Unsteadiness)));
    }

    private Vector3 OpenGround(Vector3 near, float metres)
    {
        var way = Vector3.UnitZ.RotatedY(360 * random.NextSingle()) * metres;
        return KelvoHeight.Snap(KelvoNav.NearestWalkable(near + way));
    }

    private void Play(float latency)
    {
        GameData.Load();
        GameWorld.FixedSeed = 1;
        NetTime.Source = static () => Time.Unscaled;
        var view = MatchView.Create();
        MatchHost.EnsureWorld();
        var net = LoopbackNet.Create(new LoopbackProfile { Latency = latency, Jitter = latency / 4, Loss = 0.01f });
        var seat = new HumanSeat { Hero = "npc_kelvo_hero_axe", Team = Team.Radiant, Link = net.Link };
        var config = new MatchConfig { Lineup = [new BotLineup.Slot(seat.Hero, seat.Team, BotRole.MidLane, true)], PreGame = 90_000 };
        config.Humans.Add(seat);
        MatchHost.Start(config);
        hero = MatchServer.Players[0].Hero!;
        prey = ServerMap.SpawnHero("npc_kelvo_hero_lina", Team.Dire, Vector3.Zero);
        hero.Orders.autoAcquire = false;
        prey.Orders.autoAcquire = false;
        RemoteGame.Attach(net.Client);
        net.Prime();
        view.Attach(MatchServer.Players[0].Id, net.Client);
        Wait(1);
    }
}
