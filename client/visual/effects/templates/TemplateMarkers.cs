namespace Kelvo.Client;

/// <summary>Marks a part of an effect template that plays only when the effect is released.</summary>
public sealed class KelvoFxEndCap : Component;

/// <summary>Says which control points of an effect template sit on which attachments of a unit.</summary>
public sealed class KelvoFxAttach : Component
{
    public Dictionary<int, string> Attachments { get; } = [];
}
