namespace Kelvo.Client.Particles;

/// <summary>The mesh groups of a model. A group's name ends in "@" and its number.</summary>
internal static class MeshGroups
{
    public const int Highest = 30;

    public static int Mask(string? name) =>
        name?.LastIndexOf('@') is >= 0 and var at && int.TryParse(name.AsSpan(at + 1), out int group) && group is >= 0 and <= Highest
            ? 1 << group
            : 0;

    public static int[] Masks(Kv names) => Array.ConvertAll(ModelSequences.Strings(names), Mask);

    /// <summary>Parts beyond the highest group are always shown, and a mask of -1 has every bit.</summary>
    public static bool Shows(int mask, int part) => part > Highest || (mask >> part & 1) != 0;
}
