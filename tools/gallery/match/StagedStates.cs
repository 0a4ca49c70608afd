namespace Kelvo.Tools;

/// <summary>
/// Lines up what a match shows only now and then: each hero in another state, runes, wards, a dropped item, and falling trees.
/// </summary>
public sealed class StagedStates : SimComponent
{
    private const float Spacing = 5.5f;
    private const float Lasting = 60;
    private const float ClearingRadius = 36;

    private static readonly Action<HeroUnit>[] States =
    [
        hero => hero.AddModifier(new SheepstickHex(), hero, Item(hero, "item_sheepstick"), Lasting),
        hero => Runes.Activate(hero, RuneType.Invisibility),
        hero => IllusionUnit.Spawn(hero, Place(-3, 1), hero.Object.Rotation, Lasting, 0, 100),
        hero => hero.AddModifier(new CycloneModifier(hostile: false, steerable: false), hero, Item(hero, "item_cyclone"), Lasting),
        hero => hero.AddModifier(new AvatarModifier(), hero, Item(hero, "item_black_king_bar"), Lasting),
        hero => hero.AddModifier(new GhostState(), hero, Item(hero, "item_ghost"), Lasting),
        hero => Runes.Activate(hero, RuneType.DoubleDamage),
        hero => Runes.Activate(hero, RuneType.Shield),
        hero => Runes.Activate(hero, RuneType.Regeneration),
        hero => hero.Kill(new DamageInfo(null, null, hero.Health, DamageType.Pure)),
    ];

    private int ticks;

    protected override SimPhase Phase => SimPhase.Think;

    public override void SimTick()
    {
        // Effects are sent only to those who see them start, so the vision gets a moment to catch up.
        if (ticks == 0)
            LineUp();
        else if (ticks == SimTime.Rate / 2)
            Enchant();
        ticks++;
    }

    private static void LineUp()
    {
        foreach (var (index, player) in MatchServer.Players.Index())
        {
            var hero = player.Hero!;
            hero.Object.Get<BotBrain>()?.Enabled = false;
            hero.Orders.autoAcquire = false;
            hero.Orders.Stop();
            hero.Teleport(Place(index % 5 - 2, index < 5 ? 1 : -0.5f));
        }
    }

    private static void Enchant()
    {
        foreach (var (player, enter) in MatchServer.Players.Zip(States))
            enter(player.Hero!);
        foreach (var (index, type) in Enum.GetValues<RuneType>().Index())
            RuneSpawner.Create(Place((index - 4.5f) * 0.7f, -1.4f), type);

        var owner = MatchServer.Players[0].Hero!;
        WardLogic.Place(owner, Place(-1, -2.2f), sentry: false, Lasting, 0);
        WardLogic.Place(owner, Place(0, -2.2f), sentry: true, Lasting, 0);
        Trees.CutInRadius(Vector3.Zero, ClearingRadius);
        GroundItem.Drop(ItemDef.Get("item_gem")!, Place(1, -2.2f));
    }

    private static Vector3 Place(float column, float row) => KelvoHeight.Snap(new Vector3(column, 0, row) * Spacing);

    private static Item? Item(HeroUnit hero, string name) => hero.Items.AddItem(ItemDef.Get(name)) ? hero.Items.Get(name) : null;
}
