using System.Buffers;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Kelvo.Server;

/// <summary>Proves to the online service that a report comes from a server that holds its master key.</summary>
public static class MatchReportSignature
{
    public const string TimestampHeader = "X-Kelvo-Timestamp";
    public const string SignatureHeader = "X-Kelvo-Signature";
    public const string Prefix = "v1=";
    public const int MacSize = 32;
    public const int MaxTimestampDigits = 19;

    private const string KeyLabel = "kelvo-report-mac-v1";

    public static string Sign(byte[] master, long timestamp, ReadOnlySpan<byte> body) => Sign(master, timestamp.ToString(), body);

    /// <exception cref="ArgumentException">The key is too short, or the timestamp is not a plain decimal number.</exception>
    public static string Sign(byte[] master, string timestamp, ReadOnlySpan<byte> body) => TryParseTimestamp(timestamp, out _)
        ? Prefix + Convert.ToHexStringLower(Mac(master, timestamp, body))
        : throw new ArgumentException("метка времени — десятичные цифры", nameof(timestamp));

    /// <summary>Never throws. It does not look at the clock: how old a timestamp may be is the service's business.</summary>
    public static bool Verify(byte[]? master, string? timestamp, ReadOnlySpan<byte> body, string? signature)
    {
        if (master is not { Length: >= ConnectTicket.KeySize } || timestamp is null || !TryParseTimestamp(timestamp, out _))
            return false;
        if (signature?.Length != Prefix.Length + 2 * MacSize || !signature.StartsWith(Prefix, StringComparison.Ordinal))
            return false;

        Span<byte> given = stackalloc byte[MacSize];
        return Convert.FromHexString(signature.AsSpan(Prefix.Length), given, out _, out _) == OperationStatus.Done
            && CryptographicOperations.FixedTimeEquals(given, Mac(master, timestamp, body));
    }

    public static bool TryParseTimestamp(string? text, out long seconds) =>
        long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out seconds)
        && text.Length <= MaxTimestampDigits && text.All(char.IsAsciiDigit);

    private static byte[] Mac(byte[] master, string timestamp, ReadOnlySpan<byte> body)
    {
        ConnectTicket.CheckMaster(master);
        byte[] signed = [.. Encoding.ASCII.GetBytes(timestamp + "\n"), .. body];
        return HMACSHA256.HashData(ConnectTicket.DeriveKey(master, KeyLabel), signed);
    }
}
