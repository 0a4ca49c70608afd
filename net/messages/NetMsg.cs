namespace Kelvo.Net;

/// <summary>The first byte of every message. Snapshots, their acknowledgements and command copies travel unreliably.</summary>
public enum NetMsg : byte
{
    Welcome = 1,
    LobbyState,
    LobbyCmd,
    RulesView,
    RulesCmd,
    RulesFeedback,
    MatchStart,
    MapLoaded,
    WorldState,
    Snap,
    Ack,
    Stream,
    Feedback,
    Cmds,
    PauseState,
    MatchEnd,
    Bye,
    CmdsRe,
}
