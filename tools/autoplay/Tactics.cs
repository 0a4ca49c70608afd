/*
 * Plays a match in short turns, each of which reads the client's state afresh and makes a few
 * gestures. PlayUntil repeats Turn, which first lets Upkeep learn and buy, then chooses between
 * waiting, going home and pushing the lane. Push and GoHome share WalkTo, and the progress field
 * tells it how long the hero has stood still. Gestures take several frames in which the game may
 * end, so GameOver is asked again between them. Successes are counted in the Tally that Upkeep
 * owns.
 */
using System.Collections;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>
/// A plain way to play: stay behind the own creeps of the middle lane, hit what is near, go home when hurt. Distances are metres.
/// </summary>
internal sealed class Tactics(MobileHud hud, Album album)
{
    private const float Reaction = 0.3f;
    private const float FleeHealth = 0.35f;
    private const float RestedHealth = 0.95f;
    private const float Stride = 9f;
    private const float Arrived = 3f;
    private const float LaneWidth = 16f;
    private const float SightRadius = 18f;
    private const float FarFromHome = 120f;
    private const float LongestStandstill = 25f;
    private const float PlentyOfMana = 0.7f;

    /// <summary>The blows that a unit may still take for the last-hit button to be pressed.</summary>
    private const float BlowsToLastHit = 1.5f;

    private const int EnemiesOfTeamfight = 3;

    /// <summary>Seconds after dusk until the light of a night has settled.</summary>
    private const float Dusk = 60f;

    private readonly Upkeep upkeep = new(hud, album);
    private readonly (Vector3 Home, Vector3 Goal) lane = LaneOf(hud.Hero.Team);
    /// <summary>
    /// Where the hero last got ahead and when. Deliberate stops renew it too, so that they do not
    /// count as being stuck.
    /// </summary>
    private (Vector3 Place, float Since) progress = (hud.HeroPos, Time.Now);
    private bool resting;
    private bool wasAlive;

    /// <summary>The button whose last press did nothing. It sits out one turn, so that the others get theirs.</summary>
    private HudAbilityButton? refused;

    /// <summary>Walks straight at the enemy's base and never turns back, which soon ends a duel.</summary>
    public bool Reckless { get; init; }

    /// <summary>
    /// The same object that Upkeep counts purchases and talents in.
    /// </summary>
    public Tally Seen => upkeep.Seen;

    public UiRect? GameOver => hud.Root.Find("GameOver");

    private HeroMirror Hero => hud.Hero;

    private Vector3 Here => hud.HeroPos;

    /// <summary>Plays until the game is over or its clock shows that many minutes.</summary>
    public IEnumerator PlayUntil(float minutes)
    {
        while (GameOver is null && GameClient.MatchTime < minutes * 60f)
        {
            yield return Turn();
            yield return new WaitRealSeconds(Reaction);
        }
    }

    /// <summary>One click on the way to the middle of the map.</summary>
    public IEnumerator StepOut() => WalkTo(lane.Goal);

    private static (Vector3 Home, Vector3 Goal) LaneOf(Team team) =>
        (MapData.Spawns[team], MapData.Spawns[team.Other()]);

    /// <summary>The name under which a picture of such a fight is kept.</summary>
    private static string SceneryOf(List<ClientEntity> enemies)
    {
        // Heroes go before buildings: three heroes beside a tower make a "teamfight", two beside
        // it a "siege".
        if (enemies.Count(enemy => enemy.Kind == EntityKind.Hero) >= EnemiesOfTeamfight)
            return "teamfight";
        return enemies.Exists(enemy => enemy.Kind == EntityKind.Building) ? "siege" : "lane";
    }

    private static float Distance(Vector3 a, Vector3 b) => (a - b).Flat().Length();

