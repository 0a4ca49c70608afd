namespace Kelvo.Sim;

/// <summary>Ties the hero to an ally, who shares her healing and mana and lends her its speed. Enemies trip over the ribbon.</summary>
[Ability("wisp_tether")]
public sealed class WispTether : UnitTargetAbility
{
    /// <summary>Keeps a double tap from breaking the ribbon at once.</summary>
    private const float BreakCooldown = 0.25f;

    public override bool CanTargetAllies => true;

    private AbilitySlot? Break => Owner.Logic<WispTetherBreak>()?.Slot;

    /// <summary>The living ally that the unit is tied to.</summary>
    public static Unit? PartnerOf(Unit wisp) => wisp.Find<WispTetherModifier>()?.Target is { IsAlive: true } partner ? partner : null;

    public override bool TargetFilter(Unit target) => target != Owner && !Owner.IsEnemy(target);

    public void BreakTether() => Own<WispTetherModifier>()?.Destroy();

    public void ShowBreak(bool shown) => Slot.ShowCompanion(Break, shown);

    protected override void CastOn(Unit target)
    {
        if (!TargetFilter(target))
            return;
        if (Own<WispOverchargeModifier>() is not null)
            Owner.Logic<WispOvercharge>()?.Share(target);
        BreakTether();
        if (Apply(Owner, new WispTetherModifier(target), -1) is null)
            return;
        Apply<WispTetherHaste>(target, -1);
        ShowBreak(true);
        Break?.StartCooldown(BreakCooldown);
        if (Owner.DistanceTo(target) >= V("latch_distance") && !Owner.IsRooted)
            Apply(Owner, new WispTetherLatch(target), -1);
    }
}

/// <summary>Unties the ribbon.</summary>
[Ability("wisp_tether_break")]
public sealed class WispTetherBreak : KitAbility
{
    public override void OnSpellStart() => Owner.Logic<WispTether>()?.BreakTether();
}

/// <summary>The ribbon, on the hero. However it ends, it takes with it all that it gave.</summary>
public sealed class WispTetherModifier(Unit target) : KitModifier
{
    private const string RibbonFx = "particles/units/heroes/hero_wisp/wisp_tether.qpcf";
    private const float LineSlack = 50;
    private const float MaxStretch = 2150;

    /// <summary>Keeps two who are tied to each other from sharing back and forth for ever.</summary>
    private bool busy;

    private bool computingSpeed;

    public Unit Target => target;
    public override float ThinkInterval => 0.1f;
    public override float BonusDamage => V("tethered_unit_damage");

    public override float MoveSpeedAbsolute
    {
        get
        {
            if (computingSpeed || !target.IsAlive || target.Find<WispTetherModifier>() is not null)
                return 0;
            computingSpeed = true;
            try
            {
                float speed = MathF.Max(Parent.MoveSpeed, target.MoveSpeed) * (1 + V("self_bonus") / 100);
                return Math.Clamp(speed, KelvoRules.MinMoveSpeed, KelvoRules.MaxMoveSpeed);
            }
            finally
            {
                computingSpeed = false;
            }
        }
    }

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated()
    {
        Effect = Fx.Between(RibbonFx, Parent, target).Size(2, V("latch_distance"));
        LoopSound("Hero_Wisp.Tether");
        Unit.AnyHealed += OnHealed;
        Unit.AnyManaGained += OnMana;
        UnitOrders.AnyAttack += OnAttack;
        AtRemoval(() =>
        {
            Unit.AnyHealed -= OnHealed;
            Unit.AnyManaGained -= OnMana;
            UnitOrders.AnyAttack -= OnAttack;
        });
        OnThink();
    }

    public override void OnThink()
    {
        if (!target.IsAlive || Parent.DistanceTo(target) > MathF.Min(V("radius"), V("AbilityCastRange") + MaxStretch))
            Destroy();
        else
            TripFoes();
    }

    public override void OnDestroy()
    {
        Parent.PlaySound("Hero_Wisp.Tether.Stop");
        Parent.Find<WispTetherLatch>()?.Destroy();
        target.Find<WispTetherHaste>(Parent)?.Destroy();
        target.Find<WispOverchargeModifier>(Parent)?.Destroy();
        Logic<WispTether>().ShowBreak(false);
    }

