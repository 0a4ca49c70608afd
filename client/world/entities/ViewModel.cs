namespace Kelvo.Client;

/// <summary>What a view is made from; views of equal models are interchangeable. With nothing set it is a plain capsule.</summary>
internal readonly record struct ViewModel(
    Template? Figure = null, bool Hero = false, RuneType? Rune = null, string? Pickup = null, bool Bodiless = false);