    private IEnumerator Turn()
    {
        if (!VisionMap.IsDay(GameClient.MatchTime) && GameClient.MatchTime % VisionMap.DayLength > Dusk)
            album.Take("night");

        if (GameOver is null)
            yield return upkeep.Learn();
        if (GameOver is null)
            yield return upkeep.SpendGold();

        float health = Hero.Health / Hero.MaxHealth;
        // True for the first turn after a death, since a dead hero's zero health has set resting.
        // It forces one turn of GoHome even at full health, which gives BuyScroll its chance in
        // the shop.
        bool justBack = resting && Hero.IsAlive && !wasAlive;
        wasAlive = Hero.IsAlive;
        // Two thresholds keep the hero from wavering: at half health he fights on if he was
        // fighting, but goes on resting if he was resting, until he reaches 0.95.
        resting = justBack || health < (resting ? RestedHealth : FleeHealth);
        if (GameOver is not null || Hero.Channel is not null || !Hero.IsAlive)
            yield return Wait();
        else if (Reckless)
            yield return StepOut();
        else if (resting)
            yield return GoHome();
        else
            yield return Push();
    }

    private IEnumerator Wait()
    {
        progress = (Here, Time.Now);
        yield return new WaitRealSeconds(1f);
        album.Take(Hero.IsAlive ? "channel" : "death");
    }

    private IEnumerator GoHome()
    {
        if (Hero.Items.InShop)
            yield return upkeep.BuyScroll();
        // The scroll is left alone when home is less than 120 metres off, when it is not ready, or
        // when an enemy in sight could disturb the channel.
        if (Distance(Here, lane.Home) < FarFromHome || Hero.Items.Tp is not { CooldownLeft: <= 0f, CanUse: true } || Enemies().Any())
        {
            yield return WalkTo(lane.Home);
            yield break;
        }

        yield return Hand.Tap(hud.Part("Actions/ItemButtons/Tp")!);
        album.Take("teleport");
        // The tap lands on the minimap at the share of its width and height that stands for home.
        if (Reachable(hud.Overlays, "Map").FirstOrDefault(map => map.Get<HudMinimap>() is not null) is { } map)
            yield return Hand.Tap(map.ScreenArea.Min + map.ScreenArea.Size * HudMinimap.Fraction(lane.Home));
        yield return ClosePanel(hud);
        yield return new WaitRealSeconds(1f);
        // Counted by its effect: a channel must be running a second after the taps.
        Seen.Teleports += Hero.Channel is null ? 0 : 1;
    }

    private IEnumerator Push()
    {
        List<ClientEntity> enemies = [.. Enemies()];
        var front = Front();
        // Covered means no more than 3 metres ahead of the front. If the front is 50 metres from
        // the goal, a hero at 48 is covered and one at 46 walks back.
        bool covered = Distance(Here, lane.Goal) >= Distance(front, lane.Goal) - Arrived;
        if (enemies.Count == 0 || !covered)
        {
            yield return WalkTo(front + (lane.Home - front).Normalized() * Arrived);
            yield break;
        }

        progress = (Here, Time.Now);
        var rival = enemies.Find(enemy => enemy.Kind == EntityKind.Hero);
        album.Take(SceneryOf(enemies));
        // Against creeps and buildings alone, spells wait for plenty of mana: with 300 at most,
        // more than 210. A hero is worth casting at regardless.
        if (rival is not null || Hero.Mana > Hero.MaxMana * PlentyOfMana)
            yield return CastAt(rival ?? enemies[0]);
        if (GameOver is not null)
            yield break;

        bool inReach = rival is not null && Distance(rival.ViewPos, Here) < KelvoUnits.U(Hero.AttackRange) + Arrived;
        // With a least damage of 50, a unit below 75 health counts, and the last-hit button is
        // pressed in place of the attack button.
        bool anyDoomed = enemies.Exists(enemy => enemy.Health < Hero.DamageMin * BlowsToLastHit);
        // The rival's feet must not lie under a control, or the tap would press that instead. The
        // tap itself goes a metre higher, at the figure.
        if (inReach && Hand.IsOpenGround(OnScreen(rival!.ViewPos)))
            yield return Hand.Tap(OnScreen(rival.ViewPos + Vector3.UnitY));
        else
            yield return Hand.Tap(hud.Part(anyDoomed ? "Actions/LastHit" : "Actions/Attack")!);
    }

