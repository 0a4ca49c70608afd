namespace Kelvo.Sim;

/// <summary>Now and then a melee attack slows its victim and is followed by a second one at once.</summary>
[PassiveItem("item_echo_sabre", false)]
public sealed class EchoStrikePassive(bool harpoon) : ItemPassive
{
    /// <summary>Set from the first attack of a pair until the second starts.</summary>
    private AttackSpeedBoosted? boost;

    private bool Armed => boost is { IsAttached: true };

    public override void OnAttackStart(AttackRecord r)
    {
        if (Armed)
        {
            boost!.Destroy();
            Parent.Orders.RecalcAttackTimer();
        }
        else if (!r.Secondary && !IsIllusion && Parent.IsMeleeNow && (harpoon ? Parent.Find<HarpoonInternalCd>() is null : Ready))
        {
            Arm();
        }
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type == DamageType.Magical && Armed && GoodTarget(r.Target) && !r.Target.IsMagicImmune)
            Apply<EchoSabreDebuff>(r.Target, V("slow_duration"));

        return 0;
    }

    public override void OnDestroy() => boost?.Destroy();

    private void Arm()
    {
        if (harpoon)
        {
            // The item's own cooldown belongs to its active.
            Parent.AddModifier(new HarpoonInternalCd(), Parent, Ability, Item!.Hastened(V("passive_cooldown")));
        }
        else
        {
            StartItemCooldown();
        }

        boost = Parent.AddModifier(new AttackSpeedBoosted(), Parent, Ability, -1);
        Parent.Orders.ResetAttackTimer();
    }
}

/// <summary>Makes the second attack instant.</summary>
public sealed class AttackSpeedBoosted : ItemMarker
{
    public override bool AllowMultiple => true;
    public override float AttackSpeed => KelvoRules.MaxAttackSpeed;
}

/// <summary>The wait until the harpoon's next double attack.</summary>
public sealed class HarpoonInternalCd : UndispellableModifier
{
    public override bool IsDebuff => true;
    public override bool AffectedByStatusResistance => false;
}

/// <summary>The slow of the first attack.</summary>
public sealed class EchoSabreDebuff : ItemDebuff
{
    public override float MoveSpeedPct => -V("movement_slow");
    public override float AttackSpeed => -V("attack_speed_slow");
}
