namespace Kelvo.Data;

/// <summary>A definition or map file is missing or damaged. No match can be played; the message names the file and the fault.</summary>
public sealed class GameDataException(string message, Exception? inner = null) : Exception(message, inner);
