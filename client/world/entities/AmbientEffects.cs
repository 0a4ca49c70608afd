namespace Kelvo.Client;

/// <summary>The effects that always ride on a view: a hero's, which outlast its deaths, and a summon's, which end with it.</summary>
internal sealed class AmbientEffects(SceneObject view)
{
    private const string WispNpc = "npc_kelvo_hero_wisp";
    private const int WispHealthPoint = 11;
    private const int WispFadePoint = 13;
    private const int BlastRadiusPoint = 1;

    private readonly List<FxHandle> onHero = new(4);
    private FxHandle onSummon;

    /// <summary>Also dresses a hero in its cosmetic items.</summary>
    public void Begin(ClientEntity entity) =>
        Start(entity, dressed: entity.HasHeroFigure && HeroAppearance.Apply(view, entity.Npc, entity.Appearance, entity.BodyAnim, onHero));

    /// <summary>Starts all effects anew, which lets the quality level decide about each again.</summary>
    public void Restart(ClientEntity entity)
    {
        onSummon.Release(immediate: true);
        Stop();
        Start(entity, entity.HasHeroFigure && HeroAppearance.Particles(view, entity.Npc, entity.Appearance, entity.BodyAnim, onHero));
    }

    public void Stop()
    {
        OnDied();
        onHero.ForEach(effect => effect.Release(immediate: true));
        onHero.Clear();
    }

    /// <summary>Leaves a summon's effect where it died, to play its end there.</summary>
    public void OnDied()
    {
        if (onSummon.Live)
            onSummon.Object!.SetParent(null, keepWorld: true);
        onSummon.Release();
        onSummon = default;
    }

    public void Update(ClientEntity entity)
    {
        if (onHero is not [{ Live: true } glow, ..] || entity.Npc != WispNpc)
            return;

        float health = entity.MaxHealth > 0 ? entity.Health / entity.MaxHealth : 0;
        KelvoFx.SetControlPointValue(glow, WispHealthPoint, new Vector3(health, 0, 0));
        KelvoFx.SetControlPointValue(glow, WispFadePoint, new Vector3((1 - entity.Fade) * 2, 1, 1));
    }

    /// <summary>Every quality draws the rims that tell where a trap hurts; what is only for show the lowest leaves out.</summary>
    private static string? SummonEffect(string npc) =>
        Named("warnings", npc).FirstOrDefault()
        ?? (KelvoQuality.Current == KelvoQualityLevel.Low ? null : Named("ornaments", npc).FirstOrDefault());

    private static IEnumerable<string> Named(string group, string npc) =>
        ClientWorld.Instance?.AmbientEffects[group]?[npc]?.Items.Select(path => path.AsString()) ?? [];

    private void Start(ClientEntity entity, bool dressed)
    {
        if (entity.Npc is not { } npc)
            return;

        if (entity.LooksLikeHero && !dressed)
        {
            foreach (string path in Named("heroes", npc))
                HeroAppearance.Fx(path, view, entity.BodyAnim, onHero);
        }

        if (entity.Alive && SummonEffect(npc) is { } effect)
        {
            onSummon = KelvoFx.Create(CosmeticsDef.SwapParticle(entity.Appearance, effect), view.Position, view.Rotation, view);
            KelvoFx.SetControlPointValue(onSummon, BlastRadiusPoint, new Vector3(entity.BlastRadius, 0, 0));
            KelvoFx.SetHostile(onSummon, entity.Team != ClientWorld.LocalTeam);
        }
    }
}
