namespace Kelvo.Client;

/// <summary>Lines up what a match shows only now and then: each hero in another state, with runes, wards and an item before them.</summary>
public sealed class StagedStates : SimComponent
{
    private const float Spacing = 4.5f;
    private const float Lasting = 60;

    private static readonly Action<HeroUnit>[] States =
    [
        hero => hero.AddModifier(new SheepstickHex(), hero, Item(hero, "item_sheepstick"), Lasting),
        hero => Runes.Activate(hero, RuneType.Invisibility),
        hero => IllusionUnit.Spawn(hero, hero.Position + Vector3.UnitZ * Spacing, hero.Object.Rotation, Lasting, 0, 100),
        hero => hero.AddModifier(new CycloneModifier(hostile: false, steerable: false), hero, Item(hero, "item_cyclone"), Lasting),
        hero => hero.AddModifier(new AvatarModifier(), hero, Item(hero, "item_black_king_bar"), Lasting),
        hero => hero.AddModifier(new GhostState(), hero, Item(hero, "item_ghost"), Lasting),
        hero => Runes.Activate(hero, RuneType.DoubleDamage),
        hero => Runes.Activate(hero, RuneType.Shield),
        hero => Runes.Activate(hero, RuneType.Regeneration),
        hero => hero.Kill(new DamageInfo(null, null, hero.Health, DamageType.Pure)),
    ];

    private bool staged;

    protected override SimPhase Phase => SimPhase.Think;

    public override void SimTick()
    {
        if (staged)
            return;

        staged = true;
        foreach (var (index, player) in MatchServer.Players.Index())
        {
            var hero = player.Hero!;
            hero.Object.Get<BotBrain>()?.Enabled = false;
            hero.Orders.autoAcquire = false;
            hero.Orders.Stop();
            hero.Teleport(Place(index % 5 - 2, index < 5 ? 1 : 0));
            States[index](hero);
        }

        foreach (var (index, type) in Enum.GetValues<RuneType>().Index())
            RuneSpawner.Create(Place((index - 4.5f) / 2, -1), type);

        var owner = MatchServer.Players[0].Hero!;
        WardLogic.Place(owner, Place(-1, -2), sentry: false, Lasting, 0);
        WardLogic.Place(owner, Place(0, -2), sentry: true, Lasting, 0);
        GroundItem.Drop(ItemDef.Get("item_gem")!, Place(1, -2));
    }

    private static Vector3 Place(float column, float row) => KelvoHeight.Snap(new Vector3(column, 0, row) * Spacing);

    private static Item? Item(HeroUnit hero, string name) => hero.Items.AddItem(ItemDef.Get(name)) ? hero.Items.Get(name) : null;
}
