using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Kelvo.Net;

/// <summary>The checks that input passes before it reaches the match, and the random values that must not be guessable.</summary>
public static class NetGuard
{
    private const float WorldLimit = 1000f;

    private static readonly int CommandTypes = Enum.GetValues<CommandType>().Length;
    private static readonly int RulesTypes = Enum.GetValues<RulesCommandType>().Length;

    /// <summary>Null for an acceptable command.</summary>
    public static string? WhyInvalid(in GameCommand command)
    {
        if ((int)command.Type >= CommandTypes)
            return "чужой тип команды";
        if (!Finite(command.V) || !Finite(command.V2))
            return "NaN, бесконечность или координаты за миром";
        return WireString(command.S) ? null : "длинная строка";
    }

    public static bool ValidRules(in RulesCommand command) => (int)command.Type < RulesTypes && WireString(command.S);

    public static bool Finite(Vector3 v) => Ok(v.X) && Ok(v.Y) && Ok(v.Z);

    public static bool Ok(float value) => value is >= -WorldLimit and <= WorldLimit;

    public static bool WireString(string? text) => text is null || Encoding.UTF8.GetByteCount(text) <= CommandCodec.MaxTextBytes;

    public static string CleanName(string? name, int memberId) =>
        PlayerName.Clean(name) is { Length: > 0 } clean ? clean : $"Игрок {memberId}";

    public static ulong RandomU64() => BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(sizeof(ulong)));

    public static string RandomCode(string alphabet, int length) => RandomNumberGenerator.GetString(alphabet, length);

    /// <summary>Compares without telling by its duration where two texts differ.</summary>
    public static bool SameSecret(string? a, string? b)
    {
        if (a is null || b is null)
            return a == b;
        return CryptographicOperations.FixedTimeEquals(MemoryMarshal.AsBytes(a.AsSpan()), MemoryMarshal.AsBytes(b.AsSpan()));
    }
}
