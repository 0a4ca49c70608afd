using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>Makes and keeps the effects that have a template under "Particles/" instead of a definition.</summary>
internal static class KelvoFxPool
{
    private const int PoolPerPath = 16;

    private static readonly Dictionary<string, Template?> templates = [];
    private static readonly Dictionary<string, Stack<KelvoFxInstance>> pools = [];

    static KelvoFxPool() => Resources.Provide(EffectTemplates.Define);

    public static bool Has(string path) => TemplateOf(path) is not null;

    /// <summary>An inactive instance, or null when the path has no template.</summary>
    public static KelvoFxInstance? Take(string? path)
    {
        if (path is null || TemplateOf(path) is not { } template)
            return null;

        while (pools.TryGetValue(path, out var pool) && pool.TryPop(out var idle))
        {
            if (Exists(idle))
                return idle;
        }

        var fx = template.Instantiate(active: false);
        Thin(EmittersOf(fx));
        return fx.Add(new KelvoFxInstance(path, fx));
    }

    public static void Return(KelvoFxInstance instance)
    {
        if (!pools.TryGetValue(instance.Key, out var pool))
            pools[instance.Key] = pool = [];

        // In the pool twice, it would be handed to two callers.
        if (pool.Contains(instance))
            return;

        instance.Object.SetActive(false);
        instance.Object.SetParent(null);
        if (pool.Count < PoolPerPath)
        {
            pool.Push(instance);
        }
        else
        {
            instance.Object.Destroy();
        }
    }

    /// <summary>A copy of its own for a unit, with its controls on the unit's attachments. It is not pooled.</summary>
    public static SceneObject? InstantiateOn(string? path, SceneObject unit, IAttachmentSource? animator)
    {
        if (path is null || TemplateOf(path)?.Instantiate(unit.Position, unit.Rotation, unit) is not { } fx)
            return null;

        var emitters = EmittersOf(fx);
        List<KelvoParticleControl> controls = [];
        fx.GetAllInChildren(controls, includeInactive: true);
        foreach (var control in controls)
        {
            if (fx.Get<KelvoFxAttach>()?.Attachments.GetValueOrDefault(control.ControlPoint) is { } name
                && animator?.Attachment(name) is { } attachment)
            {
                control.Object.SetParent(attachment);
                control.Object.LocalPosition = Vector3.Zero;
            }
        }

        Thin(emitters);
        emitters.ForEach(static emitter => emitter.Play());
        return fx;
    }

    private static Template? TemplateOf(string path)
    {
        if (!templates.TryGetValue(path, out var template))
            templates[path] = template = PDef.Key(path) is { } key ? Resources.Load<Template>("Particles/" + key) : null;
        return template;
    }

    private static List<KelvoFxEmitter> EmittersOf(SceneObject fx)
    {
        List<KelvoFxEmitter> emitters = [];
        fx.GetAllInChildren(emitters, includeInactive: true);
        return emitters;
    }

    /// <summary>Low quality halves the number of particles.</summary>
    private static void Thin(List<KelvoFxEmitter> emitters)
    {
        if (KelvoFx.LowQuality)
            emitters.ForEach(static emitter => emitter.MaxParticles = Math.Max(emitter.MaxParticles / 2, 1));
    }
}
