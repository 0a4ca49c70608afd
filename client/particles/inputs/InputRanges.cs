namespace Kelvo.Client.Particles;

/// <summary>A range whose two ends are inputs.</summary>
internal readonly record struct FloatInputRange(FloatInput Min, FloatInput Max)
{
    public PRange Eval(PSystem s, int i) => new(Min.Eval(s, i), Max.Eval(s, i));
}

/// <summary>A box whose two corners are inputs.</summary>
internal readonly record struct VecInputBox(VecInput Min, VecInput Max)
{
    public PBox Eval(PSystem s, int i) => new(Min.Eval(s, i), Max.Eval(s, i));
}
