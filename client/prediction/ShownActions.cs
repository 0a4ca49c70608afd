using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>
/// The swings and casts that the prediction has put on show, and which of the server's actions they turned out to be. None of it is
/// part of the ghost's history: a replay must not start an animation again. Times are ghost ticks.
/// </summary>
internal sealed class ShownActions
{
    /// <summary>How far a predicted swing and the server's may lie apart and still be one.</summary>
    public const float SwingGrace = 10.499999f;

    private const float CastGrace = 14.999999f;
    private const int ClaimsKept = 4;

    /// <summary>The server's sound of a swing that was heard here arrives within so many seconds, or never.</summary>
    private const float PreAttackMemory = 1.5f;

    private readonly List<int> unmatchedSwings = [];
    private readonly List<int> shownSwings = [];
    private readonly Queue<int> claimed = [];
    private readonly Queue<float> preAttacks = [];
    private readonly List<string> mods = [];
    private (int Serial, CastPhase Phase) cast;

    /// <summary>The cast that still waits for the server's.</summary>
    private (int Start, string? Activity)? unmatchedCast;

    /// <summary>Grows with every start and stop.</summary>
    public int Seq { get; private set; }

    public string? Activity { get; private set; }

    public float Speed { get; private set; }

    public string[]? Mods { get; private set; }

    public bool IsAttack => Activity == Activities.Attack;

    public int PredictedSwings { get; private set; }

    public int MatchedSwings { get; private set; }

    public int PredictedCasts { get; private set; }

    public int MatchedCasts { get; private set; }

    public bool Claimed(int serverSeq) => claimed.Contains(serverSeq);

    public void Reset()
    {
        unmatchedSwings.Clear();
        shownSwings.Clear();
        cast = default;
        unmatchedCast = null;
        Stop();
    }

    public void Stop()
    {
        if (Activity is not null)
            Start(null, 1, null);
    }

    public bool HasSwingNear(int tick)
    {
        foreach (int swing in shownSwings)
        {
            if (Math.Abs(swing - tick) <= SwingGrace)
                return true;
        }

        return false;
    }

    public void StartSwing(ClientEntity me, int tick, float attackSpeed)
    {
        Start(Activities.Attack, attackSpeed / KelvoRules.BaseAttackSpeed, AttackMods(me, attackSpeed));
        DropBefore(shownSwings, tick - Ghost.Memory);
        shownSwings.Add(tick);
        unmatchedSwings.Add(tick);
        PredictedSwings++;
    }

    public void StartCast(ClientEntity me, in CastPlan plan, CastPhase phase, int tick, bool replaying)
    {
        // Serials and phases only grow, so whatever a replay meets up to the latest one has been shown.
        if (replaying && (plan.Serial, phase).CompareTo(cast) <= 0)
        {
            if ((plan.Serial, phase) == cast && unmatchedCast is not null)
                unmatchedCast = (tick, unmatchedCast.Value.Activity);
            return;
        }

        if (plan.Serial != 0)
            cast = (plan.Serial, phase);
        Start(phase == CastPhase.Channel ? plan.ChannelActivity : plan.Activity, plan.Rate, me.ActivityMods);
        unmatchedCast = (tick, Activity);
        PredictedCasts++;
    }

    /// <summary>The predicted swing that the server's at that tick answers, if any.</summary>
    public int? MatchSwing(int serverSeq, int tick, float window)
    {
        int? match = null;
        foreach (int swing in unmatchedSwings)
        {
            if (Math.Abs(swing - tick) > window)
                continue;

            match = swing;
            window = Math.Abs(swing - tick);
        }

        if (match is null)
            return null;

        DropBefore(unmatchedSwings, match.Value + 1);
        Claim(serverSeq);
        MatchedSwings++;
        return match;
    }

    public void MatchCast(int serverSeq, string? activity, int tick)
    {
        if (unmatchedCast is not { } waiting || (activity != waiting.Activity && Math.Abs(tick - waiting.Start) > CastGrace))
            return;

        unmatchedCast = null;
        Claim(serverSeq);
        MatchedCasts++;
    }

    /// <summary>Stops waiting for the swings that the server has not made by that tick. False when there were none.</summary>
    public bool ForgetSwings(int tick)
    {
        int waiting = unmatchedSwings.Count;
        DropBefore(unmatchedSwings, tick - SwingGrace);
        return unmatchedSwings.Count < waiting;
    }

    /// <summary>True when a cast is on show that the server has not begun by that tick; its animation then ends.</summary>
    public bool GiveUpCast(int tick)
    {
        if (unmatchedCast is not { } waiting || tick <= waiting.Start + CastGrace)
            return false;

        unmatchedCast = null;
        if (!IsAttack)
            Stop();
        return true;
    }

    public void NotePreAttack() => preAttacks.Enqueue(Time.Now);

    public bool SwallowPreAttack()
    {
        while (preAttacks.TryDequeue(out float playedAt))
        {
            if (Time.Now - playedAt <= PreAttackMemory)
                return true;
        }

        return false;
    }

    private static void DropBefore(List<int> ticks, float limit)
    {
        while (ticks is [var oldest, ..] && oldest < limit)
            ticks.RemoveAt(0);
    }

    private string[] AttackMods(ClientEntity me, float attackSpeed)
    {
        mods.Clear();
        mods.AddRange(me.ActivityMods ?? []);
        foreach (string? name in (ReadOnlySpan<string?>)[Activities.StoppedModifier, Activities.AttackSpeedModifier(me.Def, attackSpeed)])
        {
            if (name is not null && !mods.Contains(name))
                mods.Add(name);
        }

        return Activities.Intern(CollectionsMarshal.AsSpan(mods));
    }

    private void Start(string? activity, float speed, string[]? modifiers)
    {
        Seq++;
        Activity = activity;
        Speed = speed;
        Mods = modifiers;
    }

    /// <summary>Takes one of the server's actions for something that is on show already.</summary>
    public void Claim(int serverSeq)
    {
        claimed.Enqueue(serverSeq);
        if (claimed.Count > ClaimsKept)
            claimed.Dequeue();
    }
}
