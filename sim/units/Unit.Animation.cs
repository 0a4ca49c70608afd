using System.Runtime.InteropServices;

namespace Kelvo.Sim;

// The activity and gesture the unit plays, with the activity modifiers by which clients choose among animation variants.
public partial class Unit
{
    private const int LowHealthPct = 25;
    private const float ModsInterval = 0.1f;
    private const float StanceInterval = 0.2f;

    [SurvivesWorld]
    private static readonly List<string> modsBuffer = [];

    private string[]? explicitMods;
    private float nextModsCheck;
    private float nextStanceCheck;
    private bool aggressive;
    private bool injuredAggressive;

    public string? Activity { get; set; }
    public float ActivitySpeed { get; set; } = 1;

    /// <summary>Shared between units and snapshots; never written to.</summary>
    public string[]? ActivityMods { get; set; }

    /// <summary>Grows whenever clients must start or choose the animation anew.</summary>
    public int ActivitySeq { get; set; }

    public string? GestureActivity { get; set; }
    public string[]? GestureMods { get; set; }
    public int GestureSeq { get; set; }

    public bool BaseActivity => Activity is Activities.Idle or Activities.Run;
    public bool LowHealth => (long)Health * 100 / Math.Max(1, (long)MaxHealth) <= LowHealthPct;

    /// <summary>A stunned unit keeps its activity.</summary>
    public bool KeepsActivity => Any(ModifierTrait.KeepsActivity, static m => m.KeepsActivity);

    public void PlayActivity(string activity, float speed = 1, string[]? modifiers = null)
    {
        Activity = activity;
        ActivitySpeed = speed;
        explicitMods = modifiers;
        BuildActivityModifiers(modsBuffer);
        PublishActivityModifiers();
    }

    /// <summary>Plays an overlay on top of the activity.</summary>
    public void PlayGesture(string activity, string[]? modifiers = null)
    {
        GestureActivity = activity;
        GestureMods = modifiers;
        GestureSeq++;
    }

    /// <summary>Starts a sound that follows the unit and returns its id.</summary>
    public int PlaySound(string? sound) => SimFx.Sound(sound, Position, this);

    private static void AddOnce(List<string> into, string? name)
    {
        if (!string.IsNullOrEmpty(name) && !into.Contains(name))
            into.Add(name);
    }

    private static void AddThreshold(List<string> into, (string, float)[] table, float value)
    {
        for (int i = table.Length - 1; i >= 0; i--)
        {
            var (name, threshold) = table[i];
            if (threshold <= value)
            {
                AddOnce(into, name);
                return;
            }
        }
    }

    private void PublishActivityModifiers()
    {
        ActivityMods = Activities.Intern(CollectionsMarshal.AsSpan(modsBuffer));
        ActivitySeq++;
    }

    /// <summary>Only idling and running follow the unit's state; any other activity keeps the modifiers it started with.</summary>
    private void RefreshActivityModifiers()
    {
        float now = SimTime.Now;
        if (now >= nextStanceCheck)
        {
            nextStanceCheck = now + StanceInterval;
            UpdateAggressiveStance();
        }
        if (now < nextModsCheck || !BaseActivity)
            return;
        nextModsCheck = now + ModsInterval;
        BuildActivityModifiers(modsBuffer);
        if (ActivityMods is null || !CollectionsMarshal.AsSpan(modsBuffer).SequenceEqual(ActivityMods))
            PublishActivityModifiers();
    }

    private void BuildActivityModifiers(List<string> into)
    {
        into.Clear();
        var target = Orders.Target;
        AddSituationModifiers(into, target);
        foreach (var m in With(ModifierTrait.ActivityModifier))
            AddOnce(into, m.ActivityModifier);
        if (this is HeroUnit hero)
        {
            if (hero.HasScepter)
                AddOnce(into, Activities.ScepterModifier);
            if (SimTime.Now < hero.ReincarnateAnimUntil)
                into.Add("reincarnate");
        }

        bool showsInjury = !Any(ModifierTrait.SuppressesInjured, static m => m.SuppressesInjured);
        if (showsInjury && LooksLikeHero && LowHealth)
            into.Add("injured");
        if (Def is not null)
            AddDefinitionModifiers(into, target);
        if (showsInjury && injuredAggressive)
            into.Add("injured_aggressive");
        if (aggressive)
            into.Add("aggressive");
        foreach (string name in explicitMods ?? [])
            AddOnce(into, name);
    }

    private void AddSituationModifiers(List<string> into, Unit? target)
    {
        if (this is HeroUnit)
            into.Add("self");
        if (target is { IsAlive: true, IsHero: true, Health: > 0 } && target.Health <= target.MaxHealth * LowHealthPct / 100)
            into.Add("chase");
        if (!Orders.IsMoving)
            into.Add(Activities.StoppedModifier);
        if (this is IllusionUnit)
            into.Add("illusion");
        if (Team is Team.Radiant or Team.Dire)
            into.Add(Team.Word());
    }

    private void AddDefinitionModifiers(List<string> into, Unit? target)
    {
        AddOnce(into, Def.AnimationModifier);
        if (target is not null && Def.AttackRangeActivityModifiers is { Length: > 0 } byRange)
            AddThreshold(into, byRange, DistanceTo(target) - target.HullRadius);
        if (Def.AttackSpeedActivityModifiers is { Length: > 0 } byAttackSpeed)
            AddThreshold(into, byAttackSpeed, AttackSpeed);
        if (Def.MovementSpeedActivityModifiers is { Length: > 0 } byMoveSpeed)
            AddThreshold(into, byMoveSpeed, MathF.Floor(MoveSpeed));
    }

    private void UpdateAggressiveStance()
    {
        if (!Def.HasAggressiveStance)
        {
            aggressive = false;
            injuredAggressive = false;
        }
        else if (!LowHealth)
        {
            injuredAggressive = false;
            aggressive = BaseActivity && EnemyInStanceRange();
        }
        else
        {
            aggressive = false;
            if (BaseActivity)
                injuredAggressive = EnemyInStanceRange();
        }
    }

    private bool EnemyInStanceRange()
    {
        float radius = MathF.Max(AcquisitionRange, AttackRange + Def.AttackRangeBuffer);
        var center = Position;
        foreach (var other in All)
        {
            if (IsEnemy(other) && other.IsAlive && other.WithinRadius(center, radius) && CanPickOut(other))
                return true;
        }
        return false;
    }
}
