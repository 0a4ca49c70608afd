namespace Kelvo.Client.Tests;

public sealed class ViewReuseTests : ClientWorldFixture
{
    private const string LastingEffect = "particles/generic_gameplay/rune_haste_owner.qpcf";

    [Theory]
    [InlineData(EntityFlags.Invisible, true)]
    [InlineData(EntityFlags.Hexed | EntityFlags.Invisible, true)]
    [InlineData(EntityFlags.NoDraw | EntityFlags.Lifted, true)]
    [InlineData(EntityFlags.None, false)]
    public void A_reused_view_is_like_a_new_one_whatever_its_last_owner_went_through(EntityFlags flags, bool alive)
    {
        World.Object.Add<KelvoStatusEffects>();
        var ally = Row(2, kind: EntityKind.Illusion, team: Team.Radiant) with { Npc = HeroNpc };
        Send(ally);
        var view = ClientWorld.Get(2)!.View!;
        view.Add(new KelvoEntityTint { Tint = Color.Black });
        Send(ally with
        {
            Flags = flags,
            Alive = alive,
            ModelScale = 2,
            Yaw = 70,
            Activity = Activities.Run,
            ActivitySeq = 1,
            Gesture = Activities.Attack,
            GestureSeq = 1,
        });
        Wait(0.2f);
        World.Remove(2);

        var enemy = ally with { Team = Team.Dire };
        Send(enemy with { Id = 3 });
        Wait(0.1f);
        Assert.Same(view, ClientWorld.Get(3)!.View);
        string[] reused = [.. Describe(view)];

        Send(enemy with { Id = 4 });
        Wait(0.1f);
        Assert.Equal(Describe(ClientWorld.Get(4)!.View!), reused);
    }

    [Fact]
    public void What_hung_on_a_view_ends_with_its_owner_and_what_followed_it_stays_behind()
    {
        Send(Row(2, x: 1));
        var first = ClientWorld.Get(2)!;
        var view = first.View!;
        var carried = KelvoFx.Create(LastingEffect, view.Position, parent: first.Overhead());
        var following = KelvoFx.Create(LastingEffect, default);
        KelvoFx.SetControlPointEnt(following, 1, view, entity: LocalPresenter.EntityOf(2));
        var sound = KelvoSound.Play("teleport", view.Position, view, loop: true);
        var place = following.Effect!.Root.Cp(1).Pos;
        Assert.True(carried.Live && KelvoSound.IsPlaying(sound));

        World.Remove(2);
        Send(Row(3, x: 20));
        Wait(0.1f);

        Assert.Same(view, ClientWorld.Get(3)!.View);
        Assert.Equal((2, null), (first.Id, first.View));
        Assert.False(carried.Live || KelvoSound.IsPlaying(sound));
        Assert.Null(view.GetInChildren<AudioSource>(includeInactive: true));
        Assert.Equal((place, null), (following.Effect!.Root.Cp(1).Pos, following.Effect.Root.Cp(1).Entity));

        World.Remove(3);
        World.Object.DestroyNow();
        Assert.False(Exists(view));
    }

    [Fact]
    public void What_hung_on_another_form_of_a_unit_stays_with_the_unit_when_the_form_ends()
    {
        Send(Row(2) with { Flags = EntityFlags.Hexed });
        Wait(0.1f);
        var place = LocalPresenter.Anchor(2, Attachments.HitLocation)!;
        var worn = KelvoFx.Create(LastingEffect, place.Position, parent: place);
        var beam = KelvoFx.Create(LastingEffect, default);
        KelvoFx.SetControlPointEnt(beam, 1, place, entity: LocalPresenter.EntityOf(2));

        Send(Row(2, x: 20));
        Wait(0.1f);

        var hit = LocalPresenter.Anchor(2, Attachments.HitLocation)!;
        Assert.NotSame(place, hit);
        Assert.Same(hit, worn.Object?.Parent);
        Assert.Equal(Kelvo.Client.Particles.PMath.ToSource(hit.Position), beam.Effect!.Root.Cp(1).Pos);
    }

    private static IEnumerable<string> Describe(SceneObject part) =>
        part.Components.Select(Describe).Prepend($"{part.Name} {part.ActiveSelf} {part.LocalToWorld}")
            .Concat(part.Children.SelectMany(Describe));

    private static string Describe(Component component)
    {
        if (component is not Renderer { Material: { } material } renderer)
            return $"{component.GetType().Name} {component.Enabled}";

        var block = new MaterialBlock();
        renderer.GetBlock(block);
        return $"{renderer.Enabled} {block.IsEmpty} {material.Name} {material.GetVector("_Color")} {material.GetVector("_ObjectTint")}";
    }
}
