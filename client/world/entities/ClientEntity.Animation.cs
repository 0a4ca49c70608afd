namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    // The playback speeds of a run clip. Short legs need a high one to keep up without sliding.
    public const float MinRunPace = 0.5f;
    public const float MaxRunPace = 4.5f;

    private const string AnticipationGood = "particles/base_attacks/ranged_tower_anticipation_good.qpcf";
    private const string AnticipationBad = "particles/base_attacks/ranged_tower_anticipation_bad.qpcf";
    private const int NotPlayed = -1;
    private const float MinStride = 0.05f;
    private const float DefaultMoveSpeed = 300;

    /// <summary>Activities that begin like this are played to their end even when the server goes idle earlier.</summary>
    private static readonly string[] HeldPrefixes = [Activities.Spawn, "ACT_KELVO_CAST", "ACT_KELVO_OVERRIDE_ABILITY", "ACT_KELVO_RAZE"];

    private int playedSeq = NotPlayed;
    private int playedGestureSeq;
    private float holdUntil;
    private bool flailing;
    private FxHandle anticipation;
    private OwnAnimation? ownAnimation;

    internal bool ActivityIsShown => playedSeq == ActivitySeq;

    /// <summary>The playback speed at which the feet of the run clip keep pace with the ground.</summary>
    internal float RunScale => Anim is { CurrentStrideWorld: > MinStride and var stride }
        ? Maths.Clamp(GroundSpeed / stride, MinRunPace, MaxRunPace)
        : Maths.Clamp(MoveSpeed / MathF.Max(Def?.MoveSpeed ?? DefaultMoveSpeed, KelvoRules.MinMoveSpeed), 0.7f, 1.6f);

    private static bool HeldToEnd(string activity)
    {
        foreach (string prefix in HeldPrefixes)
        {
            if (activity.StartsWith(prefix, StringComparison.Ordinal))
                return true;
        }

        return false;
    }

    private void ForgetPlayback()
    {
        playedSeq = NotPlayed;
        holdUntil = 0;
        flailing = false;
    }

    /// <summary>Counts the server's activity as shown.</summary>
    internal void SkipActivity() => playedSeq = ActivitySeq;

    /// <summary>Goes over into the server's activity without starting the clip again.</summary>
    internal void ContinueActivity()
    {
        Anim!.Continue(Activity!, ActivitySpeed, ActivityMods, GameData.ClipSeed(Id, ActivitySeq));
        HoldIfNeeded(Activity!);
    }

    private void PlayActivity()
    {
        if (IsPredicted)
            playedSeq = NotPlayed;
        else
            ShowActivity();
    }

    /// <summary>Plays the server's activity.</summary>
    internal void ShowActivity()
    {
        playedSeq = state.ActivitySeq;
        if (Kind == EntityKind.Building && Activity == Activities.Attack && Npc?.Contains("_tower") == true)
            WarnOfTowerShot();
        if (flailing || (Time.Now < holdUntil && Activity == Activities.Idle))
            return;

        holdUntil = 0;
        if (Dormant || Activity is null || Anim?.Has(Activity) != true)
            return;

        float speed = Activity == Activities.Run ? RunScale : state.ActivitySpeed;
        Play(Activity, speed, state.ActivityMods, GameData.ClipSeed(Id, state.ActivitySeq));
    }

    internal void Play(string activity, float speed, string[]? modifiers = null, int seed = -1)
    {
        Anim!.Play(activity, speed, modifiers ?? [], seed);
        HoldIfNeeded(activity);
    }

    private void HoldIfNeeded(string activity) => holdUntil = HeldToEnd(activity) ? Time.Now + Anim!.CurrentRemaining : 0;

    private void PlayNewGesture(bool play)
    {
        if (play && state.GestureSeq != playedGestureSeq && Alive && !string.IsNullOrEmpty(state.Gesture))
            Anim?.GestureFull(state.Gesture, state.GestureMods ?? [], 1);
        playedGestureSeq = state.GestureSeq;
    }

    private void UpdateAnimation()
    {
        if (IsOwn && Alive && Anim is { } anim)
            (ownAnimation ??= new OwnAnimation(this)).Update(anim);
        if (IsPredicted)
            return;

        if (holdUntil > 0 && Time.Now >= holdUntil)
        {
            holdUntil = 0;
            if (Anim?.CurrentActivity != Activity)
                PlayActivity();
        }

        if (Alive && Activity == Activities.Run && Anim?.CurrentActivity == Activities.Run)
            Anim.SetSpeed(RunScale);
    }

    private void SetFlailing(bool wanted)
    {
        if (flailing == wanted)
            return;

        flailing = wanted;
        if (!wanted)
            PlayActivity();
        else if (Anim?.Has(Activities.Flail) == true)
            Play(Activities.Flail, 1);
        else if (Anim?.Has(Activities.Disabled) == true)
            Play(Activities.Disabled, 1);
    }

    private void WarnOfTowerShot()
    {
        if (!Visible)
            return;

        anticipation.Release();
        var muzzle = Attachment(Attachments.Attack1) ?? View!;
        string effect = Team == Team.Dire ? AnticipationBad : AnticipationGood;
        anticipation = KelvoFx.Create(effect, muzzle.Position, Quaternion.Identity, muzzle);
    }

    /// <summary>A named point of the shown model. Models without an animator, such as towers, mark theirs with child objects.</summary>
    public SceneObject? Attachment(string name) => Anim is not null ? Anim.Attachment(name) : View?.FindDeep(name);
}
