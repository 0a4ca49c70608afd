using System.Text.Json;

namespace Kelvo.Tools;

/// <summary>What the tools read of a dedicated server's status file.</summary>
public sealed record RoomStatus(
    int Port, string Room, string Lobby, string Phase, int People, long[] Users, int Tick, string Version, int Protocol,
    DateTimeOffset Time)
{
    /// <summary>Null when there is no such file yet.</summary>
    public static RoomStatus? Read(string path) =>
        File.Exists(path) ? JsonSerializer.Deserialize<RoomStatus>(ChildProcess.ReadShared(path), JsonSerializerOptions.Web) : null;
}
