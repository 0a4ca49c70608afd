namespace Kelvo.Tools;

/// <summary>One device's account at the stand-in service. Of its secret only a hash is kept.</summary>
internal sealed class Account(long id, byte[] secretHash)
{
    public long Id => id;

    public byte[] SecretHash => secretHash;

    public DateTimeOffset CreatedAt { get; } = DateTimeOffset.UtcNow;

    /// <summary>Null until the player has chosen one.</summary>
    public string? Nick { get; set; }

    public string? AvatarHero { get; set; }

    public string Name => Nick ?? $"{Nickname.Nobody} {Id}";
}
