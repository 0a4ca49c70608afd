namespace Kelvo.Client;

/// <summary>The effects that the simulation has started, by its ids.</summary>
internal sealed class PresentedEffects
{
    /// <summary>Most effects end by themselves without a word from the simulation; their entries go once there are this many.</summary>
    private const int PruneAbove = 256;

    private readonly Dictionary<int, FxHandle> byId = new(2 * PruneAbove);
    private readonly Dictionary<int, Vector3> velocities = new(PruneAbove);

    public IReadOnlyDictionary<int, FxHandle> ById => byId;

    public void Handle(in SimEvent e)
    {
        if (e.Kind == SimEventKind.FxCreate)
            Create(e);
        else if (byId.GetValueOrDefault(e.Id) is not { Live: true } effect || e.Kind == SimEventKind.FxRelease)
            Release(e.Id, immediate: e.Flag);
        else if (e.Kind == SimEventKind.FxMove)
            Move(effect.Object!, e);
        else
            SetControlPoint(effect, e);
    }

    public void Advance(float dt)
    {
        foreach (var (id, velocity) in velocities)
        {
            if (byId.GetValueOrDefault(id).Object is { } effect)
                effect.Position += velocity * dt;
            else
                velocities.Remove(id);
        }
    }

    public void Clear()
    {
        foreach (int id in byId.Keys)
            Release(id, immediate: true);
    }

    private static void SetControlPoint(FxHandle effect, in SimEvent e)
    {
        switch ((int)e.Value)
        {
            case SimFx.CpValue:
                KelvoFx.SetControlPointValue(effect, e.Index, e.Pos);
                break;
            case SimFx.CpForward:
                KelvoFx.SetControlPointForward(effect, e.Index, e.Pos);
                break;
            case SimFx.CpEntity when LocalPresenter.Anchor(e.Entity, e.Attachment) is { } anchor:
                KelvoFx.SetControlPointEnt(effect, e.Index, anchor, e.Flag, LocalPresenter.EntityOf(e.Entity));
                break;
            case SimFx.CpEntity when e.Entity == 0:
                // It follows somebody who is not seen, and stays with the effect.
                KelvoFx.SetControlPointEnt(effect, e.Index, effect.Object!);
                break;
            default:
                KelvoFx.SetControlPoint(effect, e.Index, e.Pos);
                break;
        }
    }

    /// <summary>What is nobody's, such as healing ground, serves every side.</summary>
    private static bool IsHostile(in SimEvent created) => created.Index != 0 && (Team)created.Index != ClientWorld.LocalTeam;

    private static void ThrowHook(FxHandle effect, ClientEntity? caster) =>
        effect.Object!.GetOrAdd<KelvoMeatHookModel>().Init(caster?.View, effect.Effect is not null, KelvoMeatHookModel.HandPartOf(caster));

    private void Create(in SimEvent e)
    {
        // One that has lasted for ten minutes is told of again.
        Release(e.Id, immediate: true);
        var parent = LocalPresenter.Anchor(e.Entity, e.Attachment);

        // Its unit may have moved since: by the end of the step, or while the event was on its way.
        var position = parent?.Position ?? e.Pos;
        var rotation = parent is not null && e.Attachment == SimFx.Overhead ? parent.Rotation : e.Rot;
        if (KelvoFx.Create(e.Name, position, rotation, parent, LocalPresenter.EntityOf(e.Entity)) is not { Live: true } effect)
            return;

        if (e.Name!.EndsWith(KelvoMeatHookModel.EffectSuffix, StringComparison.Ordinal))
            ThrowHook(effect, ClientWorld.Get(e.Entity));
        KelvoFx.SetHostile(effect, IsHostile(e));
        byId[e.Id] = effect;
        if (e.Vec != default)
            velocities[e.Id] = e.Vec;
        if (byId.Count > PruneAbove)
            Prune();
    }

    private void Move(SceneObject effect, in SimEvent e)
    {
        effect.Position = e.Pos;
        velocities.Remove(e.Id);
        if (e.Vec == default)
            return;

        velocities[e.Id] = e.Vec;
        effect.Rotation = Maths.LookRotation(e.Vec);
    }

    private void Release(int id, bool immediate)
    {
        if (byId.Remove(id, out var handle))
            handle.Release(immediate);
    }

    private void Prune()
    {
        foreach (var (id, handle) in byId)
        {
            if (!handle.Live)
                byId.Remove(id);
        }
    }
}
