namespace Kelvo.Content;

/// <summary>Builds the models that maps are dressed with, and the picture of the ground's detail.</summary>
public sealed class PropsStep : ContentStep
{
    private const int DamageLevels = 2;
    private const int TowerTiers = 3;

    private static readonly string[] SkinnedModels = ["lantern_of_sight", "outpost"];

    public override IEnumerable<string> Inputs => [];

    public override void Run(ContentContext context)
    {
        var models = Recipes().AsParallel().AsOrdered().Select(Build).ToArray();
        context.Write(BakedProps.Path + BakedProps.Extensions[0], BinaryLists.ToBytes(new BakedProps(models, GroundDetail.Paint()).Write));
        foreach (string model in SkinnedModels)
        {
            context.Write($"MapSkins/{model}_radiant.png", Skin(Color.Hex(0x3CE0D4)));
            context.Write($"MapSkins/{model}_dire.png", Skin(Color.Hex(0xFF6A1E)));
        }
    }

    /// <summary>A skin is one texel: the colour in which a captured object glows.</summary>
    private static byte[] Skin(Color color)
    {
        var picture = new Picture(1, 1);
        picture[0, 0] = color;
        return picture.EncodePng();
    }

    private static BakedModel Build(Recipe recipe)
    {
        var sculptor = new Sculptor(recipe.Name, recipe.Damage);
        recipe.Build(sculptor);
        return sculptor.Finish(recipe.Damage == 0 ? recipe.Name : MapModelNames.Damaged(recipe.Name, recipe.Damage), recipe.Shading);
    }

    private static IEnumerable<Recipe> Recipes() =>
    [
        .. Buildings().SelectMany(building => Enumerable.Range(0, DamageLevels + 1).Select(damage => building with { Damage = damage })),
        .. Remains(),
        .. Nature(),
        .. Masonry(),
        .. Places(),
        .. Pickups.All.Select(pickup => new Recipe(pickup.Name, pickup.Build, Shading.None)),
    ];

    private static IEnumerable<Recipe> Buildings() =>
    [
        .. Enumerable.Range(1, TowerTiers).SelectMany(tier =>
            Sided($"tower{tier}", s => LivingBuildings.Tower(s, tier), s => BurntBuildings.Tower(s, tier))),
        .. Sided("barracks_melee", s => LivingBuildings.Barracks(s, melee: true), s => BurntBuildings.Barracks(s, melee: true)),
        .. Sided("barracks_ranged", s => LivingBuildings.Barracks(s, melee: false), s => BurntBuildings.Barracks(s, melee: false)),
        .. Sided("main", LivingBuildings.Stronghold, BurntBuildings.Stronghold),
        .. Sided("fountain", Fountains.Living, Fountains.Burnt),
        .. Sided("hut", LivingBuildings.Hut, BurntBuildings.Hut),
    ];

    private static IEnumerable<Recipe> Remains() =>
    [
        .. Sided("tower_ruin", Ruins.Tower),
        .. Sided("barracks_ruin", Ruins.Barracks),
        .. Sided("hut_ruin", Ruins.Hut),
        .. Sided("main_ruin", Ruins.Stronghold, Shading.Fine),
    ];

    private static IEnumerable<Recipe> Nature() =>
    [
        .. Variants("tree_oak_0", 4, Plants.CushionTree),
        .. Variants("tree_fir_0", 3, Plants.Fir),
        .. Variants("tree_thorn_0", 4, Plants.ThornTree),
        .. Variants("living_bush", 2, Plants.Bush),
        .. Variants("burnt_bush", 2, Plants.ThornBush),
        .. Variants("living_rock", 2, Stonework.Boulders),
        .. Variants("burnt_rock", 2, Stonework.BasaltStumps),
        .. Sided("stump", Plants.Stump),
        .. Sided("grass", Plants.Tufts, Shading.None),
        new("living_flowers", Plants.Flowers, Shading.None),
        new("burnt_flowers", Plants.Cinders, Shading.None),
        new("flower_bed", Plants.FlowerBed),
        new("slag_heap", Stonework.SlagHeap),
        new("reeds", Plants.Reeds, Shading.None),
        new("lily_pads", Plants.LilyPads, Shading.None),
        new("ducks", Animals.Ducks, Shading.None),
        new("crow", Animals.Crow, Shading.None),
        new("hare", Animals.Hare, Shading.None),
        new("lotus", Plants.Lotus, Shading.None),
    ];

    private static IEnumerable<Recipe> Masonry() =>
    [
        .. Variants("living_cliff", 3, Stonework.SandstoneCliff),
        .. Variants("burnt_cliff", 3, Stonework.BasaltCliff),
        .. Sided("slab", Stonework.Slab, Shading.None),
        .. Sided("wall", Stonework.Wall, Shading.None),
        .. Sided("post", Stonework.Post),
        .. Sided("step", Stonework.Step, Shading.None),
        .. Sided("block", Ruins.LooseBlock, Shading.None),
        new("meteor", Stonework.Meteor, Shading.None),
        new("upheaval", Stonework.Upheaval),
        new("robot", Toys.Robot, Shading.None),
        .. Sided("stepping_stone", Stonework.SteppingStone, Shading.None),
    ];

    private static IEnumerable<Recipe> Places() =>
    [
        .. Sided("lamp", Landmarks.Lamp),
        .. Sided("ford_mark", Landmarks.FordMark),
        .. Sided("mosaic", Decals.Mosaic, Shading.None),
        .. Sided("scorch", Decals.Scorch, Shading.None),
        .. Sided("hut_stores", Landmarks.Stores),
        .. Sided("banner", Landmarks.Banner, Shading.None),
        .. Sided("gatepost", Landmarks.GatePost),
        .. Sided("shop", Landmarks.Shop, Shading.Fine),
        .. Variants("camp_stone", 2, (s, variant) => Landmarks.StandingStone(s, 2.9f - variant, 1.25f - 0.15f * variant, withRune: true)),
        .. Variants("circle_stone", 3, Landmarks.CircleStone),
        new("camp_fire", Landmarks.CampFire),
        new("camp_log", Landmarks.CampLog),
        new("camp_bones", Landmarks.CampBones),
        new("lair_floor", Landmarks.LairFloor, Shading.None),
        new("rune_pad", Landmarks.RunePad, Shading.None),
        new("npc_kelvo_xp_fountain", Landmarks.Shrine, Shading.Fine),
        new("npc_kelvo_lotus_pool", Landmarks.LotusPool),
        new("npc_kelvo_lantern", Landmarks.Watcher),
        new("npc_kelvo_watch_tower", Landmarks.Outpost, Shading.Fine),
        new("npc_kelvo_unit_twin_gate", Landmarks.TwinGate),
    ];

    private static Recipe[] Sided(string name, Action<Sculptor> living, Action<Sculptor> burnt, Shading shading = Shading.Fine) =>
        [new($"{MapModelNames.Side(true)}_{name}", living, shading), new($"{MapModelNames.Side(false)}_{name}", burnt, shading)];

    private static Recipe[] Sided(string name, Action<Sculptor, bool> build, Shading shading = Shading.Coarse) =>
        Sided(name, s => build(s, true), s => build(s, false), shading);

    private static IEnumerable<Recipe> Variants(string name, int count, Action<Sculptor, int> build) =>
        Enumerable.Range(0, count).Select(variant => new Recipe(name + variant, s => build(s, variant)));

    private sealed record Recipe(string Name, Action<Sculptor> Build, Shading Shading = Shading.Coarse, int Damage = 0);
}
