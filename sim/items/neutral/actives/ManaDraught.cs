namespace Kelvo.Sim;

/// <summary>Restores mana over time, and refills faster while its owner stands in water.</summary>
[ItemBehaviour("item_mana_draught")]
public sealed class ManaDraughtLogic : ItemLogic
{
    private const float MinDuration = 0.01f;

    public override Modifier CreateIntrinsic() => new ManaDraughtPassive();

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        float mana = V("mana_restore") + unit.MaxMana * V("mana_restore_pct") / 100;
        var regen = new RegenModifier
        {
            IconName = Def.Name,
            ManaPerSec = mana / MathF.Max(MinDuration, V("heal_duration")),
            BreakOnDamage = true,
        };
        Apply(unit, regen, V("heal_duration"))?.Effect = Fx.On("particles/items_fx/mana_draught.qpcf", unit);
        unit.PlaySound("item_mana_draught.cast");
    }
}

/// <summary>Shortens the draught's cooldown in water.</summary>
public sealed class ManaDraughtPassive : ItemPassive
{
    public override float ThinkInterval => 0.5f;

    public override void OnThink()
    {
        if (!Ready && NeutralFx.InWater(Parent))
            Item?.ReduceCooldown(ThinkInterval * V("water_acceleration") / 100);
    }
}
