namespace Kelvo.Sim.Tests;

/// <summary>The cast life cycle, seen through commands and a spell that only writes down what it is told.</summary>
public sealed class CastTests : SimTest
{
    private const float Range = 600;
    private const float CastPoint = 0.5f;
    private const float ManaCost = 50;
    private const float Cooldown = 8;
    private const float ChannelTime = 2;

    private readonly HeroUnit hero;
    private readonly HeroUnit enemy;

    public CastTests()
    {
        hero = Hero("lina");
        enemy = Hero("axe", Team.Dire, x: 300);
        HeroDemo.Regen = false;
    }

    [Fact]
    public void Nothing_is_paid_before_the_cast_point_and_everything_at_its_end()
    {
        var spell = Teach("UNIT_TARGET");
        Assert.Equal(CommandResult.Ok, CastOnEnemy(spell));

        Run(CastPoint - 0.1f);
        Assert.Equal(["phase"], spell.Calls);
        Assert.Equal((hero.MaxMana, 0), (hero.Mana, spell.Slot.CooldownLeft));

        RunUntil(() => spell.Calls.Contains("spell"), limit: 0.5f);
        Assert.Same(enemy, spell.Target);
        Assert.Equal((hero.MaxMana - ManaCost, Cooldown), (hero.Mana, MathF.Round(spell.Slot.CooldownLeft)));
        Assert.Equal(CommandResult.Cooldown, CastOnEnemy(spell));

        Run(Cooldown + 0.1f);
        Assert.Equal(CommandResult.Ok, CastOnEnemy(spell));
    }

    [Fact]
    public void During_a_cast_point_the_same_spell_again_changes_nothing_and_another_is_refused()
    {
        var spell = Teach("UNIT_TARGET");
        var other = Teach("UNIT_TARGET");
        CastOnEnemy(spell);
        Run(CastPoint / 2);

        Assert.Equal((CommandResult.Ok, CommandResult.Failed), (CastOnEnemy(spell), CastOnEnemy(other)));
        RunUntil(() => spell.Calls.Contains("spell"), limit: CastPoint);
        Assert.Equal("phase", Assert.Single(spell.Calls, call => call == "phase"));
        Assert.Empty(other.Calls);
    }

    [Theory]
    [InlineData("unlearned", CommandResult.Failed)]
    [InlineData("dead", CommandResult.Dead)]
    [InlineData("stunned", CommandResult.Disabled)]
    [InlineData("silenced", CommandResult.Silenced)]
    [InlineData("taunted", CommandResult.Disabled)]
    [InlineData("no mana", CommandResult.NoMana)]
    [InlineData("target far away", CommandResult.NoTarget)]
    [InlineData("target invulnerable", CommandResult.NoTarget)]
    [InlineData("target an ally", CommandResult.NoTarget)]
    public void A_refused_cast_names_its_reason_and_costs_nothing(string situation, CommandResult expected)
    {
        var spell = Teach("UNIT_TARGET");
        Arrange(situation, spell.Slot);
        float mana = hero.Mana;

        Assert.Equal(expected, CastOnEnemy(spell));
        Run(1);
        Assert.Empty(spell.Calls);
        Assert.Equal((mana, 0), (hero.Mana, spell.Slot.CooldownLeft));
    }

    [Theory]
    [InlineData("item_blink", "rooted", CommandResult.Rooted)]
    [InlineData("item_blink", "muted", CommandResult.Muted)]
    [InlineData("item_blink", "stunned", CommandResult.Disabled)]
    [InlineData("item_blink", "silenced", CommandResult.Ok)]
    [InlineData("item_sheepstick", "no mana", CommandResult.NoMana)]
    [InlineData("item_sheepstick", "target an ally", CommandResult.NoTarget)]
    [InlineData("item_magic_wand", "", CommandResult.NoCharges)]
    [InlineData("item_vanguard", "", CommandResult.Passive)]
    [InlineData("item_quelling_blade", "", CommandResult.NoTree)]
    public void An_item_answers_with_its_own_reason(string item, string situation, CommandResult expected)
    {
        hero.Items.Give(ItemDef.Get(item));
        Arrange(situation, hero.Items.Bag[0]!);

        Assert.Equal(expected, hero.Controller!.Execute(GameCommand.UseItem(0, target: enemy.Id)));
    }

    [Fact]
    public void Points_out_of_reach_broken_vectors_and_filtered_casts_are_refused()
    {
        var spell = Teach("POINT");
        int index = hero.Abilities.IndexOf(spell.Slot);

        Assert.Equal(CommandResult.Failed, hero.Controller!.Execute(GameCommand.CastAt(index, At(Range + 301))));
        Assert.Equal(CommandResult.Failed, hero.Controller.Execute(GameCommand.CastAt(index, new Vector3(float.NaN))));
        Assert.Equal(CommandResult.Failed, hero.Controller.Execute(GameCommand.Cast(-1)));
        spell.Refuses = true;
        Assert.Equal(CommandResult.CastError, hero.Controller.Execute(GameCommand.CastAt(index, At(100))));
        Assert.Null(spell.AimWorld);
    }

