namespace Kelvo.Sim;

/// <summary>The speed that the river gives a unit which faces downstream.</summary>
public sealed class PathMoveSpeed : Modifier
{
    public const float MaxBonus = 150;

    // The cosines of the angle to the current at which the bonus begins and at which it is full.
    private const float Across = 0.1f;
    private const float Along = 0.9f;

    public float Bonus { get; private set; }

    public override bool IsHidden => Bonus == 0;
    public override string Icon => "morphling_adaptive_strike_str";
    public override float MoveSpeedPostMultiplier => Bonus;
    public override float MoveSpeedMaxBonus => Bonus;

    /// <summary>Only currents of the types 1 and 2 carry; <paramref name="facing"/> is the cosine of the angle to the current.</summary>
    public void Set(int type, float facing) => Bonus = type is 1 or 2 ? Maths.InverseLerp(Across, Along, facing) * MaxBonus : 0;
}
