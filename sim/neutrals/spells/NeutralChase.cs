namespace Kelvo.Sim;

/// <summary>Spots a hero that attacks a creep while it is the leading one of two enemies running the same way.</summary>
public static class NeutralChase
{
    public const float Radius = 1200;

    private const float Cos45 = 0.70710677f;

    public static Vector3 Fwd(Unit unit) => unit.Object.Forward.Flat().Normalized();

    /// <summary>The hero of the last such pair; <paramref name="ahead"/> points from its pursuer to it.</summary>
    public static Unit? Find(NeutralAbility spell, out Vector3 ahead)
    {
        using var heroes = spell.Search(spell.Npc.Position, Radius, TargetTeam.Both, TargetType.Hero, 0);
        Unit? found = null;
        ahead = Vector3.Zero;
        for (int a = 0; a < heroes.Count; a++)
        {
            for (int b = a + 1; b < heroes.Count; b++)
            {
                var apart = (heroes[a].Position - heroes[b].Position).Flat().Normalized();
                if (Leader(heroes[a], heroes[b], apart) is { } leader && NeutralAbility.AttackTargetOf(leader) == spell.Npc)
                {
                    found = leader;
                    ahead = leader == heroes[a] ? apart : -apart;
                }
            }
        }

        return found;
    }

    private static Unit? Leader(Unit a, Unit b, Vector3 fromBToA)
    {
        if (a.Team == b.Team || Vector3.Dot(Fwd(a), Fwd(b)) <= -Cos45)
            return null;

        return Vector3.Dot(Fwd(a), fromBToA) switch
        {
            < -Cos45 => b,
            > Cos45 => a,
            _ => null,
        };
    }
}
