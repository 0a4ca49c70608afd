using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Kelvo.Sim;

// What wakes a neutral creep and whom it then fights.
public sealed partial class NeutralAI
{
    public const float AlertRadius = 500;
    public const float AlertTime = 2;
    public const float ProximityDay = 160;

    /// <summary>Everybody who can wake a camp, gathered once a step for all creeps.</summary>
    private static readonly List<(Vector3 Position, Unit Unit)> wakers = [];

    private static int wakersTick = -1;

    public Unit? AlertTarget;

    private float alertUntil;

    private Unit? ValidAlert => SimTime.Now < alertUntil && AlertTarget is { IsAlive: true } ? AlertTarget : null;

    /// <summary>Alerts the neutral creeps around a victim to its attacker.</summary>
    public static void CallForHelp(Unit victim, Unit attacker)
    {
        foreach (var mate in Unit.All)
        {
            if (mate.Team == victim.Team && mate.IsAlive && mate.DistanceTo(victim) <= AlertRadius)
                Of(mate)?.HearOf(attacker);
        }
    }

    [ClearAtWorldStart]
    private static void ResetSenses()
    {
        wakers.Clear();
        wakersTick = -1;
    }

    [SubscribeOnce]
    private static void ListenToDamage() => Unit.AnyDamaged += OnAnyDamaged;

    private static void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (victim.Team == Team.Neutral && damage.Attacker is { IsAlive: true } attacker && victim.IsEnemy(attacker))
            CallForHelp(victim, attacker);
    }

    private static void RefreshWakers()
    {
        if (wakersTick == SimTime.Tick)
            return;

        wakersTick = SimTime.Tick;
        wakers.Clear();
        foreach (var other in Unit.All)
        {
            if (other is { Team: Team.Radiant or Team.Dire, IsAlive: true } and not (WardUnit or BuildingUnit)
                && other.Def?.WakesNeutrals != false)
            {
                wakers.Add((other.Position, other));
            }
        }
    }

    private void HearOf(Unit attacker)
    {
        if (attacker.Invisible || attacker.Untargetable || attacker.AttackImmune)
        {
            WantsToFlee |= IsCamped;
        }
        else if (unit.IsEnemy(attacker) && (IsCamped || unit.DistanceTo(attacker) <= unit.AcquisitionRange))
        {
            SetAlert(attacker);
        }
    }

    private void SetAlert(Unit attacker)
    {
        if (ValidAlert is not { } current || current == attacker || unit.DistanceTo(current) > unit.DistanceTo(attacker))
        {
            AlertTarget = attacker;
            alertUntil = SimTime.Now + AlertTime;
        }
    }

    private bool CanTarget([NotNullWhen(true)] Unit? other) =>
        other is { IsAlive: true, Untargetable: false, AttackImmune: false, Invisible: false } && unit.IsEnemy(other) && unit.Def.CanAttack;

    private Unit? FindProximity(float radius)
    {
        RefreshWakers();
        var here = unit.Position;
        float best = KelvoUnits.U(radius) * KelvoUnits.U(radius);
        Unit? nearest = null;
        foreach (ref readonly var waker in CollectionsMarshal.AsSpan(wakers))
        {
            float distance = KelvoUnits.FlatMetresSquared(waker.Position, here);
            if (distance <= best && CanTarget(waker.Unit))
            {
                nearest = waker.Unit;
                best = distance;
            }
        }

        return nearest;
    }

    /// <summary>Whoever raised the alarm; else the nearest that attacks this creep; else the nearest in reach.</summary>
    private Unit? PickTarget()
    {
        if (ValidAlert is { } alert && CanTarget(alert))
            return alert;

        Nearest<Unit> attacker = new();
        Nearest<Unit> bystander = new(unit.AcquisitionRange);
        foreach (var other in Unit.All)
        {
            if (other.Team == unit.Team || other is WardUnit)
                continue;

            float distance = unit.DistanceTo(other);
            if (NeutralAbility.AttackTargetOf(other) == unit && CanTarget(other))
            {
                attacker.Offer(other, distance);
            }
            else if (distance < bystander.Distance && other is not BuildingUnit && CanTarget(other))
            {
                bystander.Offer(other, distance);
            }
        }

        return attacker.Found ?? bystander.Found;
    }
}
