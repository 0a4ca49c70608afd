namespace Kelvo.Client.Particles;

/// <summary>The copies of animated models that particles wear. One not asked for in a frame goes back to wait for another.</summary>
internal static class ModelPool
{
    private static readonly Dictionary<Wearer, Worn> worn = [];
    private static readonly Dictionary<Template, Stack<PAnimatedModel>> waiting = [];
    private static SceneObject? holder;

    public static PAnimatedModel Of(PSystem system, PRenderer renderer, int particleId, Template template)
    {
        var wearer = new Wearer(system, renderer, particleId);
        var model = worn.TryGetValue(wearer, out var known) && Exists(known.Model) ? known.Model : Take(template);
        worn[wearer] = new Worn(model, template, ParticleWorld.TickStamp);
        return model;
    }

    public static void EndFrame()
    {
        foreach (var (wearer, (model, template, stamp)) in worn)
        {
            if (stamp == ParticleWorld.TickStamp)
                continue;

            worn.Remove(wearer);
            if (Exists(model))
            {
                model.Object.SetActive(false);
                waiting[template].Push(model);
            }
        }
    }

    private static PAnimatedModel Take(Template template)
    {
        if (!waiting.TryGetValue(template, out var stack))
            waiting[template] = stack = [];

        PAnimatedModel? model = null;
        while (!Exists(model) && stack.Count > 0)
            model = stack.Pop();
        if (!Exists(model))
            model = Make(template);

        model.Object.SetActive(true);
        model.SetMeshMask(PAnimatedModel.AllMeshes);
        return model;
    }

    private static PAnimatedModel Make(Template template)
    {
        if (!Exists(holder))
            holder = new SceneObject("ParticleModels");
        var copy = template.Instantiate(holder);
        return copy.Get<PAnimatedModel>() ?? copy.Add<PAnimatedModel>();
    }

    private readonly record struct Wearer(PSystem System, PRenderer Renderer, int ParticleId);

    private readonly record struct Worn(PAnimatedModel Model, Template Template, int Stamp);
}
