namespace Kelvo.Client;

/// <summary>
/// The way in which all client code plays effects. A path names a particle definition or, failing that, a template.
/// Every operation accepts an empty or outdated handle and then does nothing.
/// </summary>
public static class KelvoFx
{
    private const float CloakedFrom = 2.5f;

    private static readonly PropertyId TranslucentId = "_Translucent";

    internal static bool LowQuality => ParticleWorld.DetailLevel == 0;

    /// <summary>A playing effect, or the empty handle when the path has none. The zero rotation counts as no rotation.</summary>
    public static FxHandle Create(
        string? path, Vector3 position, Quaternion rotation = default, SceneObject? parent = null, IParticleEntity? owner = null)
    {
        var effect = ParticleWorld.Spawn(path);
        var instance = effect is not null || ParticleWorld.Has(path) ? null : KelvoFxPool.Take(path);
        if ((effect?.Object ?? instance?.Object) is not { } fx)
            return default;

        fx.SetParent(Exists(parent) ? parent : null);
        fx.Position = position;
        fx.Rotation = rotation == default ? Quaternion.Identity : rotation;
        effect?.Play(owner);
        instance?.Restart();
        return new FxHandle(fx);
    }

    /// <summary>Decoration that sits on a unit's attachments. On low quality only units without a visible body get it.</summary>
    public static FxHandle CreateOnUnit(string? path, SceneObject? unit, IAttachmentSource? animator)
    {
        if (!Exists(unit) || (LowQuality && !BodyHidden(unit)))
            return default;

        if (!ParticleWorld.Has(path))
            return new FxHandle(KelvoFxPool.InstantiateOn(path, unit, animator));

        var owner = animator is null ? null : ParticleEntity.Of(unit, animator);
        var fx = Create(path, unit.Position, unit.Rotation, unit, owner);
        if (fx.Effect is { } effect)
            ApplyDrivers(effect, animator, owner);
        return fx;
    }

    public static void SetControlPoint(FxHandle fx, int index, Vector3 position)
    {
        fx.Effect?.SetCp(index, position);
        fx.Instance?.SetControlPoint(index, position);
    }

    /// <summary>For points that carry numbers instead of a place.</summary>
    public static void SetControlPointValue(FxHandle fx, int index, Vector3 value)
    {
        fx.Effect?.SetCpValue(index, value);
        fx.Instance?.SetControlPoint(index, value);
    }

    /// <summary>The point follows the target from now on; a template's point only takes its present position.</summary>
    public static void SetControlPointEnt(FxHandle fx, int index, SceneObject? target, bool orient = false, IParticleEntity? entity = null)
    {
        fx.Effect?.BindCp(index, target, orient, entity);
        if (Exists(target))
            fx.Instance?.SetControlPoint(index, target.Position);
    }

    public static void SetControlPointForward(FxHandle fx, int index, Vector3 forward) => fx.Effect?.SetCpForward(index, forward);

    public static void SetBackground(FxHandle fx) => fx.Effect?.Background = true;

    /// <summary>Says whether an effect is dangerous to the local player's side; at first it is not.</summary>
    public static void SetHostile(FxHandle fx, bool hostile) =>
        fx.Effect?.SetCpValue(SimFx.HostileCp, hostile ? Vector3.UnitX : Vector3.Zero);

    /// <summary>Lets an effect play out, or with <paramref name="immediate"/> removes it at once. Releasing twice is harmless.</summary>
    public static void Release(FxHandle fx, bool immediate = false)
    {
        if (fx.Instance is { } instance)
        {
            instance.Release(immediate);
        }
        else if (fx.Effect is not { } effect)
        {
            fx.Object?.Destroy();
        }
        else if (immediate)
        {
            effect.Kill();
        }
        else
        {
            effect.Stop(endCap: true);
        }
    }

    /// <summary>For a view that is put away: the effects that hang on it end now, and all others stop following it.</summary>
    public static void Detach(ParticleEntity unit)
    {
        ParticleWorld.Detach(unit);
        using var instances = RentedList<KelvoFxInstance>.Rent();
        unit.View.GetAllInChildren(instances, includeInactive: true);
        foreach (var instance in instances)
            KelvoFxPool.Return(instance);
    }

    /// <summary>True when the unit shows no solid mesh.</summary>
    public static bool BodyHidden(SceneObject? unit)
    {
        if (!Exists(unit))
            return false;

        using var renderers = RentedList<Renderer>.Rent();
        unit.GetAllInChildren(renderers, includeInactive: true);
        return !renderers.Exists(static shown => shown.Enabled && shown.Object.ActiveSelf && shown.Material is { } own && !Cloaked(own));
    }

    public static bool Cloaked(Material material) => material.GetFloat(TranslucentId) > CloakedFrom;

    private static void ApplyDrivers(ParticleEffect effect, IAttachmentSource? animator, ParticleEntity? owner)
    {
        foreach (var (cp, offset, angles) in effect.Def.CpWorld)
            effect.SetCpSource(cp, offset, angles);
        foreach (var (cp, name) in effect.Def.CpAttachments)
        {
            if (animator?.Attachment(name) is { } attachment)
                effect.BindCp(cp, attachment, orient: true, owner);
        }
    }
}
