namespace Kelvo.Sim;

// Choosing an ability to cast, and the hesitation that makes the lower difficulties easier.
public sealed partial class BotBrain
{
    private readonly Dictionary<AbilitySlot, Usage?> usages = [];
    private (BotOrder Order, float At)? deferred;
    private float useWindowEnd = -1;
    private float useBlockEnd = -1;

    /// <summary>Below Hard, abilities and items rest for part of every few seconds and after each spell.</summary>
    public bool UsageBlocked => SimTime.Now < useBlockEnd;

    /// <summary>The score that an ability or item must beat; invisibility is given up only for the best.</summary>
    internal int UsageBar => me.Invisible ? Usage.Useful : 0;

    private float UsagePause => Diff == BotDifficulty.Medium ? 3 : 6;

    /// <summary>Whether another ability is ready and would be cast now.</summary>
    public bool Wants(string name) => me.Ability(name) is { Visible: true, IsReady: true } slot && UsageOf(slot)?.Consider() > 0;

    /// <summary>Whether another ability would be cast now if it were ready.</summary>
    public bool WantsRaw(string name) => me.Ability(name) is { } slot && UsageOf(slot)?.Consider() > 0;

    public Usage? UsageOf(AbilitySlot slot) => usages.TryGetValue(slot, out var usage) ? usage : usages[slot] = Usage.Create(this, slot);

    private bool UseAbilities()
    {
        if (Diff == BotDifficulty.Passive || me.IsSilenced || me.IsStunned)
            return false;

        (Usage? Usage, int Score) best = (null, UsageBar);
        foreach (var slot in me.Abilities)
        {
            // Even while it rests a bot switches a toggle off, or one that costs health could kill it.
            if ((UsageBlocked && !slot.Toggled) || UsageOf(slot) is not { } usage || !slot.Visible || !slot.IsReady)
                continue;

            int score = usage.Consider();
            if (!slot.Def.Is(AbilityBehavior.Toggle))
            {
                best = score > best.Score ? (usage, score) : best;
            }
            else if (slot.Toggled != score > 0)
            {
                controller.TryCast(slot, Vector3.Zero);
            }
        }

        return Defer(best.Usage?.Execute());
    }

    /// <summary>Gives an order at once or after the bot's reaction time. False when there is none or it was refused.</summary>
    private bool Defer(BotOrder? order)
    {
        if (order is null || Diff >= BotDifficulty.Hard)
            return order?.Give(controller) == true;

        float reaction = SimRandom.Range(0.1f, 0.2f) * (Diff == BotDifficulty.Medium ? 3 : 5);
        deferred = (order.Value, SimTime.Now + reaction);
        return true;
    }

    private void RunDeferred()
    {
        if (deferred is var (order, at) && (SimTime.Now >= at || !me.IsAlive))
        {
            deferred = null;
            if (me.IsAlive && (order.Target is null || Sees(order.Target)))
                order.Give(controller);
        }
    }

    private void UpdateUsageWindow()
    {
        if (Diff < BotDifficulty.Hard && SimTime.Now >= useWindowEnd)
        {
            useWindowEnd = SimTime.Now + (Diff == BotDifficulty.Medium ? 10 : 8);
            useBlockEnd = SimTime.Now + UsagePause;
        }
    }

    private void OnOwnSpell(AbilitySlot slot)
    {
        // An orb, an invocation or a toggle only prepares a spell.
        bool prepares = slot.Def.Is(AbilityBehavior.DontProcOtherAbilities | AbilityBehavior.Toggle);
        if (!prepares && Diff is BotDifficulty.Easy or BotDifficulty.Medium)
            useBlockEnd = SimTime.Now + UsagePause;
    }
}
