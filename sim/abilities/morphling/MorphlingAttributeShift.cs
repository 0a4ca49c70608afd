namespace Kelvo.Sim;

/// <summary>Two toggles that pour base strength into agility, or back. Only one runs at a time.</summary>
[Ability(ToAgility, true)]
[Ability(ToStrength, false)]
public sealed class MorphlingAttributeShift(bool toAgi) : KitAbility
{
    public const string ToAgility = "morphling_morph_agi";
    public const string ToStrength = "morphling_morph_str";

    /// <summary>Turns agility into strength, or back when negative. Health goes and comes with it, but the loss never kills.</summary>
    public static void Pour(HeroUnit hero, float strength)
    {
        float health = hero.Health;
        float worth = KelvoRules.HpPerStr * strength;
        if (worth > 0)
            worth *= MathF.Min(1, hero.HealthRestoration);
        hero.ModifyBaseAttributes(strength, -strength);
        hero.SetHealthNonLethal(health + worth);
    }

    public override bool CastableWhileStunned => V("castable_while_stunned") > 0;

    public override void OnToggle(bool on)
    {
        if (!on)
        {
            Own<MorphlingShiftModifier>()?.Destroy();
            return;
        }
        Owner.Ability(toAgi ? ToStrength : ToAgility)?.SwitchOff();
        Apply(Owner, new MorphlingShiftModifier(Owner, toAgi), -1);
    }

    public override void OnOwnerDied(DamageInfo killingBlow) => Slot.Toggled = false;
}

/// <summary>The pouring.</summary>
public sealed class MorphlingShiftModifier(HeroUnit hero, bool toAgi) : KitModifier
{
    public override float ThinkInterval => 1 / MathF.Max(0.01f, V("morph_rate"));

    public override string EffectName => toAgi
        ? "particles/units/heroes/hero_morphling/morphling_morph_agi.qpcf"
        : "particles/units/heroes/hero_morphling/morphling_morph_str.qpcf";

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => LoopSound(toAgi ? "Hero_Morphling.MorphAgility" : "Hero_Morphling.MorphStrengh");

    public override void OnThink()
    {
        if ((toAgi ? hero.BaseStr : hero.BaseAgi) <= 1 || !hero.SpendMana(V("mana_cost") * ThinkInterval))
            return;
        float points = MathF.Floor(V("points_per_tick"));
        MorphlingAttributeShift.Pour(hero, toAgi ? -points : points);
    }
}
