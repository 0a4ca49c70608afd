namespace Kelvo.Sim;

/// <summary>Takes a tower that is switched off out of the game.</summary>
public sealed class DemoHiddenModifier : Modifier
{
    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
    public override bool Disarmed => true;
    public override bool Invulnerable => true;
    public override bool NoDraw => true;
    public override bool Unselectable => true;
    public override bool OutOfGame => true;
    public override bool NoHealthBar => true;

    public override bool DispellableBy(bool strong) => false;
}

/// <summary>The sandbox's invulnerability: the unit can be hit, but nothing hurts it.</summary>
public sealed class DemoNoDamageModifier : Modifier
{
    public override string Icon => "modifier_invulnerable";

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => Effect = Fx.On(Glyph.FxCreeps, Parent);

    public override float Absorb(DamageInfo d, float amount) => 0;
}

/// <summary>Keeps the target dummy at 1 health or more.</summary>
public sealed class TargetDummyModifier : Modifier
{
    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;

    public override bool DispellableBy(bool strong) => false;

    public override float Absorb(DamageInfo d, float amount) => MathF.Min(amount, MathF.Max(0, Parent.Health - 1));
}
