namespace Kelvo.Sim;

// How the modifier and its parent are shown and heard.
public partial class Modifier
{
    // The modifier itself

    public virtual string? Icon => Ability?.Def.Texture;
    public virtual bool IsHidden => false;
    public virtual string? EffectName => null;
    public virtual bool EffectOverhead => false;

    // The parent's body

    public virtual string? StatusEffect => null;
    public virtual int StatusEffectPriority => -1;
    public virtual string? ModelChange => null;

    /// <summary>Decides between competing models, projectiles and sound sets.</summary>
    public virtual int ModelPriority => 0;

    public virtual float ModelScalePct => 0;
    public virtual float BaselineModelScale => 0;
    public virtual float Translucency => 0;
    public virtual bool NoDraw => false;
    public virtual bool NoHealthBar => false;
    public virtual string HexType => "Generic";

    // The parent's animation and attack

    public virtual string? ActivityModifier => null;
    public virtual bool SuppressesInjured => false;

    /// <summary>A stunned parent keeps its animation.</summary>
    public virtual bool KeepsActivity => false;

    public virtual string? AttackActivity(Unit target) => null;
    public virtual string? AttackSound(Unit target) => null;
    public virtual string? ProjectileName => null;
    public virtual string? SoundSet => null;
}
