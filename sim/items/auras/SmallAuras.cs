namespace Kelvo.Sim;

/// <summary>Mana regeneration; of the ring's and the boots' aura, the one that gives more outranks the other.</summary>
[PassiveItem("item_ring_of_basilius")]
public sealed class BasiliusAura : PlainAura<BasiliusAura, BasiliusAuraBuff>
{
    public static int PriorityOf(AbilitySlot? source) => Maths.RoundEven(100 * (source?.Value("aura_mana_regen") ?? 0));

    public override void OnCreated()
    {
        base.OnCreated();
        Aura.SourcePriority = PriorityOf(Ability);
    }
}

/// <summary>Mana regeneration at the rate of its best source.</summary>
public sealed class BasiliusAuraBuff : ItemAuraBuff, IAuraPriorityBuff
{
    public int AuraPriority => BasiliusAura.PriorityOf(Ability);

    public override float ManaRegen => V("aura_mana_regen");
}

/// <summary>Health regeneration for allies.</summary>
[PassiveItem("item_headdress")]
public sealed class HeaddressAura : PlainAura<HeaddressAura, HeaddressAuraBuff>;

/// <summary>An aura buff that gives health regeneration. Each item has its own class, so that those of different items add up.</summary>
public abstract class HealthRegenAuraBuff : ItemAuraBuff
{
    public override float HealthRegen => V("aura_health_regen");
}

/// <summary>The headdress's regeneration.</summary>
public sealed class HeaddressAuraBuff : HealthRegenAuraBuff;

/// <summary>Armour, only for the units of players.</summary>
[PassiveItem("item_buckler")]
public sealed class BucklerAura() : PlainAura<BucklerAura, BucklerAuraBuff>("bonus_aoe_radius")
{
    public override void OnCreated()
    {
        base.OnCreated();
        Aura.Reject = static unit => !ItemPassive.PlayerOwned(unit);
    }
}

/// <summary>The buckler's armour.</summary>
public sealed class BucklerAuraBuff : ItemAuraBuff
{
    public override float Armor => V("bonus_aoe_armor");
}

/// <summary>An aura with a little of everything.</summary>
[PassiveItem("item_vladmir")]
public sealed class VladmirAura : PlainAura<VladmirAura, VladmirAuraBuff>;

/// <summary>Lifesteal, mana regeneration, armour and damage.</summary>
public sealed class VladmirAuraBuff : ItemAuraBuff
{
    public override float LifestealPct => V("lifesteal_aura");
    public override float ManaRegen => V("mana_regen_aura");
    public override float Armor => V("armor_aura");
    public override float BaseDamagePct => V("damage_aura");
}
