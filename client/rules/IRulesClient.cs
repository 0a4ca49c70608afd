using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Client;

/// <summary>The hero selection as the pick screen sees it, wherever its rules run.</summary>
public interface IRulesClient : IDisposable
{
    event Action<RulesCommand, CommandResult>? Feedback;

    /// <summary>Null until the rules have sent their first view.</summary>
    RulesView? View { get; }

    /// <summary>The local player's id in the rules.</summary>
    int Me { get; }

    /// <summary>Why the rules can no longer be reached; null while they can.</summary>
    string? LostReason => null;

    void Send(RulesCommand command);

    void Leave();

    /// <summary>Gives the setup once the match can start.</summary>
    bool TryFinish([NotNullWhen(true)] out MatchSetup? setup);
}
