namespace Kelvo.Sim.Tests;

public class OrderTests : SimTest
{
    private const float NoWavesYet = 100_000;

    [Theory]
    [InlineData(300)]
    [InlineData(550)]
    [InlineData(1000)]
    public void Every_move_ends_at_or_beside_its_goal_on_open_ground(float speed)
    {
        UseRealMap(NoWavesYet);
        var walker = Creep(Team.Radiant);
        new TestModifier { FixedSpeed = speed, Untouchable = true }.On(walker);
        var random = new Random(4);
        Vector3 Around(Vector3 center, int reach) => center + At(random.Next(-reach, reach), random.Next(-reach, reach));

        int closedGoals = 0;
        for (int i = 0; i < 200; i++)
        {
            // Every fourth goal is a building; the others fall anywhere, on trees, cliffs and beyond the edge too.
            var building = BuildingUnit.AllBuildings[i / 4 % BuildingUnit.AllBuildings.Count];
            var goal = i % 4 == 0 ? Around(building.Position, 60) : Around(default, 9800);
            closedGoals += KelvoNav.Walkable(goal, walker.Team) ? 0 : 1;
            walker.Position = Kit.OpenGround(Around(goal, 700));
            walker.FindClearSpace();
            walker.Orders.MoveTo(goal);
            var openGoal = walker.Orders.MovePoint;
            for (float limit = SimTime.Now + 60; walker.Orders.Current != UnitOrders.Order.Idle && SimTime.Now < limit;)
                Step();

            string trip = $"Trip {i} to {goal * KelvoUnits.FromOstra}, at {walker.Position * KelvoUnits.FromOstra}";
            Assert.True(walker.Orders.Current == UnitOrders.Order.Idle, $"{trip} never ended.");
            Assert.True(KelvoUnits.Flat(walker.Position, openGoal) < 100, $"{trip} ended far off.");
            Assert.True(KelvoNav.Walkable(walker.Position, walker.Team), $"{trip} ended on closed ground.");
            Step(3);
            Assert.Equal(Activities.Idle, walker.Activity);
        }
        Assert.InRange(closedGoals, 60, 170);
    }

    [Theory]
    [InlineData("....#....", 5)]
    [InlineData("....#####", 3)]
    public void A_move_goes_round_a_wall_or_ends_before_it_when_there_is_no_way(string fifthRow, int finalColumn)
    {
        const string Wall = "....#....";
        SketchedMap.Use([Wall, Wall, Wall, Wall, fifthRow, Wall, Wall, Wall, ".........", ".........", "........."]);
        var walker = Creep();
        walker.Position = SketchedMap.Centre(3, 0);
        walker.Orders.MoveTo(SketchedMap.Centre(5, 1));
        RunUntil(() => walker.Orders.Current == UnitOrders.Order.Idle);

        Assert.InRange(KelvoUnits.Flat(walker.Position, SketchedMap.Centre(finalColumn, 1)), 0, SketchedMap.Cell / 2);
    }

    [Theory]
    [InlineData(true, 0, 30)]
    [InlineData(false, 150, 250)]
    public void Whose_goal_is_closed_on_the_way_stops_beside_it_unless_it_is_open_again_by_then(bool reopens, float nearest, float farthest)
    {
        SketchedMap.Use([.. Enumerable.Repeat("................", 5)]);
        var goal = SketchedMap.Centre(12, 2);
        var walker = Creep();
        walker.Position = SketchedMap.Centre(2, 2);
        walker.Orders.MoveTo(goal);
        int blocker = KelvoNav.AddTempBlocker(goal, 150);
        Run(1);
        if (reopens)
            KelvoNav.RemoveTempBlocker(blocker);
        RunUntil(() => walker.Orders.Current == UnitOrders.Order.Idle);
        Assert.InRange(KelvoUnits.Flat(walker.Position, goal), nearest, farthest);
    }

