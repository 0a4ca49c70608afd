namespace Kelvo.Sim;

/// <summary>Pushes its parent along a line, through trees and over cliffs, and ends when the distance is covered.</summary>
public class ForceStaffPush(Vector3 direction, float distance, float time) : ItemModifier
{
    private const float MinTime = 0.01f;
    private const float Tolerance = 0.001f;

    private Vector3 heading;
    private float left;
    private float stepLength;

    /// <summary>Whether the push is a favour. Set before the push is applied.</summary>
    public bool Friendly { get; init; }

    public override bool AllowMultiple => true;
    public override bool IsDebuff => !Friendly;
    public override bool MotionControlled => true;
    public override bool AffectedByStatusResistance => false;
    public override bool PiercesDebuffImmunity => true;
    public override string EffectName => "particles/items_fx/force_staff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_forcestaff.qpcf";
    public override int StatusEffectPriority => 10;
    public override string ActivityModifier => Friendly ? "forcestaff_friendly" : "forcestaff_enemy";
    public override float ThinkInterval => SimTime.Dt;

    public override void OnCreated()
    {
        heading = ItemFx.Heading(Vector3.Zero, direction, Vector3.UnitZ);
        left = distance * Parent.KnockbackMult(Caster);
        stepLength = left / Math.Max(MinTime, time) * SimTime.Dt;
        Parent.Orders.BreakChannel();
    }

    public override void OnThink()
    {
        float step = Math.Min(stepLength, left);
        var next = Parent.Position + heading * KelvoUnits.U(step);
        left = KelvoNav.InGrid(next) ? left - step : 0;
        if (KelvoNav.InGrid(next))
        {
            Trees.CutInRadius(next, KelvoUnits.U(Parent.HullRadius));
            Parent.Position = Parent.Orders.SnapToGround(next);
        }

        if (left <= Tolerance)
            Destroy();
    }

    /// <summary>The parent goes on with its order, by the way from where it is now.</summary>
    public override void OnDestroy()
    {
        Parent.FindClearSpace();
        Parent.Orders.NewLeg();
    }
}
