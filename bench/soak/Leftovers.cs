namespace Kelvo.Bench;

/// <summary>Finds the effects and looping sounds that play on although their cause has ended.</summary>
internal sealed class Leftovers
{
    /// <summary>Seconds; longer than anything that ends by itself.</summary>
    private const float Patience = 45;

    /// <summary>What the client keeps going by itself for as long as a building, a rune, a unit or the screen is there.</summary>
    private static readonly string[] Scenery =
    [
        "particles/world/",
        "particles/base_static/",
        "particles/units/ambient/",
        "particles/generic_gameplay/rune_",
        "particles/generic_gameplay/dropped_item",
        "particles/generic_gameplay/screen_damage_indicator",
        KelvoWaterFx.SplashFx,
        "_orb.qpcf",
        "_ambient.qpcf",
    ];

    private Dictionary<Play, float> withoutCauseSince = [];

    /// <summary>The names of what has been playing without a cause at every look for too long.</summary>
    public List<string> Look()
    {
        var held = HeldIds.Collect();
        Dictionary<Play, float> stillWithout = [];
        foreach (var (play, id) in Effects().Concat(Loops()))
        {
            bool hasCause = id == 0 ? ClientWants(play.Name) : held.Contains(id);
            if (!hasCause)
                stillWithout[play] = withoutCauseSince.GetValueOrDefault(play, Time.Now);
        }

        withoutCauseSince = stillWithout;
        return [.. stillWithout.Where(entry => Time.Now - entry.Value > Patience).Select(entry => entry.Key.Name)];
    }

    private static bool ClientWants(string name) =>
        Scenery.Any(name.Contains)
        || (name.Contains("screen_death_indicator") && !GameClient.Hero.IsAlive)
        || ClientWorld.All.Exists(unit => unit.StatusFx is { } status && name.EndsWith(status))
        || (name.Contains("status_effect_dead") && ClientWorld.All.Exists(unit => unit is { Kind: EntityKind.Hero, Alive: false }))
        || (name.Contains("status_effect_illusion") && ClientWorld.All.Exists(unit => unit.Kind == EntityKind.Illusion));

    /// <summary>Each with the simulation's id for it; 0 when the client started it.</summary>
    private static IEnumerable<(Play Play, int Id)> Effects()
    {
        var ids = LocalPresenter.Instance!.EffectsById.Where(entry => entry.Value.Live)
            .ToDictionary(entry => entry.Value.Object!, entry => entry.Key);
        foreach (var effect in Scenes.FindAll<ParticleEffect>(includeInactive: true).Where(effect => effect.Object.ActiveSelf))
            yield return (new Play(effect, effect.Serial, $"effect {effect.Def.Path}"), ids.GetValueOrDefault(effect.Object));
        foreach (var effect in Scenes.FindAll<KelvoFxInstance>(includeInactive: true).Where(effect => effect.Object.ActiveSelf))
            yield return (new Play(effect, effect.Serial, $"effect {effect.Key}"), ids.GetValueOrDefault(effect.Object));
    }

    private static IEnumerable<(Play Play, int Id)> Loops()
    {
        foreach (var channel in KelvoSound.WorldChannels.Where(channel => channel.IsLooping))
        {
            int id = LocalPresenter.Instance!.SoundsById.FirstOrDefault(entry => entry.Value.Channel == channel).Key;
            yield return (new Play(channel, channel.Number, $"sound {channel.Event!.Name}"), id);
        }
    }

    /// <summary>One use of a pooled player.</summary>
    private readonly record struct Play(object Player, int Serial, string Name);
}
