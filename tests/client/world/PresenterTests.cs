namespace Kelvo.Client.Tests;

public sealed class PresenterTests : ClientWorldFixture
{
    private const string Stun = "particles/generic_gameplay/generic_stunned.qpcf";

    public PresenterTests() => World.Object.Add<LocalPresenter>();

    [Fact]
    public void Words_about_an_effect_that_has_ended_do_not_reach_the_next_user_of_its_object()
    {
        var first = Start(new SimEvent { Kind = SimEventKind.FxCreate, Id = 1, Name = Stun, Rot = Quaternion.Identity });
        var pooled = first.Object;
        first.Release(immediate: true);
        Wait(0.1f);
        var second = Start(new SimEvent { Kind = SimEventKind.FxCreate, Id = 2, Name = Stun, Rot = Quaternion.Identity });
        Assert.Same(pooled, second.Object);

        Raise(new SimEvent { Kind = SimEventKind.FxMove, Id = 1, Pos = Vector3.One, Vec = Vector3.One });
        Raise(new SimEvent { Kind = SimEventKind.FxRelease, Id = 1, Flag = true });
        Wait(0.1f);
        Assert.Equal(Vector3.Zero, second.Object?.Position);
    }

    [Fact]
    public void A_projectile_waits_at_its_target_until_the_simulation_ends_it()
    {
        string? arrow = GameData.Hero(HeroNpc)!.ProjectileModel;
        var shot = Start(new SimEvent { Kind = SimEventKind.ProjectileLaunch, Id = 1, Name = arrow, Target = 2, Value = 20 });
        Wait(2);
        Assert.True(shot.Live);
        Raise(new SimEvent { Kind = SimEventKind.ProjectileEnd, Id = 1, Pos = new Vector3(5, 1, 0) });
        Wait(2);
        Assert.False(shot.Live);
    }

    [Fact]
    public void A_status_look_is_on_whatever_body_is_shown_while_it_lasts_and_comes_off_afterwards()
    {
        var frozen = Row(2) with { StatusFx = "particles/status_fx/status_effect_frost.qpcf" };
        foreach (var flags in (EntityFlags[])[EntityFlags.None, EntityFlags.Hexed, EntityFlags.None])
        {
            Send(frozen with { Flags = flags });
            Wait(0.5f);
            Assert.Equal(1, StatusSwitch());
        }

        Send(Row(2));
        Wait(1.5f);
        Assert.Equal(0, StatusSwitch());

        static float StatusSwitch()
        {
            var block = new MaterialBlock();
            ClientWorld.Get(2)!.Anim!.Object.GetInChildren<SkinnedMeshRenderer>()!.GetBlock(block);
            return block.GetFloat("_SEOn");
        }
    }

    [Fact]
    public void The_end_of_the_match_takes_the_death_look_off_a_dead_heros_screen()
    {
        var snapshot = Next(MyHero() with { Alive = false });
        snapshot.Self.Id = MyId;
        snapshot.Self.Alive = false;
        Send(snapshot);
        Assert.Equal(1, Shader.Globals.GetVector("_KelvoDeathFx").X);

        GameClient.RaiseGameEvent(new GameEvent { Kind = GameEventKind.GameOver });
        Wait(0.1f);

        Assert.Equal(0, Shader.Globals.GetVector("_KelvoDeathFx").X);
    }

    private FxHandle Start(SimEvent e)
    {
        var before = Scenes.FindAll<ParticleEffect>();
        Raise(e);
        return new FxHandle(Scenes.FindAll<ParticleEffect>().Except(before).Single().Object);
    }

    private void Raise(SimEvent e)
    {
        var snapshot = Next(Row(2, 5));
        snapshot.Events.Add(e);
        Send(snapshot);
    }
}
