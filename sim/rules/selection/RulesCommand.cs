namespace Kelvo.Sim;

/// <summary>What a player can do before the match.</summary>
public enum RulesCommandType : byte
{
    PickHero,
    RandomHero,
    PreBuy,
    PreSell,

    /// <summary>Dresses the hero that the player has got.</summary>
    Wear,
}

/// <summary>
/// A command before the match: <paramref name="S"/> names a hero or an item, <paramref name="I"/> indexes the items bought or gives
/// the id of a look.
/// </summary>
public record struct RulesCommand(RulesCommandType Type, string? S = null, int I = 0);