    [Theory]
    [InlineData("stunned")]
    [InlineData("silenced")]
    [InlineData("dead")]
    [InlineData("removed")]
    [InlineData("target invulnerable")]
    [InlineData("target immune")]
    [InlineData("target dead")]
    [InlineData("target far away")]
    public void A_cast_point_that_is_broken_costs_nothing(string situation)
    {
        var spell = Teach("UNIT_TARGET");
        CastOnEnemy(spell);
        Run(CastPoint / 2);

        Arrange(situation, spell.Slot);
        Run(1);

        Assert.Equal("interrupted", spell.Calls[^1]);
        Assert.Equal((hero.MaxMana, 0), (hero.Mana, spell.Slot.CooldownLeft));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("moved", false)]
    [InlineData("target dead", false)]
    public void A_target_just_out_of_range_is_walked_to(string situation, bool casts)
    {
        var spell = Teach("UNIT_TARGET");
        enemy.Position = At(Range + 250);
        Assert.Equal(CommandResult.Ok, CastOnEnemy(spell));
        Assert.True(hero.Controller!.HasPendingCast);

        Arrange(situation, spell.Slot);
        Step(2);
        Assert.Equal(situation != "target dead", hero.Orders.IsMoving);
        Run(3);

        Assert.False(hero.Controller.HasPendingCast);
        Assert.Equal(casts, spell.Calls.Contains("spell"));
        if (casts)
            Assert.InRange(hero.DistanceTo(enemy), Range - 20, Range + enemy.HullRadius);
    }

    [Theory]
    [InlineData("another spell")]
    [InlineData("no mana")]
    [InlineData("removed")]
    public void The_walk_to_a_target_ends_with_its_cast(string situation)
    {
        var spell = Teach("UNIT_TARGET");
        var other = Teach("NO_TARGET");
        enemy.Position = At(Range + 250);
        CastOnEnemy(spell);
        Step(3);

        if (situation == "another spell")
            CastOnEnemy(other);
        else
            Arrange(situation, spell.Slot);
        Run(3);

        Assert.InRange(hero.Position.X, 0, KelvoUnits.U(100));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("silenced", false)]
    [InlineData("target dead", false)]
    public void After_a_cast_that_was_walked_to_the_hero_attacks_again_whom_he_was_told_to(string situation, bool casts)
    {
        var spell = Teach("UNIT_TARGET");
        var prey = Hero("lion", Team.Dire, x: -500, level: 25);
        enemy.Position = At(Range + 250);
        Creep(x: 300);
        hero.Orders.autoAcquire = true;
        hero.Controller!.Execute(GameCommand.Attack(prey.Id));
        Step();

        CastOnEnemy(spell);
        Run(0.3f);
        Arrange(situation, spell.Slot);
        Run(3);

        Assert.Equal(casts, spell.Calls.Contains("spell"));
        Assert.Same(prey, hero.Orders.Target);
    }

    [Theory]
    [InlineData("stunned")]
    [InlineData("feared")]
    public void A_stun_or_a_fright_on_the_way_to_a_target_only_delays_the_cast(string situation)
    {
        var spell = Teach("UNIT_TARGET", "CHANNELLED");
        enemy.Position = At(Range + 250);
        CastOnEnemy(spell);
        Step(3);

        hero.AddModifier(new Affliction(situation), enemy, null, 1);
        enemy.Position = At(Range / 2);
        Run(4);

        Assert.Contains("spell", spell.Calls);
    }

    [Theory]
    [InlineData("", "channel done")]
    [InlineData("moved", "channel broken")]
    [InlineData("stunned", "channel broken")]
    [InlineData("feared", "channel broken")]
    [InlineData("removed", "channel broken")]
    public void A_channel_runs_out_or_is_broken_and_stays_paid(string situation, string end)
    {
        var spell = Teach("NO_TARGET", "CHANNELLED");
        CastOnEnemy(spell);
        RunUntil(() => spell.Channeling);
        Run(ChannelTime - 0.2f);
        Assert.True(spell.Channeling);

        Arrange(situation, spell.Slot);
        Run(0.4f);

        Assert.Equal(["phase", "spell", end], spell.Calls);
        Assert.Equal(hero.MaxMana - ManaCost, hero.Mana);
    }

    [Fact]
    public void Who_flees_cannot_begin_a_channel()
    {
        var spell = Teach("NO_TARGET", "CHANNELLED");
        CastOnEnemy(spell);
        Arrange("feared", spell.Slot);
        Run(1);

        Assert.Equal(["phase", "interrupted"], spell.Calls);
        Assert.Equal(hero.MaxMana, hero.Mana);
        Assert.Equal(CommandResult.Disabled, CastOnEnemy(spell));
    }

    [Fact]
    public void Only_spells_that_ignore_channels_can_be_cast_during_one()
    {
        var channel = Teach("NO_TARGET", "CHANNELLED");
        var plain = Teach("NO_TARGET");
        var quick = Teach("NO_TARGET", "IGNORE_CHANNEL");
        CastOnEnemy(channel);
        RunUntil(() => channel.Channeling);

        Assert.Equal(CommandResult.Disabled, CastOnEnemy(plain));
        Assert.Equal(CommandResult.Ok, CastOnEnemy(quick));
        Assert.Contains("spell", quick.Calls);
        Assert.True(channel.Channeling);
    }

