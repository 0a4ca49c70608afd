/*
 * Collects in Found the moments at which bots of a headless match act foolishly, and keeps three
 * shares about company and tower defence. It learns from two sources: EachSecond compares each bot
 * with its state a second ago, and static events report deaths, damage and spells as they happen.
 * What a bot did before is kept in its Habits, and a Streak decides when something has been
 * repeated often enough to note. EachSecond has to be called once per game second, since standing
 * time is counted in calls. Dispose must follow, or the static events keep the watch alive and
 * calling.
 */
namespace Kelvo.Bench;

/// <summary>Notes what makes bots look foolish to somebody who watches them, however good the averages are.</summary>
internal sealed class FollyWatch : IDisposable
{
    public const string Turning = "turns 8 times in 20 s between fleeing and staying";
    public const string Wavering = "is the 15th of its team in 40 s to change its mind about the boss";
    public const string StandingAbout = "stands on one spot for 20 s without a reason";
    public const string Absent = "is healthy and elsewhere when its main building falls";
    public const string FarHit = "hits somebody who has escaped";
    public const string HealthyReturn = "takes a scroll home with more than three quarters of its health, nobody near and nothing to fetch";
    public const string Dithering = "turns round 10 times in 20 s with nobody near and hits nothing";

    private const float SpotRadius = 50;
    private const int LongestStand = 20;
    private const float NearEnemy = 2000;
    private const float DefenderRadius = 1800;
    private const float HomeRadius = 3500;
    private const float HealthyPct = 60;
    private const float UnhurtPct = 75;

    /// <summary>A target may walk away during the cast point. Nobody walks this far.</summary>
    private const float EscapeDistance = 950;

    private readonly HeadlessMatch match;
    private readonly Dictionary<Unit, Habits> habits;
    /// <summary>
    /// One for each team and not for each bot, because the count is of changes of mind in the whole
    /// team.
    /// </summary>
    private readonly Dictionary<Team, Streak> doubts = new() { [Team.Radiant] = new(15, 40), [Team.Dire] = new(15, 40) };

    public FollyWatch(HeadlessMatch match)
    {
        this.match = match;
        // The lambda names Unit as its return type to make that the key, so that event handlers
        // can look up whatever attacker they are given.
        habits = match.Bots.ToDictionary(Unit (bot) => bot.Hero, bot => new Habits(bot));
        Unit.AnyDied += OnDied;
        Unit.AnyDamaged += OnDamaged;
        HeroController.AnySpellUsed += OnSpell;
    }

    public List<string> Found { get; } = [];

    /// <summary>The seconds that heroes lived in minutes 8 to 14, and how many of them near an enemy hero.</summary>
    public MatchResult.Share Company { get; private set; } = new(0, 0);

    /// <summary>The outer towers that have fallen, and how many of them with a defender near.</summary>
    public MatchResult.Share DefendedTowers { get; private set; } = new(0, 0);

    /// <summary>The same without those that a wave finished alone after an earlier siege.</summary>
    public MatchResult.Share DefendedFromHeroes { get; private set; } = new(0, 0);

    public void EachSecond()
    {
        foreach (var habit in habits.Values)
        {
            var bot = habit.Bot;
            var before = habit.Mode;
            // A dead bot has the mode None, and changes from or to None are skipped. So neither
            // dying nor coming back counts as a change of mind.
            habit.Mode = bot.Hero.IsAlive ? bot.Mode : BotMode.None;
            if (before != BotMode.None && habit.Mode != BotMode.None)
                NoteChange(habit, before);

            // Compared with == so that one long stand is noted once, at its 20th second, and not
            // again each second after. The opening half minute is left out.
            if (habit.StandsFor() == LongestStand && match.Minutes > 0.5f)
                Note(bot.Hero, StandingAbout);

            // The order matters. WalksBack goes first because it stores the position each second,
            // and Reaches goes last because asking it records a reversal.
            if (habit.WalksBack() && match.Minutes > 0.5f && !HeroNear(bot.Hero, NearEnemy, enemies: true) && habit.Reversals.Reaches())
                Note(bot.Hero, Dithering);

            // Dead heroes add nothing to either side of the share.
            if (match.Minutes is > 8 and < 14 && bot.Hero.IsAlive)
                Company = Company.With(HeroNear(bot.Hero, NearEnemy, enemies: true));
        }
    }

    public void Dispose()
    {
        Unit.AnyDied -= OnDied;
        Unit.AnyDamaged -= OnDamaged;
        HeroController.AnySpellUsed -= OnSpell;
    }

    private void NoteChange(Habits habit, BotMode before)
    {
        var hero = habit.Bot.Hero;
        // True when exactly one of the two modes is Retreat. From Retreat to Attack is a turn,
        // from Attack to DefendAlly is not.
        bool turned = before == BotMode.Retreat != (habit.Mode == BotMode.Retreat);
        if (turned && habit.Turns.Reaches())
            Note(hero, Turning);

        bool doubted = before == BotMode.Roshan != (habit.Mode == BotMode.Roshan);
        // The note names the hero whose change filled the count, though others of the team made
        // most of the changes.
        if (doubted && doubts[hero.Team].Reaches())
            Note(hero, Wavering);
    }

    /// <summary>
    /// The first comparison asks for the same team, and enemies turns the answer round. With
    /// enemies false a living bot would find itself if asked about its own hero; only the tower
    /// check asks that way.
    /// </summary>
    private bool HeroNear(Unit unit, float radius, bool enemies) => match.Bots.Any(bot =>
        bot.Hero.IsAlive && bot.Hero.Team == unit.Team != enemies && bot.Hero.DistanceTo(unit) < radius);

