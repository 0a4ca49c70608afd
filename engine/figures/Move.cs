namespace Kelvo.Engine;

/// <summary>
/// A movement as a figure file describes it: tracks that are added to the rest pose. Tracks of bones that a figure lacks do nothing.
/// </summary>
public sealed class Move
{
    private const int FewestIntervals = 60;
    private const float IntervalsPerSecond = 20;

    private readonly List<Track> tracks = [];

    /// <summary>Seconds.</summary>
    public float Length { get; internal set; } = 1;

    public bool Loops { get; internal set; }

    /// <summary>It plays over another move, on only the bones that it has tracks for.</summary>
    public bool Masked { get; internal set; }

    /// <summary>The phase of the hit or of the spell's release.</summary>
    public float? Beat { get; internal set; }

    /// <summary>The ground speed in metres per second that the movement suits; 0 for one on the spot.</summary>
    public float Stride { get; internal set; }

    /// <summary>The feet carry the figure, so its <see cref="Stride"/> is measured when it is baked.</summary>
    public bool Treads { get; internal set; }

    /// <summary>The phases at which a foot is heard.</summary>
    public IReadOnlyList<float> Steps { get; internal set; } = [];

    public List<MoveCue> Cues { get; } = [];

    /// <summary>Cape and skirt trail after the chest.</summary>
    internal bool TrailsCloth { get; set; }

    internal IEnumerable<string> BoneNames => tracks.Select(track => track.Bone).Distinct();

    /// <summary>
    /// "bone: phase x y z | …" or "bone ~ x, y, z"; "@bone" shifts by fractions of the height, "*bone" adds x to the scale.
    /// </summary>
    internal void AddTrack(string line)
    {
        int cut = line.IndexOfAny([':', '~']);
        string target = line[..cut].Trim();
        string body = line[(cut + 1)..];
        var axes = line[cut] == '~' ? Array.ConvertAll(body.Split(','), Formula.Parse) : ParseKeys(body);
        if (axes.Length != 3 || target.Length == 0)
            throw new FormatException("A track has a bone and three axes.");

        if (!axes.All(HasValues))
            throw new FormatException("The track has no value at some phase.");

        var channel = target[0] switch
        {
            '@' => Channel.Shift,
            '*' => Channel.Grow,
            _ => Channel.Turn,
        };
        tracks.Add(new Track(target.TrimStart('@', '*'), channel, axes, 1));
    }

    internal void AddTracksOf(Move other, float strength) =>
        tracks.AddRange(other.tracks.ConvertAll(track => track with { Strength = track.Strength * strength }));

    internal PoseFrames Sample(Skeleton skeleton, float height)
    {
        var byBone = skeleton.Bones.Select(bone => tracks.FindAll(track => Skeleton.Names(track.Bone, bone))).ToArray();
        var chest = tracks.FindAll(track => track.Bone == "chest");
        return new PoseFrames(byBone.Length, Math.Max(FewestIntervals, (int)(Length * IntervalsPerSecond)), (index, phase) =>
        {
            var bone = skeleton.Bones[index];
            var turn = Sum(byBone[index], Channel.Turn, phase, bone.IsRight) + (TrailsCloth ? ClothTurn(bone.Name, chest, phase) : default);
            var shift = Sum(byBone[index], Channel.Shift, phase, bone.IsRight) * height;
            return skeleton.Pose(index, turn, shift, 1 + Sum(byBone[index], Channel.Grow, phase, bone.IsRight).X);
        });
    }

    private static bool HasValues(Wave wave) => Enumerable.Range(0, FewestIntervals + 1)
        .All(i => float.IsFinite(wave((float)i / FewestIntervals, right: false) + wave((float)i / FewestIntervals, right: true)));

    private static Wave[] ParseKeys(string text)
    {
        float[][] keys = Array.ConvertAll(text.Split('|'), key => Words.Exactly(4, Array.ConvertAll(Words.Split(key), float.Parse)));
        if (keys.Zip(keys.Skip(1)).Any(pair => pair.First[0] >= pair.Second[0]))
            throw new FormatException("The phases of the keys must rise.");

        return [.. Enumerable.Range(1, 3)
            .Select(axis => new KeyCurve(Array.ConvertAll(keys, key => new Vector2(key[0], key[axis]))))
            .Select(Wave (curve) => (phase, _) => curve.At(phase))];
    }

    private static Vector3 Sum(List<Track> tracks, Channel channel, float phase, bool right = false)
    {
        var sum = Vector3.Zero;
        foreach (var (_, trackChannel, axes, strength) in tracks)
        {
            sum += trackChannel == channel
                ? new Vector3(axes[0](phase, right), axes[1](phase, right), axes[2](phase, right)) * strength
                : default;
        }

        return sum;
    }

    /// <summary>No simulation: the cloth answers to what the chest did a moment ago.</summary>
    private static Vector3 ClothTurn(string bone, List<Track> chest, float phase)
    {
        Vector3 Chest(float delay) => Sum(chest, Channel.Turn, phase - delay);

        if (bone is "cape" or "skirt")
        {
            var swing = Chest(0) - Chest(0.09f);
            return new Vector3(Math.Clamp(-0.7f * Chest(0).X - 0.6f * swing.X, -6, 60), -0.8f * swing.Y, 0) * (bone == "cape" ? 1 : 0.5f);
        }

        var earlier = bone == "cape2" ? Chest(0.06f) - Chest(0.17f) : Vector3.Zero;
        return new Vector3(Math.Min(0.9f * Math.Abs(earlier.X) + 0.35f * Math.Abs(earlier.Y), 40), -0.6f * earlier.Y, 0);
    }

    private enum Channel
    {
        Turn,
        Shift,
        Grow,
    }

    private sealed record Track(string Bone, Channel Channel, Wave[] Axes, float Strength);
}
