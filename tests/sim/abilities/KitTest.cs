namespace Kelvo.Sim.Tests;

/// <summary>Casts abilities at sturdy dummies, without regeneration, and keeps a log of the damage.</summary>
public abstract class KitTest : SimTest
{
    /// <summary>A level that stands for an ability's highest.</summary>
    protected const int Last = 99;

    private readonly List<(Unit Victim, DamageInfo Damage)> blows = [];

    protected KitTest()
    {
        HeroDemo.Regen = false;
        Hero("sniper", Team.Neutral, 50_000).AddModifier(new Scribe(blows), null, null, -1);
    }

    public static TheoryData<int> Levels => [1, Last];

    /// <summary>A ranged hero, so that it blocks nothing, with health enough for anything.</summary>
    protected static HeroUnit Dummy(float x, float z = 0, Team team = Team.Dire)
    {
        var dummy = Hero("lina", team, x, z);
        new TestModifier { Health = 20_000, Persistent = true }.On(dummy);
        dummy.RestoreFull();
        return dummy;
    }

    /// <summary>Casts with mana and cooldown taken care of, and steps until the cast point is over.</summary>
    protected void Cast(AbilitySlot slot, Unit? target = null, Vector3? point = null)
    {
        Assert.True(Begin(slot, target, point), $"{slot.Def.Name} was refused.");
        RunUntil(() => slot.Owner!.Orders is not { IsCasting: true, IsChanneling: false });
    }

    protected static bool Begin(AbilitySlot slot, Unit? target, Vector3? point)
    {
        var hero = slot.Owner!;
        slot.EndCooldown();
        hero.Mana = MathF.Max(hero.Mana, slot.ManaCost);
        return point is { } at ? hero.Controller!.TryCastAt(slot, at, target) : hero.Controller!.TryCast(slot, default, target);
    }

    /// <summary>The blows of an ability, or the attacks, that reached the victim.</summary>
    protected List<DamageInfo> Blows(Unit victim, AbilitySlot? slot) =>
        [.. blows.Where(blow => blow.Victim == victim && blow.Damage.Ability == slot).Select(blow => blow.Damage)];

    /// <summary>Checks what an ability dealt in all, before the victim's resistances.</summary>
    protected void AssertDealt(float expected, Unit victim, AbilitySlot slot) =>
        Assert.Equal(expected, Blows(victim, slot).Sum(blow => blow.Amount), 0.1f);

    /// <summary>Checks for how long a state that holds now goes on.</summary>
    protected void AssertLasts(float seconds, Func<bool> state)
    {
        Assert.True(state());
        Assert.Equal(seconds, RunUntil(() => !state(), seconds + 1), 2.5f * SimTime.Dt);
    }

    protected static void AssertSpeed(float changePct, Unit unit) =>
        Assert.Equal(unit.BaseMoveSpeed * (1 + changePct / 100), unit.MoveSpeed, 0.1f);

    private sealed class Scribe(List<(Unit, DamageInfo)> log) : Modifier
    {
        public override void OnCreated() => ListenDamaged((victim, d, _) => log.Add((victim, d)));
    }
}
