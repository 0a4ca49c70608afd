namespace Kelvo.Sim;

/// <summary>The plain movement slow.</summary>
public class SlowModifier : Modifier
{
    /// <summary>Positive: 30 is 30 % slower.</summary>
    public float Pct;

    public string? IconName;

    public override bool OnePerAbility => true;
    public override bool IsDebuff => true;
    public override string? Icon => IconName;
    public override float MoveSpeedPct => -Pct;
}
