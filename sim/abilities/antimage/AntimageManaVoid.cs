namespace Kelvo.Sim;

/// <summary>Damage around an enemy for the mana it is missing.</summary>
[Ability("antimage_mana_void")]
public sealed class AntimageManaVoid : UnitTargetAbility
{
    private const string VoidFx = "particles/units/heroes/hero_antimage/antimage_manavoid.qpcf";

    protected override float AreaRadius => V("mana_void_aoe_radius");

    public override bool TargetFilter(Unit target) => target.LooksLikeHero;

    protected override void CastOn(Unit target)
    {
        var (center, source) = Reflect(target);
        float damage = (center.MaxMana - center.Mana) * V("mana_void_damage_per_mana");
        source.Fx.From(VoidFx, center).Value(1, AreaRadius);
        center.PlaySound("Hero_Antimage.ManaVoid");
        using var victims = Area.Foes(source, center.Position, AreaRadius);
        foreach (var victim in victims)
        {
            Damage(victim, damage, DamageType.Magical, source);
            if (!victim.IsDebuffImmune)
                Stun(victim, V("mana_void_ministun"), source);
        }
    }
}
