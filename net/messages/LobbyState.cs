namespace Kelvo.Net;

public record struct LobbyMember(int Member, string? Name, byte Slot, bool Ready, bool Connected)
{
    public const byte NoSlot = 255;
}

/// <summary>The room before the pick, as all its members see it.</summary>
public sealed class LobbyState
{
    public readonly List<LobbyMember> Members = [];

    public int HostMember;
    public byte Difficulty;

    /// <summary>Empty or null for a public lobby.</summary>
    public string? Code = "";

    public bool Private => !string.IsNullOrEmpty(Code);
}
