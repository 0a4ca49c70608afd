namespace Kelvo.Client.Particles;

/// <summary>A definition's reference to a child system. An <c>EndCap</c> child starts when its parent enters the end cap.</summary>
public sealed record PChildRef(string Path, float Delay, bool EndCap, bool Disabled, int DetailLevel)
{
    private static readonly string[] DetailNames =
        ["PARTICLEDETAIL_LOW", "PARTICLEDETAIL_MEDIUM", "PARTICLEDETAIL_HIGH", "PARTICLEDETAIL_ULTRA"];

    public PDef? Def => PDef.Load(Path);

    /// <summary>The child's definition if it plays at the world's current detail level.</summary>
    public PDef? Playable =>
        !Disabled && DetailLevel <= ParticleWorld.DetailLevel + 1 && Def is { } def && ParticleWorld.CpuLevel >= def.MinCpuLevel
            ? def
            : null;

    internal static PChildRef? Read(Kv kv)
    {
        if (kv.String("m_ChildRef") is not { Length: > 0 } path)
            return null;

        int detail = kv.Enum("m_nDetailLevel", 0, DetailNames);
        return new PChildRef(path, kv.Float("m_flDelay"), kv.Bool("m_bEndCap"), kv.Bool("m_bDisableChild"), detail);
    }
}
