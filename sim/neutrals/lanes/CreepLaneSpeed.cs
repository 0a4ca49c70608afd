namespace Kelvo.Sim;

/// <summary>A head start or a delay for the early waves of the side lanes, so that they meet nearer to the safe lane's tower.</summary>
public sealed class CreepLaneSpeed : Modifier
{
    public float Pct;

    public override bool IsHidden => true;
    public override float MoveSpeedPct => Pct;
}
