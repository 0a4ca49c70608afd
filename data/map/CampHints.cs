namespace Kelvo.Data;

/// <summary>When a camp can be stacked or pulled, for the hints of the HUD. Times are seconds of the match clock.</summary>
public static class CampHints
{
    private const float Minute = 60;

    public static float SecondOfMinute(float t) => ((t % Minute) + Minute) % Minute;

    public static bool InStack(in MapData.Camp camp, float t) => InWindow(camp.StackStart, camp.StackEnd, t);

    public static bool HasPull(in MapData.Camp camp, Team team) =>
        (team == Team.Radiant && camp.RadiantPull1Start >= 0) || (team == Team.Dire && camp.DirePull1Start >= 0);

    public static bool InPull(in MapData.Camp camp, Team team, float t) => HasPull(camp, team) && (team == Team.Radiant
        ? InWindow(camp.RadiantPull1Start, camp.RadiantPull1End, t) || InWindow(camp.RadiantPull2Start, camp.RadiantPull2End, t)
        : InWindow(camp.DirePull1Start, camp.DirePull1End, t) || InWindow(camp.DirePull2Start, camp.DirePull2End, t));

    /// <summary>Seconds until the stack window opens: 0 inside it, -1 for a camp without one.</summary>
    public static float UntilStack(in MapData.Camp camp, float t)
    {
        if (camp.StackStart < 0)
            return -1;

        return InStack(camp, t) ? 0 : Until(camp.StackStart, t);
    }

    /// <summary>Seconds until the nearer of a side's two pull windows opens.</summary>
    public static float UntilPull(in MapData.Camp camp, Team team, float t) => team == Team.Radiant
        ? MathF.Min(Until(camp.RadiantPull1Start, t), Until(camp.RadiantPull2Start, t))
        : MathF.Min(Until(camp.DirePull1Start, t), Until(camp.DirePull2Start, t));

    public static Vector3 ArrowDirection(float degrees) => new(MathF.Sin(degrees * Maths.Deg2Rad), 0, MathF.Cos(degrees * Maths.Deg2Rad));

    public static bool StackOnLeft(in MapData.Camp camp) => !camp.Flip;

    private static float Until(int start, float t) => start < 0 ? float.PositiveInfinity : SecondOfMinute(start - t);

    private static bool InWindow(int start, int end, float t) => start >= 0 && SecondOfMinute(t) >= start && SecondOfMinute(t) <= end;
}
