using System.Runtime.InteropServices;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>
/// One playing effect: a tree of systems, steered in engine space. Effects are pooled, so whoever keeps one across frames
/// holds it in an <see cref="FxHandle"/>. Control point indices outside 0 to 63 are ignored.
/// </summary>
public sealed class ParticleEffect : Component
{
    /// <summary>How long a stopped effect may linger, in seconds.</summary>
    private const float LingerLimit = 30;
    private const float MinCullMargin = 32;
    private const int UsualBinds = 4;

    private static readonly HashSet<PDef> failedDefs = [];

    private readonly List<Bind> binds = new(UsualBinds);
    private bool cp0Explicit;
    private float age;
    private float stoppedAt;
    private bool? deferredEndCap;

    internal ParticleEffect(PDef def)
    {
        Def = def;
        BuiltDetail = ParticleWorld.DetailLevel;
        Root = new PSystem(def, this);
    }

    public PDef Def { get; }
    public PSystem Root { get; }

    /// <summary>Changes whenever the effect is played anew.</summary>
    public int Serial { get; private set; }

    public bool IsStopping { get; private set; }
    public bool IsKilled { get; private set; }

    /// <summary>At lower detail levels it may be ticked only every few frames.</summary>
    public bool Background { get; set; }

    /// <summary>A screen-space effect that may be drawn at a fraction of the screen's resolution.</summary>
    public bool LowRes { get; set; }

    /// <summary>It holds on to something that isn't shown, such as a unit that has gone into the fog.</summary>
    internal bool IsOnHidden
    {
        get
        {
            foreach (var bind in binds)
            {
                if (bind.Cp == 0 && Exists(bind.Target) && !bind.Target.ActiveInHierarchy)
                    return true;
            }
            return false;
        }
    }

    internal int BuiltDetail { get; }

    /// <summary>The world's time when the effect was last in or near the view.</summary>
    internal float LastSeen { get; set; }

    /// <summary>The time of the frames that it skipped, asleep or in the background.</summary>
    internal float Owed { get; set; }

    /// <summary>Spreads the background effects over the frames.</summary>
    internal int RateSlot { get; set; }

    public static bool IsAttachment(SceneObject target) => target.GetInParent<IAttachmentSource>()?.IsAttachment(target) ?? false;

    /// <summary>Starts from the beginning. Until it is set, control point 0 follows the effect's object.</summary>
    public void Play(IParticleEntity? owner = null)
    {
        Rewind();
        cp0Explicit = IsStopping = IsKilled = false;
        deferredEndCap = null;
        age = Owed = 0;
        Serial++;
        LastSeen = ParticleWorld.Time;
        try
        {
            FollowOwnObject();
            Root.SetCpEntity(0, owner);
            Root.Start();
        }
        catch (Exception failure)
        {
            Fail(failure);
        }
    }

    public void SetCp(int index, Vector3 worldPos) => SetCpValue(index, PMath.ToSource(worldPos));

    /// <summary>For points that carry numbers, such as a radius or a colour: nothing is converted.</summary>
    public void SetCpValue(int index, Vector3 value)
    {
        Unbind(index);
        Root.SetCpPos(index, value);
    }

    /// <summary>Takes a position in particle space, and pitch, yaw and roll in degrees.</summary>
    public void SetCpSource(int index, Vector3 pos, Vector3 angles)
    {
        Unbind(index);
        Root.SetCp(index, Root.Cp(index) with { Pos = pos, Rotation = PMath.QAngle(angles) });
    }

    public void SetCpForward(int index, Vector3 forward)
    {
        var point = Root.Cp(index);
        point.SetForward(PMath.DirToSource(forward));
        Root.SetCp(index, point);
    }

    public void SetCpEntity(int index, IParticleEntity? entity) => Root.SetCpEntity(index, entity);

    /// <summary>The point follows an object for as long as that exists.</summary>
    public void BindCp(int index, SceneObject? target, bool orient = false, IParticleEntity? entity = null, Vector3 localOffset = default)
    {
        Unbind(index);
        if (entity is not null)
            SetCpEntity(index, entity);

        if (Exists(target) && PSystem.IsCp(index))
        {
            binds.Add(new Bind(index, target, orient, orient && IsAttachment(target), localOffset));
            Follow(binds[^1]);
        }
    }

