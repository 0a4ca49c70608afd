namespace Kelvo.Sim;

// Turning to cast, the cast point, channels, and what interrupts them. What is cast is the business of the callbacks.
public sealed partial class UnitOrders
{
    private const float MinFaceLengthSquared = 1e-6f;
    private const float MinChannelLength = 0.01f;

    private static readonly string[] ScepterMods = [Activities.ScepterModifier];

    private Cast cast;
    private int castAnimTick = -1;

    public bool IsCasting => cast.Running;
    public bool IsChanneling => cast.IsChannel;
    public bool IsInCastPoint => cast is { Running: true, Turning: false, IsChannel: false };
    public string? ChannelName => cast.ChannelName;
    public float ChannelLeft => IsChanneling ? MathF.Max(0, cast.End - SimTime.Now) : 0;
    public float ChannelProgress => IsChanneling ? Maths.Clamp01(1 - ChannelLeft / MathF.Max(cast.Length, MinChannelLength)) : 0;

    /// <summary>Somebody has told the unit what to do next since its latest cast began.</summary>
    public bool IsToldSinceCast { get; set; }

    /// <summary>The channel belongs to an ability, not to an item or a map object, so a silence ends it.</summary>
    public bool AbilityChannel =>
        ChannelName is { } name && !name.StartsWith("item_", StringComparison.Ordinal) && GameData.Abilities?[name] is not null;

    /// <summary>
    /// Turns to the direction or unit, if any, waits out the cast point and calls <paramref name="onDone"/>. With nothing to wait for
    /// that happens at once, and a running cast goes on. Either callback may start the next cast.
    /// </summary>
    public void BeginCast(float castPoint, string? activity, Action? onDone, Action? onInterrupted, Vector3 face = default,
        bool byItem = false, float animRate = 0, Unit? faceUnit = null)
    {
        if (faceUnit == unit)
            faceUnit = null;
        face = (faceUnit is null ? face : faceUnit.Position - unit.Position).Flat();
        bool turns = face.LengthSquared() > MinFaceLengthSquared;
        Begin(new Cast(castPoint, activity, animRate, onDone, onInterrupted)
        {
            ByItem = byItem,
            Face = face,
            FaceUnit = turns ? faceUnit : null,
            Turning = turns,
            Tolerance = Tolerance(face),
        });
    }

    /// <summary>Holds the unit for the duration; unlike a cast point, any order ends it.</summary>
    public void BeginChannel(float duration, string? name, string? activity, Action? onDone, Action? onInterrupted, float animRate = 0)
    {
        BreakChannel();
        BecomeIdle();
        Begin(new Cast(duration, activity, animRate, onDone, onInterrupted) { IsChannel = true, ChannelName = name });
    }

    public void InterruptCast()
    {
        var interrupted = cast.OnInterrupted;
        cast = default;
        interrupted?.Invoke();
    }

    public void BreakChannel()
    {
        if (IsChanneling)
            InterruptCast();
    }

    /// <summary>Shows a cast that has no cast point, unless the unit has something better to show.</summary>
    public void PlayInstantCast(string? activity)
    {
        if (IsCasting || WindingUp || pose != Pose.Idle || string.IsNullOrEmpty(activity))
            return;
        Play(Pose.Cast, activity, unit.CastSpeed, CastMods());
        KeepPoseThisStep();
    }

    public string[]? CastMods() => unit is HeroUnit { HasScepter: true } ? ScepterMods : null;

    private void Begin(Cast next)
    {
        IsToldSinceCast = false;
        CancelWindup();
        if (next.Length <= 0 && !next.Turning)
        {
            next.OnDone?.Invoke();
            return;
        }
        InterruptCast();
        cast = next;
        if (!cast.Turning)
            StartCastPoint();
    }

    private void StartCastPoint()
    {
        cast.Turning = false;
        cast.End = SimTime.Now + cast.Length;
        if (string.IsNullOrEmpty(cast.Activity))
            return;
        bool continuesOwnCast = cast.IsChannel && pose == Pose.Cast && unit.Activity == cast.Activity;
        if (!continuesOwnCast)
            Play(Pose.Cast, cast.Activity, cast.AnimRate > 0 ? cast.AnimRate : unit.CastSpeed, CastMods());
        castAnimTick = SimTime.Tick;
    }

    /// <summary>True when the cast took up this step.</summary>
    private bool ContinueCast()
    {
        if (!IsCasting)
            return false;
        if (CastIsForbidden())
        {
            InterruptCast();
            return false;
        }

        TrackCastFacing();
        if (cast.Turning && IsFacing(cast.Face, cast.Tolerance))
            StartCastPoint();
        if (!cast.Turning && SimTime.Now >= cast.End)
            CompleteCast();
        return true;
    }

    private bool CastIsForbidden()
    {
        if (unit.IsHexed || unit.TauntedBy is not null || (cast.IsChannel && unit.IsFeared))
            return true;
        return cast.ByItem ? unit.IsMuted : unit.IsSilenced && (!cast.IsChannel || AbilityChannel);
    }

    private void TrackCastFacing()
    {
        if (cast.FaceUnit is not { IsAlive: true } tracked)
            cast.FaceUnit = null;
        else if ((tracked.Position - unit.Position).Flat() is var face && face.LengthSquared() > MinFaceLengthSquared)
            cast.Face = face;
        if (cast.Face.LengthSquared() > MinFaceLengthSquared)
            FaceTowards(cast.Face);
    }

    private void CompleteCast()
    {
        var done = cast.OnDone;
        bool animationJustBegan = castAnimTick == SimTime.Tick && !string.IsNullOrEmpty(cast.Activity);
        cast = default;
        done?.Invoke();
        if (IsCasting || !unit.IsAlive)
            return;
        if (animationJustBegan)
            KeepPoseThisStep();
        else
            PlayIdle();
    }

    private void KeepPoseThisStep() => backswingEnd = MathF.Max(backswingEnd, SimTime.Now + SimTime.Dt / 2);

    private struct Cast(float length, string? activity, float animRate, Action? onDone, Action? onInterrupted)
    {
        public readonly bool Running = true;
        public readonly float Length = length;
        public readonly string? Activity = activity;
        public readonly float AnimRate = animRate;
        public readonly Action? OnDone = onDone;
        public readonly Action? OnInterrupted = onInterrupted;
        public bool ByItem;
        public bool IsChannel;
        public string? ChannelName;
        public bool Turning;
        public Vector3 Face;
        public Unit? FaceUnit;
        public float Tolerance;
        public float End;
    }
}