    [Fact]
    public void A_blocked_spell_is_paid_but_does_nothing()
    {
        var spell = Teach("UNIT_TARGET");
        enemy.Items.Give(ItemDef.Get("item_sphere"));

        CastOnEnemy(spell);
        Run(1);

        Assert.Equal(["phase", "interrupted"], spell.Calls);
        Assert.Equal(hero.MaxMana - ManaCost, hero.Mana);
        Assert.True(enemy.Items.Bag[0]!.CooldownLeft > 0);
    }

    [Fact]
    public void Charges_come_back_one_restore_time_apart()
    {
        var raw = Json.Parse("""{ "AbilityCharges": "3", "AbilityChargeRestoreTime": "10" }""");
        var slot = new AbilitySlot(hero, new AbilityDef("charged", raw));
        slot.SetLevel(1);
        for (int i = 0; i < 3; i++)
            slot.StartCooldown(0);

        Assert.Equal((0, 10, false), (slot.AbilityCharges, slot.CooldownLeft, slot.IsReady));
        Assert.Equal(10, slot.CooldownLength);
        Run(25);
        Assert.Equal((2, 0, true), (slot.AbilityCharges, slot.CooldownLeft, slot.IsReady));
        Run(5.1f);
        Assert.Equal(3, slot.AbilityCharges);
    }

    [Theory]
    [InlineData("antimage", "antimage_counterspell")]
    [InlineData("lina", "lina_flame_cloak")]
    public void A_spell_without_a_cast_point_still_shows_its_animation(string name, string ability)
    {
        var caster = Hero(name, level: 10);
        caster.HasScepter = true;
        var slot = Learn(caster, ability);
        RunUntil(() => caster.Activity == Activities.Idle);
        Assert.Equal(CommandResult.Ok, caster.Controller!.Execute(GameCommand.Cast(caster.Abilities.IndexOf(slot))));
        Assert.Equal(slot.Def.CastAnimation, caster.Activity);
    }

    private CommandResult CastOnEnemy(Spell spell) =>
        hero.Controller!.Execute(GameCommand.Cast(hero.Abilities.IndexOf(spell.Slot), target: enemy.Id)).Result;

    private Spell Teach(params string[] behaviour)
    {
        var raw = Json.Parse($$"""
            {
              "AbilityBehavior": "{{string.Join(" | ", behaviour.Select(flag => "KELVO_ABILITY_BEHAVIOR_" + flag))}}",
              "AbilityUnitTargetTeam": "KELVO_UNIT_TARGET_TEAM_ENEMY", "AbilityCastRange": "{{Range}}", "AbilityCastPoint": "{{CastPoint}}",
              "AbilityManaCost": "{{ManaCost}}", "AbilityCooldown": "{{Cooldown}}", "AbilityChannelTime": "{{ChannelTime}}"
            }
            """);
        var spell = new Spell();
        spell.Slot = new AbilitySlot(hero, new AbilityDef("spell", raw), _ => spell);
        spell.Slot.SetLevel(1);
        hero.Abilities.Add(spell.Slot);
        return spell;
    }

    private void Arrange(string situation, AbilitySlot slot)
    {
        if (situation.Length == 0)
            return;
        Action arrange = situation switch
        {
            "unlearned" => () => slot.SetLevel(0),
            "removed" => () => hero.RemoveAbility(slot),
            "dead" => () => Kill(hero),
            "no mana" => () => hero.Mana = 1,
            "moved" => () => hero.Controller!.Execute(GameCommand.MoveTo(At(2000))),
            "target far away" => () => enemy.Position = At(Range + 600),
            "target invulnerable" => () => enemy.Invulnerable = true,
            "target immune" => () => new TestModifier { Immune = true }.On(enemy),
            "target an ally" => () => enemy.Team = hero.Team,
            "target dead" => () => Kill(enemy),
            _ => () => hero.AddModifier(new Affliction(situation), enemy, null, 5),
        };
        arrange();
    }

    private sealed class Affliction(string kind) : Modifier
    {
        public override bool Stunned => kind == "stunned";
        public override bool Silenced => kind == "silenced";
        public override bool Rooted => kind == "rooted";
        public override bool Muted => kind == "muted";
        public override bool Feared => kind == "feared";
        public override Unit? TauntTarget => kind == "taunted" ? Caster : null;
    }

    private sealed class Spell : AbilityLogic
    {
        public readonly List<string> Calls = [];
        public bool Refuses;

        public override bool NeedsTarget => Def.Is(AbilityBehavior.UnitTarget);

        public override bool CastFiltered => Refuses;

        public override bool TargetFilter(Unit target) => !target.IsDebuffImmune;

        public override void OnPhaseStart() => Calls.Add("phase");

        public override void OnPhaseInterrupted() => Calls.Add("interrupted");

        public override void OnSpellStart() => Calls.Add("spell");

        public override void OnChannelFinish(bool interrupted) => Calls.Add(interrupted ? "channel broken" : "channel done");
    }
}
