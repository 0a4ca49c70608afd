namespace Kelvo.Sim;

/// <summary>What came of a command; with a <see cref="CommandResult.CastError"/> perhaps the text key of the reason.</summary>
public readonly record struct CommandAnswer(CommandResult Result, string? Reason = null)
{
    public static implicit operator CommandAnswer(CommandResult result) => new(result);
}
