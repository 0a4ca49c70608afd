namespace Kelvo.Sim;

/// <summary>Pushes its parent along the ground, past other units, until it has covered the distance or meets an obstacle.</summary>
public class KnockbackModifier : Modifier
{
    public Vector3 Dir;

    /// <summary>Game units.</summary>
    public float Distance;

    /// <summary>Game units per second; 0 spreads the distance over the duration.</summary>
    public float Speed;

    public bool Debuff = true;

    /// <summary>Stuns for the whole duration.</summary>
    public bool Disable = true;

    public bool CutTrees;
    public string? IconName;

    private float moved;

    public override bool OnePerAbility => true;
    public override bool IsDebuff => Debuff;
    public override bool IsHidden => IconName is null;
    public override string? Icon => IconName;
    public override bool Stunned => Disable;
    public override bool NoUnitCollision => true;
    public override bool AffectedByStatusResistance => false;
    public override float ThinkInterval => SimTime.Dt;

    public override void OnCreated()
    {
        Dir = Dir.Flat();
        Dir = Dir.LengthSquared() > 1e-6f ? Vector3.Normalize(Dir) : Vector3.UnitZ;
        Distance *= Parent.KnockbackMult(Caster);
        if (Disable)
            Parent.Orders.BreakChannel();
    }

    public override void OnThink()
    {
        float speed = Speed > 0 ? Speed : Distance / MathF.Max(Duration, 0.01f);
        float step = MathF.Min(Distance - moved, speed * SimTime.Dt);
        if (step <= 0)
            return;

        var next = Parent.Position + Dir * KelvoUnits.U(step);
        if (!KelvoNav.StepOpen(Parent.Position, next, Team.None))
        {
            moved = Distance;
            return;
        }
        if (CutTrees)
            Trees.CutInRadius(next, KelvoUnits.U(Parent.HullRadius));
        Parent.Position = Parent.Orders.SnapToGround(next);
        moved += step;
    }
}
