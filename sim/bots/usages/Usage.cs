using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

/// <summary>Registers a <see cref="Usage"/> for the named ability.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class BotUsageAttribute(string name, params object[] arguments) : BehaviourAttribute(name, arguments);

/// <summary>
/// A bot's judgement of one of its abilities: how much it wants to cast it now, and on what. Without one it is never cast.
/// </summary>
public abstract class Usage
{
    public const int Opportune = 1;
    public const int Useful = 2;
    public const int Strong = 3;

    /// <summary>How many creeps an area spell must hit to be worth its mana.</summary>
    protected const int Wave = 4;

    /// <summary>How far beyond its range a bot steps to interrupt a channel.</summary>
    protected const float InterruptSlack = 200;

    /// <summary>How far it steps for its prey. Whatever is farther away it follows by its mode, which also looks out for others.</summary>
    protected const float LongestStep = 200;

    private static readonly Dictionary<string, (Type Type, BotUsageAttribute Attribute)> Registry =
        TypeScan.Marked<Usage, BotUsageAttribute>(typeof(Usage).Assembly).ToDictionary(entry => entry.Attribute.Name);

    private Vector3? point;

    protected BotBrain Brain { get; private set; } = null!;
    protected AbilitySlot Slot { get; private set; } = null!;

    /// <summary>The unit chosen by the last <see cref="Consider"/>.</summary>
    protected Unit? Target { get; private set; }

    protected HeroUnit Me => Brain.Hero;
    protected BotMode Mode => Brain.Mode;

    /// <summary>The enemy of the bot's fighting mode, or else what it is hitting.</summary>
    protected Unit? Foe => Brain.AttackTarget;

    protected float CastRange => Slot.CastRange;
    protected float CastPoint => Slot.Def.CastPoint(Slot.ValueLevel, Me);

    /// <summary>For how many seconds teammates should leave the target to this spell.</summary>
    protected virtual float ClaimSeconds => 0;

    /// <summary>The abilities that have a usage.</summary>
    public static IEnumerable<string> Names => Registry.Keys;

    public static Usage? Create(BotBrain brain, AbilitySlot slot)
    {
        if (!Registry.TryGetValue(slot.Def.Name, out var entry))
            return null;

        var usage = entry.Attribute.Construct<Usage>(entry.Type);
        usage.Brain = brain;
        usage.Slot = slot;
        return usage;
    }

    /// <summary>0 for not now, else <see cref="Opportune"/> to <see cref="Strong"/>. For a toggle, anything above 0 means on.</summary>
    public int Consider()
    {
        Target = null;
        point = null;
        return Score();
    }

    /// <summary>The cast that the last <see cref="Consider"/> decided on.</summary>
    public virtual BotOrder Execute()
    {
        if (Target is not null)
            Claim(Target, ClaimSeconds);

        return new BotOrder(Slot, Target, point);
    }

    protected static int If(bool wanted, int score) => wanted ? score : 0;

    protected abstract int Score();

    protected float V(string key) => Slot.Value(key);

    /// <summary>Aims at a unit; 0 without one.</summary>
    protected int On(Unit? target, int score) => If((Target = target) is not null, score);

    /// <summary>Aims at the ground; 0 without a point.</summary>
    protected int At(Vector3? aim, int score) => If((point = aim) is not null, score);

    protected void Claim(Unit enemy, float seconds)
    {
        if (enemy is HeroUnit && seconds > 0)
            Brain.Team.MarkDisabled(enemy, SimTime.Now + seconds);
    }

    /// <summary>A visible enemy that this spell would affect.</summary>
    protected bool Affects([NotNullWhen(true)] Unit? unit, float range = float.PositiveInfinity) =>
        unit is { OutOfGame: false, Invulnerable: false } and (HeroUnit or IllusionUnit or CreepUnit) && Brain.IsVisibleEnemy(unit)
        && Me.DistanceTo(unit) <= range && (!unit.IsMagicImmune || Slot.Def.PiercesDebuffImmunity)
        && (Slot.Logic is not { NeedsTarget: true } logic || logic.TargetFilter(unit));

    /// <summary>An enemy hero that this spell would affect and that the bots take to be the real one.</summary>
    protected bool IsValidHero([NotNullWhen(true)] Unit? unit, float range = float.PositiveInfinity) =>
        Affects(unit, range) && BotIllusions.TakenForReal(unit);

    /// <summary>A valid hero that nothing hinders yet and no teammate has claimed.</summary>
    protected bool IsFreeToDisable([NotNullWhen(true)] Unit? unit) =>
        IsValidHero(unit) && !unit.DisabledOrSlowed && !Brain.DisableClaimed(unit);

    /// <summary>Which enemies <see cref="Suitable"/>, <see cref="NearestSuitable"/> and <see cref="CountSuitable"/> accept.</summary>
    protected virtual bool Suits(Unit enemy) => IsValidHero(enemy);

    protected Unit? Suitable(Unit? enemy, float range = float.PositiveInfinity) =>
        enemy is not null && Me.DistanceTo(enemy) <= range && Suits(enemy) ? enemy : null;

    protected Unit? NearestSuitable(float range) => NearestSuitable(range, static (_, _) => true);

    protected Unit? NearestSuitable(float range, Func<BotBrain, Unit, bool> condition)
    {
        using var enemies = Brain.NearbyEnemyHeroes(range);
        foreach (var enemy in enemies)
        {
            if (Suits(enemy) && condition(Brain, enemy))
                return enemy;
        }

        return null;
    }

    protected int CountSuitable(float range)
    {
        using var enemies = Brain.NearbyEnemyHeroes(range);
        int count = 0;
        foreach (var enemy in enemies)
            count += Suits(enemy) ? 1 : 0;

        return count;
    }

    /// <summary>The attacker of the ally that the bot defends, while that ally is in danger.</summary>
    protected Unit? DeadlyHunter(float range = float.PositiveInfinity) =>
        Suitable(Foe, range) is { } hunter && Brain.VictimInDanger(hunter) ? hunter : null;

    /// <summary>An enemy hero whose channel this spell could still break.</summary>
    protected Unit? Channeller(float range, float delay = 0) =>
        Brain.ChannelingEnemy(range + InterruptSlack, CastPoint + delay) is { } enemy && IsValidHero(enemy) ? enemy : null;

    /// <summary>Where an area spell would hit a whole wave of enemy creeps, if there is mana to spare.</summary>
    protected Vector3? WaveCenter(float range, float radius)
    {
        if (!Brain.SpareMana)
            return null;

        using var spots = RentedList<Vector3>.Rent();
        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (creep.WithinRadius(Me.Position, range + radius) && Affects(creep))
                spots.Add(creep.Position);
        }

        return BotGeometry.Centroid(spots, radius) is (var center, >= Wave) ? center : null;
    }
}
