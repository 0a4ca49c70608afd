namespace Kelvo.Sim;

/// <summary>A warrior called up by the neutral book. The book does not exist yet, so nothing summons one.</summary>
public sealed class DemoniconUnit : Summon;
