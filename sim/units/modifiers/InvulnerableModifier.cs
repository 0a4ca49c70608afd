namespace Kelvo.Sim;

/// <summary>Invulnerability without a health bar.</summary>
public class InvulnerableModifier : Modifier
{
    public override bool Invulnerable => true;
    public override bool NoHealthBar => true;
}
