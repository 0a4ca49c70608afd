namespace Kelvo.Sim;

/// <summary>Keeps an illusion as large as the shape changer is at the moment, and in the form that he wears.</summary>
public sealed class MorphlingImage : KitPassive
{
    public override float ModelScalePct => Source.Find<MorphlingEbbAndFlowModifier>() is { IsBroken: false } flow ? flow.ModelScalePct : 0;
    public override int ModelPriority => Form?.ModelPriority ?? 0;
    public override string? ModelChange => Form?.ModelChange;
    public override float BaselineModelScale => Form?.BaselineModelScale ?? 0;
    public override float AttackRangeBase => Form?.AttackRangeBase ?? 0;
    public override int AttackCapability => Form?.AttackCapability ?? 0;
    public override string? ProjectileName => Form?.ProjectileName;
    public override string? StatusEffect => Borrowing?.StatusEffect;
    public override int StatusEffectPriority => Borrowing?.StatusEffectPriority ?? -1;

    private HeroUnit Source => ((IllusionUnit)Parent).Source;
    private MorphlingReplicateManager? Borrowing => Source.Find<MorphlingReplicateManager>();
    private MorphlingReplicateForm? Form => Source.Find<MorphlingReplicateForm>();
}
