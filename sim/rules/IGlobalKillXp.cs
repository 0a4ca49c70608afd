namespace Kelvo.Sim;

/// <summary>Marks an ability behaviour whose kills give its caster experience from any distance.</summary>
public interface IGlobalKillXp;
