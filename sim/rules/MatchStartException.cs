namespace Kelvo.Sim;

/// <summary>A match cannot start, because the world it is played in could not be built.</summary>
public sealed class MatchStartException(string message) : Exception(message);
