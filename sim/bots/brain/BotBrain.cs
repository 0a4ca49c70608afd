namespace Kelvo.Sim;

/// <summary>
/// Plays the hero on whose object it sits. A few times a second it weighs a desire for every <see cref="BotMode"/>; ten times a second it
/// casts an ability or does what the strongest mode asks for. It sees only what its team sees.
/// </summary>
public sealed partial class BotBrain : SimComponent
{
    private const float ActInterval = 0.15f;
    private const float ThinkInterval = 0.1f;
    private const float ScriptNotice = 1400;

    /// <summary>A <see cref="BotDifficulty"/>; set before the first step.</summary>
    public int Difficulty = (int)BotDifficulty.Medium;

    /// <summary>Set before the first step.</summary>
    public BotRole Role = BotRole.MidLane;

    private HeroUnit me = null!;
    private HeroController controller = null!;
    private BotTeam team = null!;
    private BotSkills skills = null!;
    private BotShopper shopper = null!;
    private BotItemUse itemUse = null!;
    private HeroScript? script;
    private Cadence choosingMode;
    private Cadence acting;
    private Cadence thinking;

    public HeroUnit Hero => me;
    public BotTeam Team => team;
    public BotDifficulty Diff => (BotDifficulty)Math.Clamp(Difficulty, 0, (int)BotDifficulty.Unfair);
    public bool Core => Role is BotRole.SafeLane or BotRole.OffLane or BotRole.MidLane;

    /// <summary>The lane of its role, or another that a person has left to it.</summary>
    public BotLane? Lane { get; internal set; }

    public bool Busy => deferred is not null || me.Orders.IsCasting || controller.HasPendingCast;

    /// <summary>Where the bot is walking to and since when; null once it has arrived or does something else.</summary>
    public (Vector3 Point, float Since)? Journey { get; private set; }

    /// <summary>Where and when an enemy hero that the team could not see last hit this one.</summary>
    public (Vector3 Position, float At) UnseenAttacker { get; private set; } = (default, float.NegativeInfinity);

    internal BotShopper Shopper => shopper;

    /// <summary>Null for a hero without a script, for a passive bot, which casts nothing, and while abilities rest.</summary>
    internal HeroScript? Script => Diff == BotDifficulty.Passive || UsageBlocked ? null : script;

    protected override SimPhase Phase => SimPhase.Think;

    public override void SimTick()
    {
        team.Think();
        NeutralItems.BotThink(me);
        BotIllusions.Update();
        BotHistory.Update();
        RunDeferred();
        if (!me.IsAlive)
        {
            ConsiderBuyback();
            return;
        }

        diedAt = null;
        UpdateUsageWindow();
        if (choosingMode.Due(0.2f, 0.4f))
            UpdateMode();

        if (acting.Due(ActInterval))
            Act();

        if (thinking.Due(ThinkInterval) && !Busy && !HeroThink() && !UseAbilities())
            ModeThink();
    }

    protected override void OnCreate() => me = Object.Get<HeroUnit>()!;

    protected override void OnStart()
    {
        controller = me.Controller!;
        team = BotTeam.For(me.Team);
        team.Bots.Add(this);
        Lane = team.LaneForRole(Role);
        script = HeroScript.Create(this);
        skills = new BotSkills(me, script);
        shopper = new BotShopper(this);
        itemUse = new BotItemUse(this);
        CreateModes();
        Unit.AnyDamaged += OnAnyDamaged;
        controller.SpellUsed += OnOwnSpell;

        // An idle swing at a healthy creep would cost the next last hit.
        me.Orders.autoAcquire = false;
        choosingMode.Delay(SimRandom.Range(0, 0.4f));
        if (Diff == BotDifficulty.Unfair)
        {
            me.GoldBonusPct = BotConst.UnfairGoldBonusPct;
            me.XpBonusPct = BotConst.UnfairXpBonusPct;
        }
    }

    protected override void OnDestroy()
    {
        Unit.AnyDamaged -= OnAnyDamaged;
        controller?.SpellUsed -= OnOwnSpell;
        team?.Bots.Remove(this);
        me.Orders.autoAcquire = true;
    }

    private bool HeroThink() => Script?.Think(NearestEnemyHero(ScriptNotice)) == true;

    private void Act()
    {
        skills.Learn();
        shopper.Shop();
        if (!Busy && !UsageBlocked && !warding.UseWards())
            Defer(itemUse.Choose());

        UseGlyph();
    }

    private void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (victim == me && amount > 0 && damage.Attacker is HeroUnit attacker && !Sees(attacker))
            UnseenAttacker = (attacker.Position, SimTime.Now);
    }
}