    [Fact]
    public void A_crowd_sent_to_one_point_comes_to_rest()
    {
        var crowd = Enumerable.Range(0, 12).Select(i => Creep(x: 0, z: i * 60)).ToList();
        crowd.ForEach(unit => unit.Orders.AttackMove(At(600)));
        Run(8);
        Assert.DoesNotContain(crowd, unit => unit.Orders.IsMoving || KelvoUnits.Flat(unit.Position, At(600)) > 250);
    }

    [Theory]
    [InlineData("for a moment", true, 1)]
    [InlineData("for good", false, 1)]
    [InlineData("behind a wall without a way", false, 0.5f)]
    [InlineData("and dies", false, 0)]
    public void A_players_hero_goes_on_to_where_his_prey_went_out_of_sight(string vanishes, bool attacksAgain, float shareOfWay)
    {
        if (vanishes.Contains("wall"))
            SketchedMap.Use([.. Enumerable.Repeat("..........#########..........#", 3)]);
        var hero = Hero("axe");
        var prey = Hero("lina", Team.Dire);
        hero.Position = SketchedMap.Centre(1, 1);
        prey.Position = SketchedMap.Centre(20, 1);
        UseFog();
        hero.Controller!.Execute(GameCommand.Attack(prey.Id));
        Step();

        var start = hero.Position;
        var lastSeen = prey.Position;
        var hidden = prey.AddModifier(new RuneInvisibility(), prey, null, -1)!;
        hidden.StartTime -= RuneInvisibility.Fade;
        Run(1);
        prey.Position = SketchedMap.Centre(22, 1);
        if (vanishes == "and dies")
            Kill(prey);
        if (vanishes == "for a moment")
            hidden.Destroy();
        Run(6);

        Assert.Equal(attacksAgain, prey.IsAlive && prey.Health < prey.MaxHealth);
        Assert.Equal(attacksAgain, hero.Orders.Target == prey);
        Assert.Equal(shareOfWay, KelvoUnits.Flat(start, hero.Position) / KelvoUnits.Flat(start, lastSeen), 0.3f);
    }

    [Theory]
    [InlineData("a jump")]
    [InlineData("a kill")]
    [InlineData("a taunt")]
    [InlineData("a blow")]
    [InlineData("a target that hides")]
    [InlineData("a blow and a spell that he walks to")]
    public void A_held_stick_leads_the_hero_on_after(string interruption)
    {
        var hero = Hero("lina");
        var axe = Hero("axe", Team.Dire, x: 100);
        hero.Controller!.Execute(GameCommand.MoveDir(Vector3.UnitZ));
        Step();
        switch (interruption)
        {
            case "a jump":
                hero.Teleport(At(500));
                break;
            case "a kill":
                axe.Health = 1;
                hero.Controller.Execute(GameCommand.Attack(axe.Id));
                RunUntil(() => !axe.IsAlive);
                break;
            case "a blow":
                hero.Controller.Execute(GameCommand.AttackAuto(default));
                RunUntil(() => hero.Orders.WindupTarget == axe);
                RunUntil(() => hero.Orders.WindupTarget is null);
                break;
            case "a target that hides":
                UseFog();
                axe.Position = At(400);
                hero.Controller.Execute(GameCommand.AttackAuto(default));
                Step();
                axe.AddModifier(new RuneInvisibility(), axe, null, -1)!.StartTime -= RuneInvisibility.Fade;
                break;
            case "a blow and a spell that he walks to":
                var spell = Learn(hero, "lina_laguna_blade");
                var victim = Hero("lion", Team.Dire, x: spell.CastRange + 200);
                hero.Controller.Execute(GameCommand.AttackAuto(default));
                hero.Controller.Execute(GameCommand.Cast(hero.Abilities.IndexOf(spell), target: victim.Id));
                RunUntil(() => spell.CooldownLeft > 0);
                Run(1);
                break;
            case "a taunt":
                axe.Controller!.TryCast(Learn(axe, "axe_berserkers_call"), default);
                RunUntil(() => hero.TauntedBy == axe);
                RunUntil(() => hero.TauntedBy is null);
                break;
        }

        Run(0.5f);
        Assert.Equal((UnitOrders.Order.Direction, true), (hero.Orders.Current, hero.Orders.IsMoving));
        hero.Controller.Execute(GameCommand.MoveDir(default));
        Step();
        Assert.False(hero.Orders.IsMoving);
    }

