namespace Kelvo.Sim;

// What the modifiers make of the unit's appearance.
public partial class Unit
{
    public bool NoDraw => Any(ModifierTrait.NoDraw, static m => m.NoDraw);
    public bool NoHealthBar => Any(ModifierTrait.NoHealthBar, static m => m.NoHealthBar);
    public float Translucency => Largest(ModifierTrait.Translucency, static m => m.Translucency);

    /// <summary>A hex is seen through every other change of shape; one that names no model leaves the choice to the clients.</summary>
    public string? ModelOverride => IsHexed
        ? Look(ModifierTrait.ModelChange, static m => m.Hexed ? m.ModelChange : null)
        : Look(ModifierTrait.ModelChange, static m => m.ModelChange);

    public string? AttackProjectile => Look(ModifierTrait.ProjectileName, static m => m.ProjectileName) ?? Def.ProjectileModel;
    public string? SoundSet => Look(ModifierTrait.SoundSet, static m => m.SoundSet) ?? Def.Raw["SoundSet"]?.Text;
    public float EntityModelScale => Def.ModelScale * (IsHero ? KelvoRules.HeroModelScale : 1) * ModelScaleMult;

    /// <summary>The status effect of the highest priority; the newer one among equals.</summary>
    public string? StatusFx
    {
        get
        {
            Modifier? best = null;
            foreach (var m in With(ModifierTrait.StatusEffect))
            {
                if (!string.IsNullOrEmpty(m.StatusEffect) && (best is null || m.StatusEffectPriority >= best.StatusEffectPriority))
                    best = m;
            }
            return best?.StatusEffect;
        }
    }

    public float ModelScaleMult
    {
        get
        {
            float scale = Factor(ModifierTrait.ModelScalePct, static m => m.ModelScalePct);
            if (LastPositive(ModifierTrait.BaselineModelScale, static m => m.BaselineModelScale) is { } baseline && Def.ModelScale > 0)
                scale *= baseline / Def.ModelScale;
            return MathF.Max(0.01f, scale);
        }
    }

    /// <summary>The name offered with the highest model priority; the newer one among equals.</summary>
    private string? Look(ModifierTrait trait, Func<Modifier, string?> read)
    {
        string? best = null;
        int priority = int.MinValue;
        foreach (var m in With(trait))
        {
            if (read(m) is { } name && m.ModelPriority >= priority)
            {
                best = name;
                priority = m.ModelPriority;
            }
        }
        return best;
    }
}