    private void OnDied(Unit victim, DamageInfo blow)
    {
        if (victim is BuildingUnit { Kind: BuildingKind.Tower, Tier: 1 })
        {
            // Judged at the moment of the fall: a living hero of the tower's own team within 1800
            // units.
            bool defended = HeroNear(victim, DefenderRadius, enemies: false);
            DefendedTowers = DefendedTowers.With(defended);
            // With no attacking hero near, the tower counts in DefendedTowers only.
            if (HeroNear(victim, DefenderRadius, enemies: true))
                DefendedFromHeroes = DefendedFromHeroes.With(defended);
        }

        if (victim is not BuildingUnit { Kind: BuildingKind.Ancient })
            return;

        foreach (var bot in match.Bots)
        {
            // These modes excuse a bot for being away. Others are noted if they have over 60%
            // health and are more than 3500 units off.
            bool busyWithWar = bot.Mode is BotMode.Attack or BotMode.DefendAlly or BotMode.Retreat || bot.Mode.IsSiege();
            if (bot.Hero.Team == victim.Team && bot.Hero.IsAlive && bot.Hero.Health > HealthyPct / 100 * bot.Hero.MaxHealth
                && bot.Hero.DistanceTo(victim) > HomeRadius && !busyWithWar)
            {
                Note(bot.Hero, Absent);
            }
        }
    }

    private void OnDamaged(Unit victim, DamageInfo blow, float amount)
    {
        // A hit by the hero itself gives its walking to and fro a purpose, so the count of
        // reversals starts again.
        if (blow.Attacker is { } attacker && habits.TryGetValue(attacker, out var habit))
            habit.Reversals.Restart();
    }

    private void OnSpell(Unit caster, AbilitySlot slot, Unit? target)
    {
        // A scroll counts as a trip home when its aim lies within the fountain radius of the
        // team's home point.
        if (slot.Def.Name == ItemNames.TpScroll && slot.Logic?.AimWorld is { } aim
            && KelvoUnits.Flat(aim, BotTeam.For(caster.Team).HomePoint) < BotBrain.FountainRadius && !HasReasonToGoHome(caster))
        {
            Note(caster, HealthyReturn);
        }

        // Only spells that need a target and go to an enemy can be judged by distance. A slot
        // without Logic drops out here too.
        if (target is null || !caster.IsEnemy(target) || slot.Logic?.NeedsTarget != true)
            return;

        // With a cast range of 600 the note comes beyond 1550 units. A range of zero gives nothing
        // to compare and is passed over.
        float range = slot.CastRange;
        if (range > 0 && caster.DistanceTo(target) > range + EscapeDistance)
            Note(caster, $"{FarHit} with {slot.Def.Name}");
    }

    /// <summary>
    /// Low health, something waiting in the stash, or an enemy hero within 2000 units; one of them
    /// is enough.
    /// </summary>
    private bool HasReasonToGoHome(Unit hero) => hero.Health <= UnhurtPct / 100 * hero.MaxHealth
        || hero is HeroUnit { Items.StashEmpty: false } || HeroNear(hero, NearEnemy, enemies: true);

    private void Note(Unit unit, string what) => Found.Add(OddityWatch.Describe(unit, what, match.Minutes));

    /// <summary>What one bot has been doing.</summary>
    private sealed class Habits(BotBrain bot)
    {
        public readonly BotBrain Bot = bot;
        public readonly Streak Turns = new(8, 20);
        public readonly Streak Reversals = new(10, 20);
        public BotMode Mode;

        private Vector3 spot;
        private int secondsOnSpot;
        private Vector3 place;
        private Vector3 way;

        /// <summary>Whoever fights, casts, rests at home or heals has a reason.</summary>
        public int StandsFor()
        {
            var hero = Bot.Hero;
            bool busy = !hero.IsAlive || hero.Orders.Target is not null || hero.Orders.IsCasting || hero.Orders.IsChanneling
                || Bot.NearOwnFountain;
            // Measured from where the stand began, not from the last second, so a slow drift also
            // ends it after 50 units. Being busy sets the count back to 0 as well.
            bool stays = !busy && KelvoUnits.Flat(hero.Position, spot) < SpotRadius;
            spot = stays ? spot : hero.Position;
            secondsOnSpot = stays ? secondsOnSpot + 1 : 0;
            return secondsOnSpot;
        }

        /// <summary>Whether the last second led back from where the one before went.</summary>
        public bool WalksBack()
        {
            // A negative product means a turn of more than 90 degrees: (3, 0, 0) followed by (-2,
            // 0, 1) gives -6. A second without movement gives 0, so walking, pausing and walking
            // back is no reversal.
            var before = way;
            way = Bot.Hero.Position - place;
            place = Bot.Hero.Position;
            return Vector3.Dot(before, way) < 0;
        }
    }

    /// <summary>Tells when something has happened so many times within so many seconds, and then starts afresh.</summary>
    private sealed class Streak(int times, float seconds)
    {
        private readonly Queue<float> moments = [];

        public bool Reaches()
        {
            // The new moment goes in first, so the loop below cannot empty the queue and Peek has
            // something to look at.
            moments.Enqueue(SimTime.Now);
            while (moments.Peek() < SimTime.Now - seconds)
                moments.Dequeue();

            // For Turns, with 8 times in 20 s, the eighth call answers true if the first is no
            // more than 20 s old. Restart then makes the next report need eight new ones.
            if (moments.Count < times)
                return false;

            Restart();
            return true;
        }

        public void Restart() => moments.Clear();
    }
}
