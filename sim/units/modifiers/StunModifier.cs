namespace Kelvo.Sim;

/// <summary>The plain stun that abilities, items and creeps share.</summary>
public class StunModifier : Modifier
{
    public const string StunnedFx = "particles/generic_gameplay/generic_stunned.qpcf";
    public const string BashedFx = "particles/generic_gameplay/generic_bashed.qpcf";

    public string? IconName = "roshan_bash";
    public string? Particle = StunnedFx;

    public override bool IsDebuff => true;
    public override bool Stunned => true;
    public override bool EffectOverhead => true;
    public override string? Icon => IconName;
    public override string? EffectName => Particle;

    public override void OnCreated() => Parent.Orders.InterruptCast();

    /// <summary>A short stun after a long one by the same caster doesn't set the victim free.</summary>
    public override void Refresh(float duration)
    {
        float end = EndTime;
        base.Refresh(duration);
        EndTime = MathF.Max(end, EndTime);
    }
}
