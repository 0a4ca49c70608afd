namespace Kelvo.Sim;

/// <summary>The hero shoots himself at a point, and stuns and hurts the enemies there at the cost of part of his health.</summary>
[Ability("techies_suicide")]
public sealed class TechiesBlastOff : KitAbility
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart()
    {
        var landing = JumpPoint(CastRange);
        Owner.Orders.StopToJump();
        Apply(Owner, new TechiesLeap(landing), V("duration"));
        Owner.PlaySound("Hero_Techies.BlastOff.Cast");
    }
}

/// <summary>The flight. It ends in the blast at its goal, even when the hero dies on the way.</summary>
public sealed class TechiesLeap(Vector3 to) : KitFixture
{
    private const string TrailFx = "particles/units/heroes/hero_techies/techies_blast_off_trail.qpcf";
    private const string BlastFx = "particles/units/heroes/hero_techies/techies_blast_off.qpcf";
    private const float RisePerSquareSecond = 500;
    private const float Clearance = 100;

    private BallisticArc arc;

    public override float ThinkInterval => SimTime.Dt;
    public override bool Stunned => true;
    public override string ActivityModifier => "suicide";

    public override void OnCreated()
    {
        arc = new BallisticArc(Parent.Position, to, RisePerSquareSecond * Duration * Duration, Clearance, TechiesTrapUnit.Gravity);
        if (arc.Time > Duration)
            SetDuration(arc.Time + SimTime.Dt);
        Effect = Fx.On(TrailFx, Parent, Attachments.HitLocation);
    }

    public override void OnThink()
    {
        float elapsed = SimTime.Now - StartTime;
        if (elapsed >= arc.Time)
            Destroy();
        else
            Parent.Position = arc.At(elapsed);
    }

    public override void OnDestroy()
    {
        Parent.Position = to;
        Parent.FindClearSpace(avoidUnits: false);
        using var foes = Kit.FindableFoes(Parent, to, V("radius"));
        foreach (var foe in foes)
        {
            Damage(foe, V("damage"), DamageType.Magical);
            Stun(foe, V("stun_duration"));
        }
        Fx.Ring(BlastFx, to, V("radius"));
        SimFx.Sound("Hero_Techies.Suicide", to);
        Parent.TakeDamage(new DamageInfo(Parent, Ability, Parent.Health * V("hp_cost") / 100, DamageType.Pure) { HpLoss = true });
    }
}
