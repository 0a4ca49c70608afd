namespace Kelvo.Sim;

/// <summary>Shows who strikes a hero hand to hand out of the fog to that hero's side, unless he is invisible.</summary>
public sealed class SeenStriking : UndispellableModifier
{
    /// <summary>Lasts from one blow to the next.</summary>
    public const float Seconds = 2;

    public override bool IsHidden => true;

    public override bool ProvidesFowPositionTo(Team viewer) => viewer == Caster?.Team && !Parent.Invisible;
}
