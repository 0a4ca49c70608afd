namespace Kelvo.Sim;

/// <summary>Turns its owner into a ghost.</summary>
[ItemBehaviour("item_ghost")]
public sealed class GhostLogic() : SelfBuffLogic<GhostState>("duration", "KELVO_Item.GhostScepter.Activate");

/// <summary>A ghost can neither attack nor be attacked and suffers more from magic. Immunity to debuffs suspends all of it.</summary>
public abstract class GhostForm(string magicResistKey) : ItemModifier
{
    public bool Active => !Parent.IsDebuffImmune;

    public override string EffectName => "particles/items_fx/ghost.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_ghost.qpcf";
    public override float Translucency => 0.25f + 0.005f * (MathF.Sin(6 * SimTime.Now) + 5);
    public override bool AttackImmune => Active;
    public override bool Disarmed => Active;
    public override float MagicResistDecrepifyPct => Active ? V(magicResistKey) : 0;

    public override bool NoDamage(DamageType type) => type == DamageType.Physical && Active;
}

/// <summary>The ghost form that a hero takes of its own will.</summary>
public sealed class GhostState() : GhostForm("extra_spell_damage_percent")
{
    public override int StatusEffectPriority => 30;
}
