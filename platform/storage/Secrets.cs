using System.Security.Cryptography;
using System.Text;

namespace Kelvo.Platform;

/// <summary>
/// Credentials by key. They are stored among the settings, encrypted with a random key that lies in a file of its own: readable
/// by the user only, and on Windows bound to the user's account.
/// </summary>
public static class Secrets
{
    private const string Prefix = "secret.";
    private const int KeySize = 32;
    private const int NonceSize = 12;
    private const int TagSize = 16;

    /// <summary>Stands in, for this run, for a key file that could not be written.</summary>
    private static (string File, byte[] Key)? unsaved;

    private static string KeyFile => Path.Combine(AppInfo.DataFolder, "secret.key");

    /// <summary>The key is there but can't be read now. Whoever replaced a secret meanwhile would lose the old one for good.</summary>
    public static bool Locked => File.Exists(KeyFile) && (unsaved?.File == KeyFile || !TryReadKey(out _));

    /// <summary>Null when there is none, or when it cannot be decrypted, as after copying the settings to another machine.</summary>
    /// <remarks>A value that lies among the settings in plain text under this name is taken, protected and removed.</remarks>
    public static string? Get(string name)
    {
        if (Settings.Has(name))
        {
            string exposed = Settings.GetString(name);
            Settings.Delete(name);
            Set(name, exposed);
        }

        if (!Settings.Has(Prefix + name) || !TryReadKey(out byte[]? key) || key is null)
            return null;

        try
        {
            Span<byte> box = Convert.FromBase64String(Settings.GetString(Prefix + name));
            byte[] plain = new byte[Math.Max(0, box.Length - NonceSize - TagSize)];
            using var cipher = new AesGcm(key, TagSize);
            cipher.Decrypt(box[..NonceSize], box[NonceSize..^TagSize], box[^TagSize..], plain, Encoding.UTF8.GetBytes(name));
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception failure) when (failure is CryptographicException or FormatException or ArgumentException)
        {
            Log.Warning($"[Secrets] «{name}» не расшифровывается");
            return null;
        }
    }

    public static void Set(string name, string secret)
    {
        byte[] plain = Encoding.UTF8.GetBytes(secret);
        Span<byte> box = new byte[NonceSize + plain.Length + TagSize];
        RandomNumberGenerator.Fill(box[..NonceSize]);
        using var cipher = new AesGcm(ReadOrCreateKey(), TagSize);
        cipher.Encrypt(box[..NonceSize], plain, box[NonceSize..^TagSize], box[^TagSize..], Encoding.UTF8.GetBytes(name));
        Settings.SetString(Prefix + name, Convert.ToBase64String(box));
        Settings.Save();
    }

    public static void Delete(string name)
    {
        Settings.Delete(Prefix + name);
        Settings.Save();
    }

    private static bool TryReadKey(out byte[]? key)
    {
        try
        {
            key = ReadKey();
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Secrets] Ключ не читается: {failure.Message}");
            key = null;
            return false;
        }
    }

    private static byte[]? ReadKey()
    {
        if (unsaved?.File == KeyFile)
            return unsaved.Value.Key;
        if (AtomicFile.Read(KeyFile) is not { } stored)
            return null;

        try
        {
            byte[] key = OperatingSystem.IsWindows() ? ProtectedData.Unprotect(stored, null, DataProtectionScope.CurrentUser) : stored;
            return key.Length == KeySize ? key : null;
        }
        catch (CryptographicException)
        {
            Log.Warning("[Secrets] Ключ принадлежит другой учётной записи");
            return null;
        }
    }

    private static byte[] ReadOrCreateKey()
    {
        try
        {
            return ReadKey() ?? CreateKey();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Secrets] Ключ не сохранён, секреты действуют до выхода: {failure.Message}");
            byte[] key = RandomNumberGenerator.GetBytes(KeySize);
            unsaved = (KeyFile, key);
            return key;
        }
    }

    private static byte[] CreateKey()
    {
        using var turn = FileLock.Take(KeyFile);
        if (ReadKey() is { } madeMeanwhile)
            return madeMeanwhile;

        byte[] key = RandomNumberGenerator.GetBytes(KeySize);
        byte[] stored = OperatingSystem.IsWindows() ? ProtectedData.Protect(key, null, DataProtectionScope.CurrentUser) : key;
        AtomicFile.Write(KeyFile, stored, ownerOnly: true);
        return key;
    }
}
