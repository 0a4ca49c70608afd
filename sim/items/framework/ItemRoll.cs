namespace Kelvo.Sim;

/// <summary>The running chances of item procs. Items that share one also share their luck.</summary>
public enum ItemRoll
{
    /// <summary>A roll without memory.</summary>
    Independent = 0,
    Volley = 7,
    GreaterCrit = 35,
    LesserCrit = 36,
    Bash = 37,
    Accuracy = 39,
    AbyssalBash = 41,
    Block = 44,
    CrimsonBlock = 45,
    PoorMansShield = 46,
    ChainLightning = 52,
    GreaterChainLightning = 53,
    StaticCharge = 54,
    SerratedShiv = 71,
}