    private void TripFoes()
    {
        using var near = Kit.FindableFoes(Parent, (Parent.Position + target.Position) / 2, Parent.DistanceTo(target));
        foreach (var foe in near)
        {
            if (Course.SegmentDistance(foe.Position, Parent.Position, target.Position) > foe.HullRadius + LineSlack)
                continue;
            Apply<WispTetherSlow>(foe, V("slow_duration"));
            if (foe.IsHero)
                Fx.On(WispFx.Hit, foe, Attachments.HitLocation);
        }
    }

    private void OnHealed(Unit healed, float amount, Unit? source, AbilitySlot? ability)
    {
        if (!Shares(healed))
            return;
        using var sharing = new Sharing(this);
        target.Heal(amount * V("tether_heal_amp") / 100, Parent, Ability);
    }

    private void OnMana(Unit filled, float amount)
    {
        if (!Shares(filled))
            return;
        using var sharing = new Sharing(this);
        target.GiveMana(amount * V("tether_mana_amp") / 100);
    }

    private void OnAttack(Unit attacker, Unit victim)
    {
        if (!Shares(attacker) || !target.IsEnemy(victim) || V("tether_attack_damage_pct") is not (> 0 and var pct))
            return;
        using var sharing = new Sharing(this);
        target.Orders.PerformAttack(victim, pct / 100, 0, null);
    }

    private bool Shares(Unit unit) => unit == Parent && !busy && target.IsAlive;

    /// <summary>While it lasts nothing is passed on: two who are tied to each other would never come to an end.</summary>
    private readonly ref struct Sharing
    {
        private readonly WispTetherModifier tether;

        public Sharing(WispTetherModifier tether)
        {
            this.tether = tether;
            tether.busy = true;
        }

        public void Dispose() => tether.busy = false;
    }
}

/// <summary>The other end of the ribbon.</summary>
public sealed class WispTetherHaste : KitModifier
{
    public override float ThinkInterval => 1;
    public override float MoveSpeedPct => V("movespeed");
    public override float BonusDamage => V("tethered_unit_damage");

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => LoopSound("Hero_Wisp.Tether.Target");

    /// <summary>A hero who is taken out of the world unties nothing.</summary>
    public override void OnThink()
    {
        if (Exists(Caster))
            return;
        Parent.Find<WispOverchargeModifier>(Caster)?.Destroy();
        Destroy();
    }
}

/// <summary>Pulls the hero straight to a distant partner, over everything in between.</summary>
public sealed class WispTetherLatch(Unit target) : KitFixture
{
    private const float StopDistance = 300;

    public override float ThinkInterval => SimTime.Dt;
    public override bool Rooted => true;

    /// <summary>Whether anything but the pull itself holds the hero.</summary>
    public static bool IsHindered(Unit wisp) =>
        wisp.IsStunned || wisp.IsHexed || wisp.Has(static m => m.Rooted && m is not WispTetherLatch);

    public override void OnCreated() => Parent.Orders.Stop();

    public override void OnThink()
    {
        float distance = Parent.DistanceTo(target);
        if (IsHindered(Parent) || !target.IsAlive || distance < StopDistance)
        {
            Destroy();
            return;
        }
        float step = MathF.Min(MathF.Max(1, V("latch_speed")) * SimTime.Dt, distance);
        Parent.Position = KelvoHeight.Snap(Course.Between(Parent.Position, target.Position).At(step));
    }

    public override void OnDestroy() => Parent.FindClearSpace(avoidUnits: false);
}

/// <summary>Tangled in the ribbon.</summary>
public sealed class WispTetherSlow : KitDebuff
{
    public override string EffectName => WispFx.Slow;
    public override float ThinkInterval => V("tick_rate");
    public override float AttackSpeed => -V("slow");
    public override float MoveSpeedPct => -V("slow");

    public override void OnCreated() => Parent.PlaySound("Hero_Wisp.Tether.Stun");

    public override void OnThink()
    {
        if (!Exists(Caster))
            return;
        float dealt = Damage(Parent, V("damage") * ThinkInterval, DamageType.Magical);
        Caster.Heal(dealt * V("damage_to_heal") / 100, Caster, Ability);
    }
}
