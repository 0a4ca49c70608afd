namespace Kelvo.Client.Tests;

/// <summary>A client world without a window, fed with snapshots that the test writes by hand.</summary>
public abstract class ClientWorldFixture : IDisposable
{
    protected const int MyId = 1;
    protected const string HeroNpc = "npc_kelvo_hero_lion";
    protected const string CreepNpc = "npc_kelvo_creep_goodguys_melee";

    private readonly int errorsBefore = Log.ErrorCount;
    private int tick;

    protected ClientWorldFixture()
    {
        GameData.Load();
        Scenes.Clear();
        World = new SceneObject("Client").Add<ClientWorld>();
    }

    protected ClientWorld World { get; }

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        Time.Scale = 1;
        Scenes.Clear();
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    protected static EntityState Row(int id, float x = 0, EntityKind kind = EntityKind.Unit, Team team = Team.Dire) => new()
    {
        Id = id,
        Kind = kind,
        Team = team,
        Npc = kind == EntityKind.Hero ? HeroNpc : CreepNpc,
        Pos = new Vector3(x, 0, 0),
        Alive = true,
        Health = 100,
        MaxHealth = 100,
        MoveSpeed = 300,
        Activity = Activities.Idle,
        ActivitySpeed = 1,
    };

    protected static EntityState MyHero() => Row(MyId, kind: EntityKind.Hero, team: Team.Radiant);

    protected static void Wait(float seconds)
    {
        for (int frames = Maths.RoundEven(seconds * 60); frames > 0; frames--)
            FrameLoop.Run(1f / 60);
    }

    protected Snapshot Next(params EntityState[] rows)
    {
        var snapshot = new Snapshot { Tick = ++tick, Time = tick * SimTime.Dt, Team = Team.Radiant, HeroId = MyId };
        snapshot.Entities.AddRange(rows);
        return snapshot;
    }

    protected void Send(params EntityState[] rows) => Send(Next(rows));

    protected void Send(Snapshot snapshot)
    {
        World.Enqueue(snapshot);
        FrameLoop.Run(0);
    }
}
