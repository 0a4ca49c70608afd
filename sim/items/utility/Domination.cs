namespace Kelvo.Sim;

/// <summary>Takes a creep over and pays part of its bounty at once.</summary>
[ItemBehaviour("item_helm_of_the_dominator")]
[ItemBehaviour("item_helm_of_the_overlord")]
public sealed class HelmOfTheDominatorLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(target is CreepUnit);

    public override string CastFilterError(Unit target) => "kelvo_hud_error_cannot_dominate";

    public override void OnSpellStart()
    {
        if (Target is not CreepUnit { IsAlive: true } creep)
            return;

        MakeRoom();
        creep.Dispel(DispelFlags.Buffs | DispelFlags.Debuffs);
        creep.Orders.MoveDirection(Vector3.Zero);
        creep.Orders.Stop();
        PayBounty(creep, V("bounty_pct") / 100);
        creep.Team = Owner.Team;
        CallOff(creep);
        creep.PlayerOwner = Owner;
        creep.SquadManual = false;
        creep.Object.Get<CreepAI>()?.Enabled = false;
        creep.Object.Get<NeutralAI>()?.Enabled = false;
        creep.Orders.autoAcquire = true;
        if (V("creep_ability_level_increase") > 0)
            creep.AbilityLevelUps++;

        creep.Find<HelmDominated>()?.Destroy();
        Apply(creep, new HelmDominated(Owner), -1);
        creep.Object.GetOrAdd<DominatedAI>();
        creep.PlaySound("KELVO_Item.HotD.Activate");
        ItemFx.Line(Owner, creep, V("is_overlord") > 0 ? ItemLine.Overlord : ItemLine.Dominator);
    }

    /// <summary>At the limit, the creep that has served longest dies.</summary>
    private void MakeRoom()
    {
        var servants = Unit.All.OfType<CreepUnit>().Where(unit => unit.IsAlive && unit.Find<HelmDominated>()?.Master == Owner).ToList();
        if (servants.Count >= Math.Max(1, Whole("count_limit")))
            servants.MinBy(unit => unit.Find<HelmDominated>()!.StartTime)!.ForceKill();
    }

    /// <summary>Who has fought it on its new side would go on and finish it off, if it is hurt enough.</summary>
    private static void CallOff(CreepUnit creep)
    {
        foreach (var unit in Unit.All)
        {
            if (unit.Team != creep.Team)
                continue;
            if (unit.Orders.Target == creep)
                unit.Orders.Target = null;
            if (unit.Orders.WindupTarget == creep)
                unit.Orders.CancelWindup();
        }
    }

    private void PayBounty(CreepUnit creep, float share)
    {
        if (Maths.RoundEven(share * SimRandom.Range(creep.BountyGoldMin, creep.BountyGoldMax)) is > 0 and var gold)
        {
            Owner.AddGold(gold);
            Rewards.Notify(Owner, gold, creep.Position);
        }

        if (share * creep.BountyXp is > 0 and var xp)
        {
            Owner.AddXp(xp);
            SimFx.Alert(OverheadAlertType.Xp, Owner, Maths.RoundEven(xp), Owner.Team);
        }
    }
}

/// <summary>Marks a creep as a hero's servant and strengthens it.</summary>
public sealed class HelmDominated(HeroUnit master) : ItemMarker
{
    private float bonusHealth;

    public HeroUnit Master => master;

    public override bool PermanentAttribute => true;

    /// <summary>The bounty is paid, and what the servant has thrown still lands, after its death.</summary>
    public override bool PersistsThroughDeath => true;

    public override string EffectName => "particles/items5_fx/helm_of_the_dominator_buff.qpcf";
    public override float BonusHealth => bonusHealth;
    public override float BaseAttackBonusDamage => V("creep_bonus_damage");
    public override float Armor => V("creep_bonus_armor");
    public override float HealthRegen => V("creep_bonus_hp_regen");
    public override float ManaRegen => V("creep_bonus_mp_regen");
    public override float ModelScalePct => V("model_scale");
    public override float MoveSpeedBase => V("speed_base");
    public override float BountyGoldOverride => V("bounty_gold");

    public override void OnCreated()
    {
        bonusHealth = Math.Max(0, V("health_min") - Parent.MaxHealth);
        Parent.SetHealthNonLethal(Parent.Health + bonusHealth);
    }

    public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
    {
        if (victim == Parent)
            ReleaseEffects();
    }

    /// <summary>A servant under attack cannot be replaced at once.</summary>
    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (IsPlayerDamage(d, amount))
            Item?.LockFor(V("creep_damage_taken_cooldown"));
    }
}

/// <summary>Makes a dominated creep follow its master and join its attacks, unless the player steers it.</summary>
public sealed class DominatedAI : SimComponent
{
    private Unit unit = null!;
    private Pulse decision = new(Squad.DecisionInterval);

    protected override SimPhase Phase => SimPhase.Think;

    public override void SimTick()
    {
        if (!unit.IsAlive || !decision.IsDue() || unit.SquadManual)
            return;
        if (unit.Find<HelmDominated>()?.Master is { } master && Exists(master) && !Squad.JoinAttack(unit, master))
            Squad.Escort(unit, master);
    }

    protected override void OnCreate() => unit = Object.Get<Unit>()!;
}
