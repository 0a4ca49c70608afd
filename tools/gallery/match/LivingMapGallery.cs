/*
 * Stages one event of a running match and shows it through the game's camera and HUD. Show picks a
 * Staging by the argument, starts a match, skips it to a fixed time, moves the first player's hero
 * to the scene's place and only then creates the view and HUD. After half a second it calls Begin
 * and lets the host run for the scene's watch time. The helpers below supply what Begin does, and
 * reach the match through its static state.
 */
namespace Kelvo.Tools;

/// <summary>What happens between the lanes, staged for the first player under the HUD. "--watch SECONDS" moves the moment.</summary>
internal static class LivingMapGallery
{
    private const float Noon = 1270;

    /// <summary>
    /// Places are functions, not values, because the units and map objects they read belong to a
    /// match that does not exist when this table is built.
    /// </summary>
    private static readonly Dictionary<string, Staging> Staged = new()
    {
        ["boss"] = new(() => RoshanUnit.TopPit, _ => AttackWithTeam(RoshanUnit.Instance!), 2.2f),
        ["drop"] = new(() => RoshanUnit.TopPit, _ => RoshanUnit.Instance!.TakeDamage(DamageInfo.Fatal(Own)), 4.5f),
        ["second-boss"] = new(() => TormentorUnit.SpotNow, _ => AttackWithTeam(TormentorUnit.Instance!), 5.2f),
        ["gate"] = Using<TwinGate>(),
        ["watcher"] = Using<Watcher>(),
        ["outpost"] = Using<Outpost>(),
        ["shrine"] = new(() => Foreign<WisdomShrine>().Position, _ => { }, 1),
        ["pool"] = new(() => Foreign<LotusPool>().Position, _ => { }, 0.6f),
        ["bundle"] = new(() => MapData.Camps[0].Position, _ => NeutralItems.Spawn(1, MapData.Camps[0].Position, Own), 0.25f),
        ["hints"] = new(() => MapData.Camps[0].Position, hud => Input.PostClick(hud.Part("CampHints")!.ScreenArea.Center), 0.3f),
        ["picker"] = new(() => Vector3.Zero, OpenPicker, 0.5f),
        ["book"] = new(() => Vector3.Zero, _ => UseTrinket("item_demonicon"), 1.5f),
    };

    private static HeroUnit Own => MatchServer.Players[0].Hero!;

    private static IEnumerable<HeroUnit> OwnTeam => MatchServer.Players.Select(player => player.Hero!).Where(hero => hero.Team == Own.Team);

    [GalleryEntry(
        "living", ":boss, drop, second-boss, gate, watcher, outpost, shrine, pool, bundle, hints, picker or book",
        Width = 1280, Height = 720)]
    private static void Show(GalleryStage stage)
    {
        var scene = Staged.GetValueOrDefault(stage.Argument) ?? throw new GalleryException($"There is no scene \"{stage.Argument}\".");
        var match = new WatchedMatch(stage.Options.Number("seed", 1), player: 0);
        // With their brains off, the heroes do only what a scene orders. The experience puts all
        // players on the same footing.
        foreach (var player in MatchServer.Players)
        {
            player.Hero!.Object.Get<BotBrain>()!.Enabled = false;
            player.Hero.AddXp(KelvoRules.XpTable[19], forced: true);
        }

        // Moves the start back so that the match clock reads Noon at once; SkipUntil then has just
        // one second left to simulate.
        match.World.StartTime = SimTime.Now - Noon;
        BuildingUnit.AllBuildings.First(building => building is { Tier: 2, Team: Team.Dire }).Kill(default);
        match.SkipUntil(Noon + 1);
        // The place is read after the skip, so it reflects the match at that time. The hero stands
        // 280 game units away from it, and FindClearSpace follows because that spot may be
        // occupied.
        Own.Teleport(scene.Place() + Kit.Bearing(-60) * KelvoUnits.U(280));
        Own.FindClearSpace();

        var rig = match.Show(KelvoQualityLevel.High, stage.Camera, stage.Sun);
        MobileUi.EnsureEventSystem();
        var hud = MobileHud.Create(GameClient.Hero, rig);
        // Lets the new view and HUD run before the scene acts on them; "hints", for one, clicks at
        // the screen area of a HUD part.
        stage.Host.Advance(0.5f);
        scene.Begin(hud);
        stage.Host.Advance(stage.Options.Number("watch", scene.Watch));
    }

    /// <summary>
    /// The first object that the own team does not hold, or that is contested whoever holds it.
    /// First throws if the map has none.
    /// </summary>
    private static T Foreign<T>()
        where T : MapObject => MapObject.All.OfType<T>().First(thing => thing.Owner != Own.Team || thing is ContestedObject);

    private static Staging Using<T>()
        where T : MapObject => new(() => Foreign<T>().Position, _ => Interactions.Order(Own, Foreign<T>()), 1);

    private static void AttackWithTeam(Unit boss)
    {
        foreach (var (index, hero) in OwnTeam.Index())
        {
            // Steps of 72 degrees spread five heroes evenly around the boss.
            hero.Teleport(boss.Position + Kit.Bearing(72 * index) * KelvoUnits.U(220));
            // The order waits for two vision intervals after the teleport instead of being given
            // at once.
            SimDelay.After(KelvoVision.Interval * 2, () => hero.Orders.Attack(boss));
        }
    }

    private static void OpenPicker(MobileHud hud)
    {
        // Two rounds of pay and choice come before the picker opens. The price is read from the
        // record again each time, since the round before may have changed it.
        var record = NeutralItems.Of(Own);
        NeutralItems.Give(record, NeutralItems.CraftPrice(record), Own);
        NeutralItems.BotThink(Own);
        NeutralItems.Give(record, NeutralItems.CraftPrice(record), Own);
        NeutralItems.BotThink(Own);
        hud.OpenNeutralPicker();
    }

    private static void UseTrinket(string name)
    {
        // Use is given whatever the neutral slot holds, so the new item has to be in it first.
        Own.Items.SetNeutral(new Item(ItemDef.Get(name)!, Own), passive: false);
        Own.Items.Notify();
        Own.Items.Use(Own.Items.Neutral);
    }

    /// <summary>Where the hero stands, what then happens, and the seconds until the picture.</summary>
    private sealed record Staging(Func<Vector3> Place, Action<MobileHud> Begin, float Watch);
}
