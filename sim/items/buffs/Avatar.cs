namespace Kelvo.Sim;

/// <summary>Immunity to magic for a while. Each use raises the item's level, which the hero keeps even for a new item.</summary>
[ItemBehaviour("item_black_king_bar")]
public sealed class AvatarLogic : ItemLogic
{
    private int MaxLevel => Math.Max(1, Whole("max_level"));

    public override void OnPurchased() => CatchUp();

    public override void OnEquip() => CatchUp();

    public override void OnSpellStart()
    {
        float duration = V("duration");
        if (Level < MaxLevel)
            Inv.BkbUses++;
        CatchUp();
        Sound("KELVO_Item.BlackKingBar.Activate", Owner.Position);
        Apply<AvatarModifier>(Owner, duration);
        Owner.Dispel(DispelFlags.Debuffs);
    }

    private void CatchUp() => Slot.SetLevel(Math.Max(Level, Math.Min(Inv.BkbUses + 1, MaxLevel)));
}

/// <summary>The immunity itself.</summary>
public sealed class AvatarModifier : UndispellableModifier
{
    public override string EffectName => "particles/items_fx/black_king_bar_avatar.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_avatar.qpcf";
    public override int StatusEffectPriority => 150;
    public override bool MagicImmune => true;
    public override bool DebuffImmune => true;
    public override float DebuffImmunityResistPct => V("spell_reduce");
    public override float ModelScalePct => V("model_scale");
}
