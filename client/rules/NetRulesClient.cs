using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Client;

/// <summary>The hero selection of a dedicated server. Once its session is gone it knows nothing and does nothing.</summary>
public sealed class NetRulesClient : IRulesClient
{
    private readonly NetSession session;

    public NetRulesClient(NetSession session)
    {
        this.session = session;
        session.RulesFeedback += PassOn;
    }

    public event Action<RulesCommand, CommandResult>? Feedback;

    public RulesView? View => Live?.Rules;

    public int Me => View?.Player ?? 0;

    public string? LostReason => Live?.Client is { State: not (NetClientState.Rejected or NetClientState.Lost) }
        ? null
        : Live?.Client?.RejectText ?? NetSession.ConnectionLost;

    private NetSession? Live => Exists(session) ? session : null;

    /// <summary>How a game joins the match that its server has started.</summary>
    public static MatchSetup SetupOf(MatchStartInfo start) => new()
    {
        Remote = true,
        LocalPlayer = start.Player,
        Mode = start.Mode,
        BotDifficulty = start.Difficulty,
        Team = start.Team,
        Hero = start.Hero,
    };

    public void Send(RulesCommand command) => Live?.SendRules(command);

    public void Leave() => Live?.Leave();

    public bool TryFinish([NotNullWhen(true)] out MatchSetup? setup)
    {
        setup = Live?.Start is { } start ? SetupOf(start) : null;
        return setup is not null;
    }

    public void Dispose()
    {
        Feedback = null;
        session.RulesFeedback -= PassOn;
    }

    private void PassOn(RulesCommand command, CommandResult result) => Feedback?.Invoke(command, result);
}
