namespace Kelvo.Sim;

/// <summary>A heal for the allies around; nobody gets two of them in a row, from whichever item.</summary>
public abstract class TeamHealLogic(string radiusKey, string sound, string effect) : TeamActiveLogic(radiusKey, sound, effect)
{
    protected abstract float Health { get; }

    protected virtual float Mana => 0;

    protected abstract void ShowHealed(Unit ally);

    protected override void Help(Unit ally)
    {
        if (ally.Find<MekansmNoHeal>() is not null)
            return;

        float health = Health + V("max_health_pct_heal_amount") * ally.MaxHealth / 100;
        ally.Heal(health, Owner, Slot);
        ally.GiveMana(Mana);
        ShutOut(ally, new MekansmNoHeal());
        SimFx.Alert(OverheadAlertType.Heal, ally, Maths.RoundEven(health));
        if (Mana > 0)
            SimFx.Alert(OverheadAlertType.ManaAdd, ally, Maths.RoundEven(Mana));

        ShowHealed(ally);
    }
}

/// <summary>The ally has had a team heal lately.</summary>
public sealed class MekansmNoHeal : ItemMarker;

/// <summary>The plain team heal.</summary>
[ItemBehaviour("item_mekansm")]
public sealed class MekansmLogic() : TeamHealLogic("heal_radius", "KELVO_Item.Mekansm.Activate", "particles/items2_fx/mekanism.qpcf")
{
    protected override float Health => V("heal_amount");

    public override Modifier CreateIntrinsic() => new MekansmAura();

    protected override void ShowHealed(Unit ally)
    {
        ally.PlaySound("KELVO_Item.Mekansm.Target");
        Fx.On("particles/items2_fx/mekanism_recipient_subtle.qpcf", ally);
    }
}

/// <summary>The healer's aura.</summary>
public sealed class MekansmAura : PlainAura<MekansmAura, MekansmAuraBuff>;

/// <summary>The healer's regeneration.</summary>
public sealed class MekansmAuraBuff : HealthRegenAuraBuff;

/// <summary>The team heal that also gives mana.</summary>
[ItemBehaviour("item_guardian_greaves")]
public sealed class GreavesLogic() : TeamHealLogic("replenish_radius", "Item.GuardianGreaves.Activate", "particles/items3_fx/warmage.qpcf")
{
    protected override float Health => V("replenish_health");

    protected override float Mana => V("replenish_mana");

    public override Modifier CreateIntrinsic() => new GreavesAura();

    protected override void ShowHealed(Unit ally)
    {
        ally.PlaySound("Item.GuardianGreaves.Target");
        Fx.On(ally.IsHero ? "particles/items3_fx/warmage_recipient.qpcf" : "particles/items3_fx/warmage_recipient_nonhero.qpcf", ally);
    }
}

/// <summary>The greaves' aura.</summary>
public sealed class GreavesAura : PlainAura<GreavesAura, GreavesAuraBuff>;

/// <summary>Regeneration; the wearer gets more of it while badly hurt.</summary>
public sealed class GreavesAuraBuff : HealthRegenAuraBuff
{
    public override float ManaRegen => V("aura_mana_regen");

    public override float HealthRegen => WearerInNeed ? V("aura_health_regen_bonus") : base.HealthRegen;

    private bool WearerInNeed =>
        ParentHas<GreavesAura>() && Parent.IsHero && Parent.Health * 100 < Parent.MaxHealth * V("aura_bonus_threshold");
}
