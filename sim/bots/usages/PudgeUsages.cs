namespace Kelvo.Sim;

/// <summary>Throws the hook where its target will be, when nothing will stand in the way.</summary>
[BotUsage("pudge_meat_hook")]
public sealed class PudgeMeatHookUsage : Usage
{
    private const float ReachMargin = 200;
    private const float WidthMargin = 50;
    private const int MostEnemiesInLane = 2;

    protected override bool Suits(Unit enemy) =>
        Affects(enemy) && enemy.LooksLikeHero && BotIllusions.Of(enemy) != Likeness.Illusion && ClearAim(enemy) is not null;

    protected override int Score() => Mode switch
    {
        BotMode.Laning when !Brain.DangerForMe => Hook(LaneVictim(), Opportune),
        BotMode.Attack => Hook(Suitable(Foe), Strong),
        BotMode.DefendAlly when Foe?.DistanceFrom(Brain.Team.HomePoint) < Me.DistanceFrom(Brain.Team.HomePoint) + 300 =>
            Hook(Suitable(Foe), Strong),
        _ => 0,
    };

    private int Hook(Unit? enemy, int score) => enemy is null ? 0 : At(ClearAim(enemy), score);

    /// <summary>A hero whom the own side can punish, unless a whole group would come after it.</summary>
    private Unit? LaneVictim()
    {
        using var enemies = Brain.NearbyEnemyHeroes(CastRange);
        if (enemies.Count > MostEnemiesInLane)
            return null;

        return NearestSuitable(CastRange, static (brain, enemy) => enemy is HeroUnit && brain.DangerFor(enemy, except: brain.Hero));
    }

    private Vector3 WhereHookMeets(Unit unit)
    {
        float seconds = CastPoint + (Me.DistanceTo(unit) / MathF.Max(1, V("hook_speed")));
        return BotHistory.Predict(unit, seconds, seconds);
    }

    private Vector3? ClearAim(Unit target)
    {
        float reach = CastRange - ReachMargin;
        if (Me.DistanceTo(target) > reach)
            return null;

        var aim = WhereHookMeets(target);
        foreach (var other in Unit.All)
        {
            if (other != target && other != Me && other.WithinRadius(aim, reach) && Blocks(other, aim))
                return null;
        }

        return aim;
    }

    private bool Blocks(Unit other, Vector3 aim) =>
        other is { IsAlive: true, Invulnerable: false, OutOfGame: false } && UnitFilter.KindOf(other) is TargetType.Hero or TargetType.Creep
        && WhereHookMeets(other) is var met && Me.DistanceFrom(met) <= Me.DistanceFrom(aim)
        && BotGeometry.SegmentDistance(met, Me.Position, aim) <= V("hook_width") + WidthMargin;
}

/// <summary>Rots while the prey is close or on the hook, and as a last resort when nobody comes to help.</summary>
[BotUsage("pudge_rot")]
public sealed class PudgeRotUsage : Usage
{
    protected override int Score() => Mode switch
    {
        BotMode.Attack =>
            If(
                Foe is { IsAlive: true, Invulnerable: false } prey
                    && (prey.Find<HookedModifier>() is not null || Me.DistanceTo(prey) <= V("rot_radius")),
                Useful),
        BotMode.Retreat => If(BotBrain.LowHealth(Me) && BotBrain.InDanger(Me) && Brain.HeroesAttackingMe() > 0 && !HelpIsNear(), Opportune),
        _ => 0,
    };

    private bool HelpIsNear()
    {
        foreach (var other in Brain.Team.Bots)
        {
            if (other.Mode == BotMode.DefendAlly && other.DefendAlly == Me && other.Hero.IsAlive && other.Hero.DistanceTo(Me) < 700)
                return true;
        }

        return false;
    }
}

/// <summary>Seizes the prey while the rot is on.</summary>
[BotUsage("pudge_dismember")]
public sealed class PudgeDismemberUsage : Usage
{
    protected override float ClaimSeconds => V("AbilityChannelTime");

    protected override int Score() =>
        Mode == BotMode.Attack && Affects(Foe) && !Foe.IsStunned && Me.Find<RotAura>() is not null ? On(Foe, Useful) : 0;
}

/// <summary>Raises the shield under heavy fire.</summary>
[BotUsage("pudge_flesh_heap")]
public sealed class PudgeFleshHeapUsage : Usage
{
    protected override int Score() => If(BotHistory.TimeToDie(Me) < 6, Strong);
}
