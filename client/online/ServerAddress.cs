namespace Kelvo.Client;

/// <summary>Where a dedicated server listens.</summary>
public readonly record struct ServerAddress(string Host, int Port)
{
    /// <summary>Understands "host", "host:port", "[v6]:port" and a bare IPv6 address; whatever else is a host name as it stands.</summary>
    public static ServerAddress Parse(string? typed)
    {
        string text = typed?.Trim() ?? "";
        if (text.StartsWith('['))
            return ParseBracketed(text);

        int colon = text.IndexOf(':');
        return colon > 0 && int.TryParse(text.AsSpan(colon + 1), out int port)
            ? new ServerAddress(text[..colon], port)
            : new ServerAddress(text, NetConfig.DefaultPort);
    }

    private static ServerAddress ParseBracketed(string text)
    {
        int close = text.IndexOf(']');
        if (close < 0)
            return new ServerAddress(text, NetConfig.DefaultPort);

        var afterColon = text.AsSpan(Math.Min(close + 2, text.Length));
        return new ServerAddress(text[1..close], int.TryParse(afterColon, out int port) ? port : NetConfig.DefaultPort);
    }
}
