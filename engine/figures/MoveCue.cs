namespace Kelvo.Engine;

/// <summary>An effect or a sound that a movement starts at one of its phases; an effect may start at an attachment.</summary>
public readonly record struct MoveCue(float Phase, bool IsSound, string Name, string? Attachment);
