namespace Kelvo.Client;

/// <summary>What lets a player back into a match after the game was closed. A token admits by itself, so it is a secret.</summary>
public static class ReconnectTokens
{
    /// <summary>0 for none.</summary>
    public static ulong Load(ServerAddress server) => ulong.TryParse(Secrets.Get(KeyOf(server)), out ulong token) ? token : 0;

    public static void Store(ServerAddress server, ulong token) => Secrets.Set(KeyOf(server), token.ToString());

    public static void Forget(ServerAddress server) => Secrets.Delete(KeyOf(server));

    private static string KeyOf(ServerAddress server) => $"kelvo.net.token.{server.Host}:{server.Port}";
}
