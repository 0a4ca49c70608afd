namespace Kelvo.Client;

/// <summary>
/// Animates the own hero while it is predicted: it runs, swings and casts when its ghost does. The server's activity is shown only
/// where the prediction did not foresee it.
/// </summary>
internal sealed class OwnAnimation(ClientEntity me)
{
    private readonly string? preAttackSound = AttackSounds.Of(me.Def?.Raw["SoundSet"]?.Text)?.PreAttack;
    private bool driven;
    private int seenActionSeq;

    /// <summary>The swing or cast that was started last, until something else is shown.</summary>
    private string? action;

    private static OwnMove OwnMove => GameClient.OwnMove!;

    private static ShownActions Predicted => OwnMove.Actions;

    public void Update(KelvoAnimator anim)
    {
        if (GameClient.OwnMove is not { Active: true })
        {
            HandBack(anim);
            return;
        }

        if (!me.ActivityIsShown && Predicted.Claimed(me.ActivitySeq))
            AdoptClaimed(anim);
        if (OwnMove.ServerAction(me) || OwnMove.GoesOnWith(me))
        {
            ShowUnforeseen(anim);
            return;
        }

        driven = true;
        if (seenActionSeq != Predicted.Seq)
            StartPredicted(anim);
        bool playsOut = action is not null && action == anim.CurrentActivity && (OwnMove.ActionBusy || anim.CurrentRemaining > 0);
        if (OwnMove.Running || !playsOut)
            ShowBase(anim, OwnMove.Running ? Activities.Run : Activities.Idle);
    }

    private void HandBack(KelvoAnimator anim)
    {
        action = null;
        seenActionSeq = GameClient.OwnMove?.Actions.Seq ?? 0;
        if (!driven)
            return;

        driven = false;
        if (anim.CurrentActivity == me.Activity)
            me.SkipActivity();
        else
            me.ShowActivity();
    }

    /// <summary>The server has begun what is on show already: its variant takes over without starting again.</summary>
    private void AdoptClaimed(KelvoAnimator anim)
    {
        me.SkipActivity();
        if (action is not null && action == anim.CurrentActivity)
        {
            me.ContinueActivity();
            action = anim.CurrentActivity;
        }
        else if (!Activities.IsAttack(me.Activity) && !OwnMove.Running)
        {
            me.ShowActivity();
            action = me.Activity;
            seenActionSeq = Predicted.Seq;
        }
    }

    private void ShowUnforeseen(KelvoAnimator anim)
    {
        seenActionSeq = Predicted.Seq;
        if (me.ActivityIsShown && anim.CurrentActivity == me.Activity)
            return;

        action = null;
        me.ShowActivity();
    }

    private void StartPredicted(KelvoAnimator anim)
    {
        seenActionSeq = Predicted.Seq;
        action = anim.Has(Predicted.Activity) ? Predicted.Activity : null;
        if (action is null)
            return;

        // The server will pick the clip by its next number.
        me.Play(action, Predicted.Speed, Predicted.Mods, GameData.ClipSeed(me.Id, me.ActivitySeq + 1));
        if (!Predicted.IsAttack || preAttackSound is null)
            return;

        KelvoSound.Play(preAttackSound, me.ViewPos, me.View);
        Predicted.NotePreAttack();
    }

    private void ShowBase(KelvoAnimator anim, string activity)
    {
        action = null;
        if (anim.CurrentActivity != activity && anim.Has(activity))
        {
            me.Play(activity, 1, me.Activity == activity ? me.ActivityMods : null, GameData.ClipSeed(me.Id, me.ActivitySeq));
        }
        else if (me.Activity == activity && !me.ActivityIsShown)
        {
            me.SkipActivity();
            me.ContinueActivity();
        }

        if (anim.CurrentActivity == Activities.Run)
            anim.SetSpeed(me.RunScale);
    }
}
