namespace Kelvo.Sim;

/// <summary>A share of all damage comes later, spread over some seconds; whoever dealt it keeps the credit.</summary>
[PassiveItem("item_prophets_pendulum")]
public sealed class ProphetsPendulumPassive : ItemPassive
{
    private readonly List<Delayed> queue = [];

    public override float ThinkInterval => IntervalOf("damage_interval");

    public override float Absorb(DamageInfo d, float amount)
    {
        float share = V("delay_pct") / 100;
        if (IsDebt(d) || Parent.PassivesDisabled || share is <= 0 or >= 1)
            return amount;

        int ticks = Math.Max(1, Maths.RoundEven(V("delay_time") / ThinkInterval));
        queue.Add(new Delayed(d.Attacker, share * amount / ticks, ticks));
        return amount - share * amount;
    }

    public override void OnThink()
    {
        // A death empties the queue in the middle of this loop.
        for (int i = queue.Count - 1; i >= 0 && i < queue.Count; i--)
        {
            var due = queue[i];
            if (due.Ticks > 1)
                queue[i] = due with { Ticks = due.Ticks - 1 };
            else
                queue.RemoveAt(i);
            Parent.TakeDamage(new DamageInfo(due.Attacker, Ability, due.PerTick, DamageType.Pure) { HpLoss = true, NoSpellAmp = true });
        }
    }

    public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
    {
        if (victim == Parent)
            queue.Clear();
    }

    /// <summary>What any pendulum has put off comes in full: two of them would delay each other's debt for ever.</summary>
    private bool IsDebt(DamageInfo d) => d.HpLoss && d.Ability?.Def == Ability?.Def;

    private readonly record struct Delayed(Unit? Attacker, float PerTick, int Ticks);
}