    [Theory]
    [InlineData("to go", true, -1000)]
    [InlineData("to go", false, -1000)]
    [InlineData("to attack another", false, 0)]
    [InlineData("nothing", false, 0)]
    public void After_a_taunt_a_hero_does_what_he_was_told_and_does_not_run_after_the_taunter(string told, bool before, float endsAt)
    {
        var hero = Hero("lina");
        var axe = Hero("axe", Team.Dire, x: 200);
        var other = Hero("lion", Team.Dire, z: 500);
        var order = told switch
        {
            "to go" => GameCommand.MoveTo(At(-1000)),
            "to attack another" => GameCommand.Attack(other.Id),
            _ => GameCommand.Stop(),
        };
        if (before)
            hero.Controller!.Execute(order);
        axe.Controller!.TryCast(Learn(axe, "axe_berserkers_call"), default);
        RunUntil(() => hero.TauntedBy == axe);
        Step();
        if (!before)
            hero.Controller!.Execute(order);
        RunUntil(() => hero.TauntedBy is null);
        axe.Orders.MoveTo(At(5000));
        Run(5);

        Assert.Equal(endsAt, hero.Position.X * KelvoUnits.FromOstra, 30f);
        Assert.Equal(told == "to attack another", other.Health < other.MaxHealth);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hero_who_cannot_strike_his_taunter_goes_on_to_where_he_was_told_afterwards(bool inSight)
    {
        UseFog();
        var hero = Hero("lina");
        var axe = Hero("axe", Team.Dire, x: 200);
        hero.Controller!.Execute(GameCommand.MoveTo(At(-1000)));
        axe.Controller!.TryCast(Learn(axe, "axe_berserkers_call"), default);
        RunUntil(() => hero.TauntedBy == axe);
        Step();
        if (inSight)
            axe.AddModifier(new MantaPhase(), axe, null, 0.1f);
        else
            axe.AddModifier(new RuneInvisibility(), axe, null, -1)!.StartTime -= RuneInvisibility.Fade;
        RunUntil(() => KelvoUnits.Flat(hero.Position, At(-1000)) < 50);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_taunt_only_interrupts_a_walk_to_a_cast(bool besideHeldStick)
    {
        var hero = Hero("lina", level: 10);
        var axe = Hero("axe", Team.Dire, x: 200);
        var enemy = Hero("lion", Team.Dire, z: 900);
        if (besideHeldStick)
            hero.Controller!.Execute(GameCommand.MoveDir(Vector3.UnitZ));
        Assert.True(hero.Controller!.TryCast(Learn(hero, "lina_laguna_blade"), default, enemy));
        axe.Controller!.TryCast(Learn(axe, "axe_berserkers_call"), default);
        RunUntil(() => hero.TauntedBy == axe);
        RunUntil(() => enemy.Health < enemy.MaxHealth);
    }

    [Fact]
    public void Beside_a_held_stick_the_hero_fights_on_while_the_attack_button_repeats_its_order()
    {
        var hero = Hero("lina");
        Hero("axe", Team.Dire, x: 300);
        hero.Controller!.Execute(GameCommand.MoveDir(Vector3.UnitZ));
        for (int repeat = 0; repeat < 12; repeat++)
        {
            hero.Controller.Execute(GameCommand.AttackAuto(default));
            Run(0.25f);
            Assert.Equal(UnitOrders.Order.Attack, hero.Orders.Current);
        }
    }

    [Fact]
    public void The_attack_button_turns_from_the_own_creep_that_the_hero_denies_to_an_enemy()
    {
        var hero = Hero("axe");
        var own = Creep(Team.Radiant, x: 100);
        own.Health = own.MaxHealth * 0.45f;
        hero.Controller!.Execute(GameCommand.Deny());
        hero.Controller.Execute(GameCommand.AttackAuto(default));
        Assert.Same(own, hero.Orders.Target);

        var enemy = Creep(x: 150);
        hero.Controller.Execute(GameCommand.AttackAuto(default));
        Assert.Same(enemy, hero.Orders.Target);
    }

    [Fact]
    public void The_attack_button_and_a_tapped_spell_take_an_illusion_for_its_hero()
    {
        var hero = Hero("lina");
        var enemy = Hero("axe", Team.Dire, x: 400);
        var illusion = IllusionUnit.Spawn(enemy, At(200), Quaternion.Identity, 10, 100, 100);
        Creep(x: 100);
        Run(1);
        for (int press = 0; press < 2; press++)
        {
            hero.Controller!.Execute(GameCommand.AttackAuto(AttackPriority.Heroes));
            Assert.Same(illusion, hero.Orders.Target);
        }

        Assert.Equal(illusion.Position, Learn(hero, "lina_light_strike_array").Logic!.AimPoint(500));
    }

    [Fact]
    public void Beside_a_held_stick_the_hero_walks_up_to_the_creep_that_he_shall_finish()
    {
        var hero = Hero("axe");
        var creep = Creep(x: 600);
        creep.Health = 1;
        hero.Controller!.Execute(GameCommand.MoveDir(Vector3.UnitZ));
        Step();
        hero.Controller.Execute(GameCommand.LastHit());
        Run(4);
        Assert.Equal((false, UnitOrders.Order.Direction), (creep.IsAlive, hero.Orders.Current));
    }

    [Theory]
    [InlineData(10, true)]
    [InlineData(60, false)]
    public void Only_a_real_turn_of_the_stick_calls_the_hero_away(float degrees, bool strikes)
    {
        var hero = Hero("lina");
        var axe = Hero("axe", Team.Dire, x: 1500);
        hero.Controller!.Execute(GameCommand.MoveDir(Vector3.UnitZ));
        Step();
        hero.Controller.Execute(GameCommand.Attack(axe.Id));
        Step();
        hero.Controller.Execute(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(degrees)));
        Run(5);
        Assert.Equal(strikes, axe.Health < axe.MaxHealth);
    }

    [Fact]
    public void A_unit_turns_before_it_walks_or_casts_backwards()
    {
        var walker = Hero("lion");
        var caster = Hero("lion", z: 500);
        bool done = false;
        walker.Orders.MoveTo(At(-500));
        caster.Orders.BeginCast(0.3f, null, () => done = true, null, -Vector3.UnitX);
        Step();
        Assert.Equal(At(0), walker.Position);
        Assert.InRange(RunUntil(() => done), 0.36f, 1);
        Assert.True(walker.Position.X < 0);
    }

    [Theory]
    [InlineData("lion_mana_drain", "silence", false)]
    [InlineData("item_tpscroll", "silence", true)]
    [InlineData("item_tpscroll", "stun", false)]
    [InlineData("item_tpscroll", "order", false)]
    [InlineData("item_tpscroll", "death", false)]
    public void A_channel_ends_in_exactly_one_of_its_callbacks(string channel, string disturbance, bool completes)
    {
        var hero = Hero("lion");
        var endings = new List<bool>();
        hero.Orders.BeginChannel(1, channel, null, () => endings.Add(true), () => endings.Add(false));
        new TestModifier { Silence = disturbance == "silence", Stuns = disturbance == "stun" }.On(hero);
        if (disturbance == "order")
            hero.Orders.MoveTo(At(100));
        if (disturbance == "death")
            Kill(hero);
        Run(2);
        Assert.Equal([completes], endings);
    }
}
