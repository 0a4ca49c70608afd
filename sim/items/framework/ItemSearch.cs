namespace Kelvo.Sim;

/// <summary>The unit search of area actives; see <see cref="Area"/>.</summary>
public static class ItemSearch
{
    public static void Find(
        Unit caster, Vector3 center, float radius, TargetTeam team, TargetType type, TargetFlags flags, List<Unit> into) =>
        Area.Find(caster, center, radius, team, type, flags, into);
}
