using System.Collections;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class KelvoWarmup
{
    private const float UnitsShare = 0.6f;
    private const float RunesShare = 0.05f;
    private const int SlowestUnitsReported = 6;
    private const int RunesOfOneType = 4;

    private static readonly string[] CommonPrefixes =
    [
        "npc_kelvo_creep_goodguys_", "npc_kelvo_creep_badguys_", "npc_kelvo_goodguys_siege", "npc_kelvo_badguys_siege",
        "npc_kelvo_neutral_", "props_gameplay_",
    ];

    private static readonly string[] CommonUnits =
        ["npc_kelvo_roshan", "npc_kelvo_miniboss", "npc_kelvo_courier", "npc_kelvo_observer_wards", "npc_kelvo_sentry_wards", "lion_frog"];

    private static readonly string[] RuneFx =
    [
        "particles/generic_gameplay/rune_doubledamage_owner.qpcf",
        "particles/generic_gameplay/rune_haste_owner.qpcf",
        "particles/generic_gameplay/rune_regen_owner.qpcf",
        "particles/generic_gameplay/rune_arcane_owner.qpcf",
        "particles/generic_gameplay/rune_bounty_owner.qpcf",
        "particles/status_fx/status_effect_shield_rune.qpcf",
        "particles/status_fx/status_effect_illusion.qpcf",
        "particles/generic_hero_status/status_invisibility_start.qpcf",
        "particles/items3_fx/warmage_recipient.qpcf",
        "particles/items2_fx/manta_phase.qpcf",
        "particles/generic_hero_status/hero_levelup.qpcf",
    ];

    private static readonly string[] RuneSounds =
    [
        "Rune.DD", "Rune.Haste", "Rune.Illusion", "Rune.Invis", "Rune.Regen", "Rune.Arcane", "Rune.Shield", "Rune.Water", "Rune.Bounty",
        "Rune.XP", "Bottle.Cork",
    ];

    /// <summary>The heroes, then their summons and every unit that any match can bring.</summary>
    public static List<string> UnitsFor(List<string> heroes)
    {
        string[] prefixes = [.. CommonPrefixes, .. heroes.Where(hero => hero.StartsWith(HeroDef.NamePrefix)).SelectMany(SummonPrefixes)];
        return [.. heroes.Union(UnitTemplates.Names().Where(name => CommonUnits.Contains(name) || prefixes.Any(name.StartsWith)))];
    }

    /// <summary>Lets other threads read the large files of a match with these heroes while its scene is being built.</summary>
    public static void Prefetch(List<string> heroes)
    {
        UnitTemplates.Prefetch(heroes);
        MapScene.Prefetch();
        UnitTemplates.Prefetch(UnitsFor(heroes));
    }

    private static string[] SummonPrefixes(string hero) => hero[HeroDef.NamePrefix.Length..] switch
    {
        "skeleton_king" => ["npc_kelvo_wraith_king_"],
        "terrorblade" => ["npc_kelvo_terrorblade_", "terrorblade_demon"],
        var rest => [$"npc_kelvo_{rest}_"],
    };

    private static IEnumerator Warm(List<string?> named, float budget)
    {
        yield return null;
        double started = Clock.Seconds;
        var heroes = named.Union(GameClient.Players.Select(player => player.Npc)).OfType<string>().Where(hero => hero.Length > 0).ToList();
        var units = UnitsFor(heroes);
        var times = new List<UnitTime>();
        KelvoSound.Prepare();
        StockSmallThings();
        CompileLateShaders();
        yield return InSlices(units, unit => times.Add(WarmUnit(unit)), budget, 0, UnitsShare);
        yield return InSlices([.. RuneEffects(), .. SoundsFor(GameClient.Hero.Npc)], Preload, budget, UnitsShare, RunesShare);
        double unitsDone = Clock.Seconds;
        KelvoCrashReport.Mark($"прогрев юнитов и рун: {units.Count} юнитов за {unitsDone - started:0.0} с");

        int effects = 0;
        yield return ParticleWorld.WarmMatch(heroes, (count, _) => effects = count, budget * 1000, ShowEffectProgress);
        KelvoCrashReport.Mark($"прогрев эффектов: {effects} за {Clock.Seconds - unitsDone:0.0} с");
        Mesh.StockMemory();
        UiMesh.StockMemory();

        string place = budget >= LoadingBudget ? "на экране загрузки" : "в матче";
        Log.Info($"[Warmup] {place}: юнитов {units.Count} и руны — {unitsDone - started:0.0} с, "
            + $"эффектов {effects} — всего {Clock.Seconds - started:0.0} с; {Report(times)}");
    }

    private static IEnumerable<string> RuneEffects() => RuneFx.Concat(Enum.GetValues<RuneType>().Select(Runes.Particle));

    private static IEnumerable<string> SoundsFor(string? ownHero) =>
        RuneSounds.Union(KelvoSound.MatchEvents).Union(TalkerDef.For(ownHero).SelectMany(rule => rule.Lines).Select(line => line.Sound));

    private static void ShowEffectProgress(int done, int total, string path)
    {
        Step = path;
        stall = 0;
        Progress = float.Lerp(UnitsShare + RunesShare, 1, (float)done / Math.Max(total, 1));
    }

    private static IEnumerator InSlices(List<string> items, Action<string> warm, float budget, float progressBefore, float share)
    {
        double sliceStart = Clock.Seconds;
        foreach (var (index, item) in items.Index())
        {
            Step = item;
            stall = 0;
            Guard.Run(() => warm(item), "[Warmup] " + item);
            Progress = progressBefore + share * (index + 1) / items.Count;
            if (Clock.Seconds - sliceStart < budget)
                continue;
            yield return null;
            sliceStart = Clock.Seconds;
        }
    }

    private static void StockSmallThings()
    {
        ClientWorld.Instance?.StockRecords();
        foreach (var type in Enum.GetValues<RuneType>())
            ClientWorld.Instance?.StockViews(new ViewModel(Rune: type), RunesOfOneType);
        KelvoTreeFx.Prepare();
    }

    /// <summary>The loading screen's last frames compile what is in view at once. These would first be needed later.</summary>
    private static void CompileLateShaders()
    {
        Shader.Find(Figure.ShaderName)?.Compile(skinned: true);
        Shader.Find(Figure.ShaderName)?.Compile(skinned: true, ViewFade.Keyword);
        Shader.Find(Figure.ContourShaderName)?.Compile(skinned: true, ViewFade.Keyword);
        Shader.Find(Figure.ContourShaderName)?.Compile(skinned: true, ViewFade.Keyword, HeroOverlays.OverEffects);
        Shader.Find(HeroOverlays.SilhouetteShader)?.Compile(skinned: true);
        Shader.Find(HeroOverlays.SilhouetteShader)?.Compile(skinned: true, ViewFade.Keyword);
        Shader.Find(PScreenSpace.CompositeShader)?.Compile();
        Shader.Find(RenderCables.ShaderName)?.Compile();
        Shader.Find(BuildingVeils.ShaderName)?.Compile(skinned: false, BuildingVeils.Keyword);
        Shader.Find(MapGround.OutskirtsShader)?.Compile();
        Graphics.PrepareDeathLook();
    }

    /// <summary>How many units of a name are known at once in most matches, corpses and those lost in the fog included.</summary>
    private static int ViewsOf(string unit) => unit switch
    {
        "npc_kelvo_creep_goodguys_melee" or "npc_kelvo_creep_badguys_melee" => 32,
        _ when unit.EndsWith("guys_ranged") || unit == "npc_kelvo_courier" => 12,
        _ when unit.Contains("_upgraded") => 1,
        _ when unit.StartsWith(HeroDef.NamePrefix) || unit.Contains("_neutral_") => 4,
        _ => 8,
    };

    private static UnitTime WarmUnit(string name)
    {
        double started = Clock.Seconds;
        var template = UnitTemplates.Get(name);
        double loaded = Clock.Seconds;
        if (template is not null)
            ClientWorld.Instance?.StockViews(new ViewModel(template, Hero: IsWornByHeroes(name)), ViewsOf(name));
        return new UnitTime(name, loaded - started, Clock.Seconds - loaded);
    }

    // What is not the name of a unit is a form that a hero may be turned into.
    private static bool IsWornByHeroes(string name) => name.StartsWith(HeroDef.NamePrefix) || !name.StartsWith("npc_");

    private static void Preload(string effectOrSound)
    {
        if (effectOrSound.StartsWith("particles/"))
            PDef.Load(effectOrSound);
        else
            KelvoSound.Preload(effectOrSound);
    }

    private static string Report(List<UnitTime> times)
    {
        var slowest = times.OrderByDescending(time => time.Load + time.Instance).Take(SlowestUnitsReported);
        return $"загрузка префабов {times.Sum(time => time.Load):0.0} с, "
            + $"первые экземпляры {times.Sum(time => time.Instance):0.0} с; дольше всех:"
            + string.Concat(slowest.Select(time => $" {time.Name} {time.Load:0.00}+{time.Instance:0.00}"));
    }

    private readonly record struct UnitTime(string Name, double Load, double Instance);
}