    private IEnumerator CastAt(ClientEntity target)
    {
        // The last button that fits wins. Ultimates are kept for heroes, and mana is checked
        // against the slot's cost.
        HudAbilityButton? button = hud.AbilityButtons.LastOrDefault(button =>
            button is { Castable: true, Slot: { CooldownLeft: <= 0f, Active: false } } && button.Slot.ManaCost <= Hero.Mana
            && (target.Kind == EntityKind.Hero || !button.Slot.Def!.IsUltimate) && button != refused);
        // Cleared once the choice is made, which limits the sitting out to one cast attempt.
        refused = null;
        if (button is null)
            yield break;

        var towards = (OnScreen(target.ViewPos) - OnScreen(Here)).Normalized();
        // Aimed abilities are dragged by one button width towards the target as seen on screen: a
        // button 100 pixels wide is released 100 pixels from its centre.
        if (button.Kind is AimKind.Direction or AimKind.Point)
            yield return Hand.Drag(
                button.Rect, button.Rect.ScreenArea.Center + towards * button.Rect.ScreenArea.Width, () => album.Take("aim"));
        else
            yield return Hand.Tap(button.Rect);

        // Answer returns on a timeout as well, so the same condition is asked again below to tell
        // a cast from a refusal.
        yield return Answer(() => button.Slot.CooldownLeft > 0f || button.Slot.Active);
        if (button.Slot.CooldownLeft > 0f || button.Slot.Active)
        {
            Seen.Casts++;
            album.Take(target.Kind == EntityKind.Hero ? "duel" : "cast");
        }
        else
        {
            refused = button;
        }
    }

    private IEnumerator WalkTo(Vector3 goal)
    {
        var way = (goal - Here).Flat();
        // More than a metre from the remembered place counts as getting ahead and restarts the
        // clock, as does arriving.
        if (way.Length() < Arrived || Distance(Here, progress.Place) > 1f)
            progress = (Here, Time.Now);
        if (way.Length() < Arrived)
            yield break;

        if (Time.Now - progress.Since > LongestStandstill)
        {
            album.Take("stuck");
            Expect(false, $"Герой стоит в {Here} и не идёт в {goal}");
            // Starting the clock again keeps the error from being logged on each following turn.
            progress = (Here, Time.Now);
        }

        // When a click has not helped for a while, the next ones go to the side: something is in the way.
        float swerve = Time.Now - progress.Since > 2f ? Dice.Range(-90f, 90f) : 0f;
        // Tries points 9, 8 and so on down to 2 metres away until one is not under a control. If
        // all are covered, this turn passes without a click.
        for (float stride = Stride; stride > 1f; stride -= 1f)
        {
            var point = OnScreen(KelvoHeight.Snap(Here + way.RotatedY(swerve).ClampLength(stride)));
            if (Hand.IsOpenGround(point))
            {
                yield return Hand.Tap(point);
                break;
            }
        }
    }

    private Vector2 OnScreen(Vector3 point) => hud.Rig.Cam.WorldToScreenPoint(point).AsVector2();

    /// <summary>
    /// Evaluated anew at each enumeration, which is why Push copies it into a list before its
    /// several questions.
    /// </summary>
    private IEnumerable<ClientEntity> Enemies() => ClientWorld.All.Where(unit =>
        unit.Team != Hero.Team && unit.Team != Team.Neutral && ClientWorld.CanAttack(ClientWorld.Me, unit)
            && Distance(unit.ViewPos, Here) < SightRadius);

    /// <summary>The foremost own creep or tower of the middle lane.</summary>
    private Vector3 Front()
    {
        // A unit's offset along this sideways direction is its distance from the line between the
        // bases. Less than 16 metres to either side counts as the middle lane.
        var across = (lane.Goal - lane.Home).Flat().Normalized().RotatedY(90f);
        // Without any such unit MinBy gives null, and the hero's own spawn serves as the front.
        return ClientWorld.All
            .Where(unit => unit is { Alive: true, Visible: true, Kind: EntityKind.Unit or EntityKind.Building } && unit.Team == Hero.Team)
            .Where(unit => unit.Npc != "npc_kelvo_courier" && MathF.Abs(Vector3.Dot(unit.ViewPos - lane.Home, across)) < LaneWidth)
            .MinBy(unit => Distance(unit.ViewPos, lane.Goal))?.ViewPos ?? lane.Home;
    }
}
