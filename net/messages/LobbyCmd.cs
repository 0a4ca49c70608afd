namespace Kelvo.Net;

public enum LobbyCmdKind : byte
{
    SetSlot,
    SetReady,
    SetDifficulty,
    Start,
    Kick,
}

/// <summary>A member's wish in the lobby; <paramref name="A"/> is the slot, the flag, the difficulty or the member to remove.</summary>
public record struct LobbyCmd(LobbyCmdKind Kind, int A = 0);
