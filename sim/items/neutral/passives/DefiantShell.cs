namespace Kelvo.Sim;

/// <summary>Once per cooldown the carrier answers an attack with one of its own.</summary>
[PassiveItem("item_defiant_shell")]
public sealed class DefiantShellPassive : ItemPassive
{
    /// <summary>Keeps two shells from answering each other for ever where there are no cooldowns.</summary>
    private bool countering;

    public override void OnParentAttackStart(AttackRecord r)
    {
        if (countering || !Ready || IsIllusion || Parent is not { IsAlive: true, Invulnerable: false, IsDisarmed: false })
            return;
        if (r.Attacker is IllusionUnit or not { IsAlive: true, IsMagicImmune: false } || !Parent.CanAttack(r.Attacker))
            return;

        StartItemCooldown();
        countering = true;
        var counter = Apply<DefiantCounter>(Parent, -1);
        Parent.PlayGesture(Activities.Attack);
        Parent.Orders.PerformAttack(r.Attacker);
        counter?.Destroy();
        countering = false;
    }
}

/// <summary>Sets the damage of a counter that lands at once.</summary>
public sealed class DefiantCounter : ItemMarker
{
    public override float DamageOutgoingMultPct => V("counter_damage") - 100;
}