    /// <summary>
    /// Ends emission. An effect that is stopped before its first tick was released "to play out": it gets that tick,
    /// and only its endless systems are stopped after it.
    /// </summary>
    public void Stop(bool endCap = true)
    {
        if (IsStopping)
            return;

        IsStopping = true;
        stoppedAt = age;
        if (age > 0)
        {
            Root.Stop(endCap);
        }
        else
        {
            deferredEndCap = endCap;
        }
    }

    /// <summary>The effect shows no more and ends at the next tick.</summary>
    public void Kill() => IsKilled = true;

    /// <summary>Advances the effect; false once it has ended.</summary>
    public bool Tick(float dt)
    {
        if (IsKilled)
            return false;

        age += dt;
        if (!cp0Explicit)
            FollowOwnObject();
        foreach (var bind in binds)
            Follow(bind);

        Root.Update(dt);
        Root.EndFrame();
        if (age > 0 && deferredEndCap is { } endCap)
        {
            deferredEndCap = null;
            Root.Stop(endCap, spareFinite: true);
        }

        // The clock of a suspended root stands still and would never reach the limit.
        float lingered = Root.IsSuspended ? age - stoppedAt : Root.Time - Root.EndCapTime;
        return !Root.IsFinished && !(IsStopping && lingered > LingerLimit);
    }

    /// <summary>The padded box around all that is drawn, in particle space; false when that is nothing.</summary>
    public bool SourceBounds(out Vector3 min, out Vector3 max)
    {
        var box = PBox.Empty;
        float radius = 0;
        Root.Measure(ref box, ref radius);
        var margin = new Vector3(2 * radius + MathF.Max(Def.CullRadius, MinCullMargin));
        min = box.Min - margin;
        max = box.Max + margin;
        return !box.IsEmpty;
    }

    /// <summary>Lets go of the last play: its systems no longer count as alive, and its targets are forgotten.</summary>
    internal void Rewind()
    {
        Root.Reset();
        binds.Clear();
    }

    /// <summary>Stops following anything under a view; the points stay where they are.</summary>
    internal void LetGoOf(ParticleEntity unit)
    {
        Root.Forget(unit);
        for (int i = binds.Count - 1; i >= 0; i--)
        {
            if (binds[i].Target.IsChildOf(unit.View))
                binds.RemoveAt(i);
        }
    }

    /// <summary>Hangs on and follows the places of another view instead of those of the same names on this one.</summary>
    internal void MoveOver(SceneObject from, SceneObject to)
    {
        if (Object.Parent is { } parent && parent.IsChildOf(from))
            Object.SetParent(to.FindDeep(parent.Name) ?? to);
        foreach (ref var bind in CollectionsMarshal.AsSpan(binds))
        {
            if (bind.Target.IsChildOf(from))
                bind = bind with { Target = to.FindDeep(bind.Target.Name) ?? to };
        }
    }

    /// <summary>Ends an effect whose code has thrown, and tells of it once for each definition.</summary>
    internal void Fail(Exception failure)
    {
        Kill();
        if (failedDefs.Add(Def))
            Log.Exception(failure, $"[частицы] {Def.Path}");
    }

    private void Unbind(int index)
    {
        cp0Explicit |= index == 0;
        for (int i = binds.Count - 1; i >= 0; i--)
        {
            if (binds[i].Cp == index)
                binds.RemoveAt(i);
        }
    }

    private void FollowOwnObject() => Follow(new Bind(0, Object, Orient: true, IsAttachment: false, Vector3.Zero));

    private void Follow(in Bind bind)
    {
        if (!Exists(bind.Target))
            return;

        var point = Root.Cp(bind.Cp) with { Pos = PMath.ToSource(bind.Target.TransformPoint(bind.Offset)) };
        if (bind.Orient)
            point = bind.IsAttachment ? point.TurnedLikeAttachment(bind.Target.Rotation) : point.TurnedLike(bind.Target.Rotation);
        Root.SetCp(bind.Cp, point);
    }

    private readonly record struct Bind(int Cp, SceneObject Target, bool Orient, bool IsAttachment, Vector3 Offset);
}
