namespace Kelvo.Sim;

/// <summary>A jet whose damage follows the hero's agility, and whose stun and push follow his strength, on landing.</summary>
[Ability("morphling_adaptive_strike_agi")]
public sealed class MorphlingAdaptiveStrike : UnitTargetAbility
{
    private const string JetFx = "particles/units/heroes/hero_morphling/morphling_adaptive_strike_agi_proj.qpcf";
    private const string AgileFx = "particles/units/heroes/hero_morphling/morphling_adaptive_strike.qpcf";
    private const string StrongFx = "particles/units/heroes/hero_morphling/morphling_adaptive_strike_str.qpcf";

    public override bool SpellAbsorbOnHit => true;

    public override bool TargetFilter(Unit target) => !target.IsMagicImmune;

    protected override void CastOn(Unit target)
    {
        if (!Kit.Findable(target, Owner))
            return;
        float stunMin = V("stun_min");
        float stunMax = V("stun_max");
        Owner.PlaySound("Hero_Morphling.AdaptiveStrikeAgi.Cast");
        Kit.Throw(Owner, target, V("projectile_speed"), JetFx, () => Hit(target, stunMin, stunMax));
    }

    /// <summary>0 while one attribute is at most half of the other, 1 from one and a half times on.</summary>
    private static float Ratio(float attribute, float other) => Maths.Clamp01(attribute / MathF.Max(other, 0.0001f) - 0.5f);

    private void Hit(Unit target, float stunMin, float stunMax)
    {
        if (!HasCaster || !Kit.Findable(target, Owner) || (Owner.IsEnemy(target) && target.TriggerSpellAbsorb(Owner, Slot)))
            return;
        float agility = Owner.Agi;
        float strong = Ratio(Owner.Str, agility);
        bool agile = agility >= Owner.Str;
        float damagePerAgility = Maths.Lerp(V("damage_min"), V("damage_max"), Ratio(agility, Owner.Str));
        target.PlaySound(agile ? "Hero_Morphling.AdaptiveStrikeAgi.Target" : "Hero_Morphling.AdaptiveStrikeStr.Target");
        Owner.PlaySound("Hero_Morphling.AdaptiveStrike");

        float distance = Maths.Lerp(MathF.Floor(V("knockback_min")), MathF.Floor(V("knockback_max")), strong);
        var push = new MorphlingStrikeKnockback { Dir = target.Position - Owner.Position, Distance = distance, IconName = Def.Name };
        Apply(target, push, V("knockback_duration"));
        if (stunMin > 0)
            Stun(target, Maths.Lerp(stunMin, stunMax, strong));
        Damage(target, MathF.Floor(agility * damagePerAgility + V("damage_base")), DamageType.Magical);

        var splash = Fx.At(agile ? AgileFx : StrongFx, Owner.Position).Point(0, Owner.Position).Point(1, target.Position);
        if (!agile)
            splash.Bind(2, Owner);
    }
}

/// <summary>The push, which goes through trees.</summary>
public sealed class MorphlingStrikeKnockback : KnockbackModifier
{
    public MorphlingStrikeKnockback()
    {
        Speed = 1200;
        CutTrees = true;
        Disable = false;
    }

    public override bool DispellableBy(bool strong) => false;

    public override void OnDestroy()
    {
        if (Parent.IsAlive)
            Parent.FindClearSpace(avoidUnits: false);
    }
}
