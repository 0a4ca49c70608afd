using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace Kelvo.Net;

/// <summary>
/// The online service's word to a server about who may come in. The player carries it but can neither read nor alter it:
/// version, port, expiry, nonce, IV, cipher length, the encrypted account, name, session key and lobby, and a MAC over it all.
/// </summary>
public static class ConnectTicket
{
    public const byte VersionNoLobby = 1;
    public const byte Version = 2;
    public const int KeySize = 32;
    public const int NonceSize = 16;
    public const int IvSize = 16;
    public const int MacSize = 32;
    public const int HeaderSize = 45;
    public const int MaxNameBytes = 96;
    public const int MaxLobbyBytes = 8;
    public const int MaxLifetimeSeconds = 300;
    public const int MaxBytes = 237;

    private const string EncryptionLabel = "kelvo-ticket-enc-v01";
    private const string MacLabel = "kelvo-ticket-mac-v01";
    private const int BlockSize = 16;
    private const int PortAt = 1;
    private const int ExpiryAt = 3;
    private const int NonceAt = 11;
    private const int IvAt = 27;
    private const int CipherLengthAt = 43;
    private const int NameAt = sizeof(long) + 1;

    /// <exception cref="ArgumentException">The key is too short, the port is none, or the name or the lobby code is too long.</exception>
    public static byte[] Create(
        byte[]? master, long userId, string? name, int port, long expiresUnix, out byte[] nonce, out byte[] sessionKey,
        string? lobby = null)
    {
        CheckMaster(master);
        ArgumentOutOfRangeException.ThrowIfLessThan(port, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(port, ushort.MaxValue);
        nonce = RandomNumberGenerator.GetBytes(NonceSize);
        sessionKey = RandomNumberGenerator.GetBytes(KeySize);
        byte[] iv = RandomNumberGenerator.GetBytes(IvSize);

        byte[] plain = WritePlain(userId, name ?? "", sessionKey, lobby ?? "");
        using var aes = NewAes(master);
        byte[] cipher = aes.EncryptCbc(plain, iv);
        CryptographicOperations.ZeroMemory(plain);

        byte[] ticket = new byte[HeaderSize + cipher.Length + MacSize];
        ticket[0] = string.IsNullOrEmpty(lobby) ? VersionNoLobby : Version;
        BinaryPrimitives.WriteUInt16LittleEndian(ticket.AsSpan(PortAt), (ushort)port);
        BinaryPrimitives.WriteInt64LittleEndian(ticket.AsSpan(ExpiryAt), expiresUnix);
        nonce.CopyTo(ticket, NonceAt);
        iv.CopyTo(ticket, IvAt);
        BinaryPrimitives.WriteUInt16LittleEndian(ticket.AsSpan(CipherLengthAt), (ushort)cipher.Length);
        cipher.CopyTo(ticket, HeaderSize);
        Mac(master, ticket).CopyTo(ticket, ticket.Length - MacSize);
        return ticket;
    }

    /// <summary>Never throws on bad input; <paramref name="why"/> then names the first check that failed.</summary>
    public static bool TryOpen(
        byte[]? master, ReadOnlySpan<byte> ticket, int expectedPort, long nowUnix, out Info info, [NotNullWhen(false)] out string? why)
    {
        info = default;
        why = master is not { Length: >= KeySize }
            ? "нет ключа билетов"
            : WhyForged(master, ticket) ?? WhyNotDue(ticket, expectedPort, nowUnix) ?? Decrypt(master, ticket, out info);
        return why is null;
    }

    /// <summary>A key for one purpose, so that the master key itself never encrypts or signs anything.</summary>
    public static byte[] DeriveKey(byte[] master, string label) => HMACSHA256.HashData(master, Encoding.ASCII.GetBytes(label));

    /// <exception cref="ArgumentException">The key is missing or too short.</exception>
    public static void CheckMaster([NotNull] byte[]? master, string parameter = "master")
    {
        if (master is not { Length: >= KeySize })
            throw new ArgumentException($"ключ билетов — не меньше {KeySize} байт", parameter);
    }

    private static Aes NewAes(byte[] master)
    {
        var aes = Aes.Create();
        aes.Key = DeriveKey(master, EncryptionLabel);
        return aes;
    }

    private static byte[] Mac(byte[] master, ReadOnlySpan<byte> ticket) =>
        HMACSHA256.HashData(DeriveKey(master, MacLabel), ticket[..^MacSize]);

    private static int PortOf(ReadOnlySpan<byte> ticket) => BinaryPrimitives.ReadUInt16LittleEndian(ticket[PortAt..]);

    private static long ExpiryOf(ReadOnlySpan<byte> ticket) => BinaryPrimitives.ReadInt64LittleEndian(ticket[ExpiryAt..]);

    private static byte[] WritePlain(long userId, string name, byte[] sessionKey, string lobby)
    {
        byte[] nameBytes = Encoding.UTF8.GetBytes(name);
        if (nameBytes.Length > MaxNameBytes)
            throw new ArgumentException($"имя длиннее {MaxNameBytes} байт UTF-8", nameof(name));

        byte[] lobbyBytes = Encoding.ASCII.GetBytes(lobby);
        if (lobbyBytes.Length > MaxLobbyBytes)
            throw new ArgumentException($"код лобби длиннее {MaxLobbyBytes} байт", nameof(lobby));

        byte[] account = new byte[sizeof(long)];
        BinaryPrimitives.WriteInt64LittleEndian(account, userId);
        byte[] lobbyField = lobbyBytes.Length == 0 ? [] : [(byte)lobbyBytes.Length, .. lobbyBytes];
        return [.. account, (byte)nameBytes.Length, .. nameBytes, .. sessionKey, .. lobbyField];
    }

    private static string? WhyForged(byte[] master, ReadOnlySpan<byte> ticket)
    {
        if (ticket.Length is < HeaderSize + BlockSize + MacSize or > MaxBytes)
            return "размер";
        if (ticket[0] is not (VersionNoLobby or Version))
            return "версия";

        int cipherLength = BinaryPrimitives.ReadUInt16LittleEndian(ticket[CipherLengthAt..]);
        if (cipherLength % BlockSize != 0 || ticket.Length != HeaderSize + cipherLength + MacSize)
            return "размер";

        return CryptographicOperations.FixedTimeEquals(Mac(master, ticket), ticket[^MacSize..]) ? null : "подпись";
    }

    private static string? WhyNotDue(ReadOnlySpan<byte> ticket, int expectedPort, long nowUnix)
    {
        if (PortOf(ticket) != expectedPort)
            return "другой сервер";
        if (ExpiryOf(ticket) <= nowUnix)
            return "просрочен";

        return ExpiryOf(ticket) - nowUnix > MaxLifetimeSeconds ? "слишком долгий срок" : null;
    }

    private static string? Decrypt(byte[] master, ReadOnlySpan<byte> ticket, out Info info)
    {
        byte[] plain;
        try
        {
            using var aes = NewAes(master);
            plain = aes.DecryptCbc(ticket[HeaderSize..^MacSize], ticket.Slice(IvAt, IvSize));
        }
        catch (CryptographicException)
        {
            info = default;
            return "расшифровка";
        }

        bool understood = ReadPlain(plain, ticket, out info);
        CryptographicOperations.ZeroMemory(plain);
        return understood ? null : "содержимое";
    }

    private static bool ReadPlain(ReadOnlySpan<byte> plain, ReadOnlySpan<byte> ticket, out Info info)
    {
        info = default;
        if (plain.Length < NameAt + KeySize)
            return false;

        int nameLength = plain[NameAt - 1];
        int keyAt = NameAt + nameLength;
        if (nameLength > MaxNameBytes || keyAt + KeySize > plain.Length)
            return false;

        var lobbyField = plain[(keyAt + KeySize)..];
        bool endsWell = ticket[0] == VersionNoLobby
            ? lobbyField.IsEmpty
            : lobbyField is [<= MaxLobbyBytes and var lobbyLength, ..] && lobbyField.Length == 1 + lobbyLength;
        if (!endsWell)
            return false;

        info = new Info(
            UserId: BinaryPrimitives.ReadInt64LittleEndian(plain),
            Name: Encoding.UTF8.GetString(plain[NameAt..keyAt]),
            Port: PortOf(ticket),
            ExpiresUnix: ExpiryOf(ticket),
            Nonce: ticket.Slice(NonceAt, NonceSize).ToArray(),
            SessionKey: plain.Slice(keyAt, KeySize).ToArray(),
            Lobby: lobbyField.IsEmpty ? "" : Encoding.ASCII.GetString(lobbyField[1..]));
        return true;
    }

    /// <summary>What an opened ticket says. <paramref name="Lobby"/> is empty for an open room.</summary>
    public readonly record struct Info(long UserId, string Name, int Port, long ExpiresUnix, byte[] Nonce, byte[] SessionKey, string Lobby);
}
