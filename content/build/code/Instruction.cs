using System.Reflection;
using System.Reflection.Emit;

namespace Kelvo.Content;

/// <summary>One instruction of a compiled method.</summary>
/// <param name="Number">The index of an argument or local variable, or the offset that a branch leads to.</param>
/// <param name="Operand">The string, field or method that the instruction names.</param>
public readonly record struct Instruction(int Offset, OpCode Code, int Number, object? Operand)
{
    private const byte TwoByteCode = 0xFE;

    private static readonly Dictionary<short, OpCode> Codes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    /// <summary>The name without the suffix of its short forms: "ldarg" for "ldarg.0" and "ldarg.s" too.</summary>
    public string Family => Code.Name!.Split('.')[0];

    public static IEnumerable<Instruction> Read(MethodBase method)
    {
        byte[] body = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (int at = 0; at < body.Length;)
        {
            int offset = at;
            var code = Codes[body[at] == TwoByteCode ? (short)((TwoByteCode << 8) | body[at + 1]) : body[at]];
            at += code.Size;
            int size = OperandSize(code.OperandType, body.AsSpan(at));
            int number = size switch
            {
                0 => code.Name![^1] - '0',
                1 => code.OperandType == OperandType.ShortInlineBrTarget ? (sbyte)body[at] : body[at],
                2 => BitConverter.ToUInt16(body, at),
                _ => BitConverter.ToInt32(body, at),
            };
            at += size;
            bool branches = code.OperandType is OperandType.InlineBrTarget or OperandType.ShortInlineBrTarget;
            yield return new Instruction(offset, code, branches ? at + number : number, Resolve(method, code.OperandType, number));
        }
    }

    private static int OperandSize(OperandType type, ReadOnlySpan<byte> operand) => type switch
    {
        OperandType.InlineNone => 0,
        OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
        OperandType.InlineVar => 2,
        OperandType.InlineI8 or OperandType.InlineR => 8,
        OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(operand)),
        _ => 4,
    };

    private static object? Resolve(MethodBase method, OperandType type, int token) => type switch
    {
        OperandType.InlineString => method.Module.ResolveString(token),
        OperandType.InlineField or OperandType.InlineMethod => method.Module.ResolveMember(
            token, method.DeclaringType!.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null),
        _ => null,
    };
}
