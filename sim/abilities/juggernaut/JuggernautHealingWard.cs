namespace Kelvo.Sim;

/// <summary>Plants a fragile ward that follows the hero and heals the allies around it.</summary>
[Ability("juggernaut_healing_ward")]
public sealed class JuggernautHealingWard : KitAbility
{
    private const string EruptFx = "particles/units/heroes/hero_juggernaut/juggernaut_healing_ward_eruption.qpcf";
    private const float UnaimedDistanceBehind = 150;

    public float Radius => V("healing_ward_aura_radius");

    public override AimShape Aim => new(AimKind.Point, CastRange, Radius);

    public override void OnSpellStart()
    {
        bool aimed = AimWorld.HasValue || AimShape.IsAimed(AimVector);
        var point = Kit.OpenGround(aimed ? AimPoint(CastRange) : InFront(-UnaimedDistanceBehind));
        Fx.Witnessed.Sound("Hero_Juggernaut.HealingWard.Cast", point);
        Fx.Witnessed.At(EruptFx, point);
        new HealingWardUnit(this).Plant(point);
    }
}

/// <summary>The ward. Its health counts attacks; spells do nothing to it.</summary>
public sealed class HealingWardUnit(JuggernautHealingWard ability) : Follower
{
    private const string Npc = "npc_kelvo_juggernaut_healing_ward";
    private const string WardFx = "particles/units/heroes/hero_juggernaut/juggernaut_healing_ward.qpcf";
    private const float HealLinger = 2.5f;

    private readonly int hits = ability.Whole("healing_ward_bonus_health") + 1;
    private Pulse aura = new(0.2f);
    private int effect;
    private int sound;

    public override float BaseMaxHealth => hits;
    public override float BaseHealthRegen => 0;

    protected override float CorpseTime => 0.5f;
    protected override bool IsSpent => base.IsSpent || !ability.HasCaster;

    public void Plant(Vector3 point)
    {
        if (!Enter(Npc, ability.Owner, point, ability.V("AbilityDuration")))
            return;
        Orders.autoAcquire = false;
        effect = Fx.On(WardFx, this).Value(1, ability.Radius, 0, -ability.Radius).Bind(2, this, "flame_attachment");
        sound = PlaySound("Hero_Juggernaut.HealingWard.Loop");
    }

    public override void SimTick()
    {
        base.SimTick();
        if (!IsAlive || !aura.IsDue())
            return;
        using var allies = Area.Allies(this, Position, ability.Radius);
        foreach (var ally in allies)
        {
            if (ally is not HealingWardUnit)
                ability.Apply<HealingWardHeal>(ally, HealLinger);
        }
    }

    protected override void Decide()
    {
        if (SquadManual || !Owner.IsAlive)
            return;
        if (DistanceTo(Owner) > Def.F("FollowRange") + Owner.HullRadius)
            Orders.MoveTo(Owner.Position);
        else if (Orders.Current == UnitOrders.Order.Move)
            Orders.Stop();
    }

    protected override float ModifyIncoming(DamageInfo d, float amount) => d.IsAttack ? 1 : 0;

    protected override void OnDeath(DamageInfo killingBlow)
    {
        SimFx.Sound("Hero_Juggernaut.HealingWard.Stop", Position);
        base.OnDeath(killingBlow);
    }

    protected override void ReleaseEffects()
    {
        Fx.Release(ref effect);
        Fx.Silence(ref sound);
    }
}

/// <summary>Regeneration of a share of the maximum health.</summary>
public sealed class HealingWardHeal : Modifier
{
    public override float HealthRegen => Parent.MaxHealth * V("healing_ward_heal_amount") / 100;
}
