namespace Kelvo.Sim;

/// <summary>The text keys of target refusals that several items share.</summary>
internal static class CastErrors
{
    public const string CantCastOnSelf = "kelvo_hud_error_cant_cast_on_self";
}
