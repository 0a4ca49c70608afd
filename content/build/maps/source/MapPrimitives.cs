namespace Kelvo.Content;

/// <summary>A shape that paints a ground level. Nobody walks on a closed one, and no wood grows on a bare one.</summary>
public sealed record GroundPatch(MapEntry Entry, MapShape Shape, int Level, bool Closed, bool Bare);

/// <summary>A shape that lifts the river bed.</summary>
public sealed record Sandbar(MapShape Shape, double Height);

/// <summary>A shape filled with rows of trees.</summary>
public sealed record Wood(MapShape Shape, bool RowsRunEast, double Ragged, bool Garden);

/// <summary>A path or clearing in the woods. Unless it is straight, its edge wanders.</summary>
public sealed record Opening(MapShape Shape, bool Straight);

/// <summary>A lane: the band that stays free of trees.</summary>
public sealed record MapLane(MapEntry Entry, BandShape Band);

/// <summary>A building; <paramref name="Kind"/> is a key of "buildingKinds".</summary>
public sealed record MapBuilding(MapEntry Entry, string Kind, MapPoint At, double Hull, bool Living);

/// <summary>A shrine, pool, outpost, twin gate or watcher; <paramref name="Group"/> is its unit name.</summary>
public sealed record MapFixture(MapEntry Entry, string Group, MapPoint At, double Footprint, double Clear);

/// <summary>A neutral camp in its clearing.</summary>
public sealed record MapCamp(MapEntry Entry, MapPoint At, double Clearing);

/// <summary>A straight slope between two levels, with a low wall on either side.</summary>
public sealed record Ramp(MapEntry Entry, MapPoint Low, MapPoint High, double Width, double LowHeight, double HighHeight)
{
    private const double WallOffset = 32;
    private const double LandingLength = 48;

    public double Length { get; } = Low.DistanceTo(High);

    public MapPoint Direction { get; } = (High - Low).Direction;

    /// <summary>How far beside the centre line the walls stand.</summary>
    public double HalfSpan => Width / 2 + WallOffset;

    /// <summary>The ground between the walls, with a short landing at the high end.</summary>
    public BoxShape Area { get; } = new(Low, High + (High - Low).Direction * LandingLength, Width / 2 + WallOffset);

    public double Along(MapPoint point) => (point - Low).Dot(High - Low) / Length;

    public double Beside(MapPoint point) => Math.Abs((point - Low).Dot((High - Low).Left) / Length);

    public bool Covers(MapPoint point) => Along(point) is >= 0 and var along && along <= Length && Beside(point) <= HalfSpan;

    public double HeightAt(MapPoint point) => LowHeight + (HighHeight - LowHeight) * Math.Clamp(Along(point), 0, Length) / Length;

    public double DistanceToWalls(MapPoint point)
    {
        double beyondEnds = Math.Max(0, Math.Abs(Along(point) - Length / 2) - Length / 2);
        return new MapPoint(beyondEnds, Beside(point) - HalfSpan).Length;
    }
}
