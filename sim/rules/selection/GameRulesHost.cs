namespace Kelvo.Sim;

/// <summary>Drives <see cref="GameRules"/> from the frame loop.</summary>
public sealed class GameRulesHost : Component
{
    protected override void OnFrame() => GameRules.Advance(Time.UnscaledDelta);
}
