namespace Kelvo.Sim;

/// <summary>The stages from an empty room to the end of a match.</summary>
public enum GameState : byte
{
    None,
    HeroSelection,
    StrategyTime,
    TeamShowcase,
    WaitForMap,
    PreGame,
    InProgress,
    PostGame,
    WaitForPlayers,
}

/// <summary>The free time of hero selection, and the overtime that costs gold.</summary>
public enum HeroPickState : byte
{
    None,
    ApSelect,
    SelectPenalty,
}
