namespace Kelvo.Sim;

/// <summary>Carries the plain numbers of all equipped items to the hero; recomputed from scratch after every inventory change.</summary>
public sealed class ItemStatsModifier(Inventory inventory) : Modifier
{
    private ItemStats stats = new();

    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
    public override bool PermanentAttribute => true;

    public override float Str => stats.Str;
    public override float Agi => stats.Agi;
    public override float Int => stats.Int;
    public override float BonusDamage => stats.Damage;
    public override float Armor => stats.Armor;
    public override float AttackSpeed => stats.AttackSpeed;
    public override float BonusHealth => stats.Health;
    public override float BonusMana => stats.Mana;
    public override float BonusManaPct => stats.ManaPct;
    public override float HealthRegen => stats.HealthRegen;
    public override float ManaRegen => stats.ManaRegen;
    public override float MoveSpeedFlat => stats.BootSpeed + stats.LaceSpeed + stats.OtherSpeed;
    public override float MoveSpeedPct => stats.SpeedPct;
    public override float MagicResistPct => (1 - stats.MagicTaken) * 100;
    public override float EvasionPct => (1 - stats.AttacksTaken) * 100;
    public override float SpellAmpPct => stats.StaffSpellAmp + stats.BonusSpellAmp;
    public override float ManaRegenAmpPct => stats.ManaRegenAmp;
    public override float HealthRestorationPct => stats.Restoration;
    public override float SlowResistancePct => stats.SlowResistance;
    public override float StatusResistancePct => stats.StatusResistance;
    public override float CastRangeBonus => stats.CastRange;
    public override float AttackRangeBonus => Parent.IsMeleeNow ? stats.MeleeRange : stats.RangedRange;
    public override float HealSourceAmpPct => stats.HealAmp;
    public override float LifestealPct => stats.Lifesteal;
    public override float SpellLifestealPct => stats.BroochLifesteal + stats.MaskLifesteal + stats.VeilLifesteal;
    public override float CooldownReductionPct => stats.CooldownReduction;
    public override float ManaCostReductionPct => stats.ManaCostReduction;
    public override float BonusNightVision => stats.NightVision;

    public void Recalculate()
    {
        var total = new ItemStats();
        for (int i = 0; i < Inventory.EquippedCount; i++)
        {
            if (inventory.EquippedAt(i) is { } item)
                total.Add(item.Def, inventory.Owner, item);
        }

        if (inventory.BlessingConsumed && ItemDef.Get(ItemNames.Scepter) is { } scepter)
            total.Add(scepter, inventory.Owner, null);

        stats = total;
    }
}
