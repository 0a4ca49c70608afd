namespace Kelvo.Content;

/// <summary>Something wrong in a map file, with the value that causes it.</summary>
public sealed class MapFault(Json node, string message) : Exception(message)
{
    public Json Node { get; } = node;
}
