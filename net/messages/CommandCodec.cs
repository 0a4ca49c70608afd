namespace Kelvo.Net;

/// <summary>Commands and their results on the wire: the type, a mask of the fields that are not zero, and those fields.</summary>
public static class CommandCodec
{
    public const int MaxTextBytes = 96;

    private const int A = 1;
    private const int B = 2;
    private const int V = 4;
    private const int S = 8;
    private const int V2 = 16;
    private const int Flags = 32;

    private const int RulesText = 1;
    private const int RulesIndex = 2;

    public static void Write(NetWriter w, in GameCommand command)
    {
        int mask = Mask.If(command.A != 0, A)
            | Mask.If(command.B != 0, B)
            | Mask.If(command.V != Vector3.Zero, V)
            | Mask.If(!string.IsNullOrEmpty(command.S), S)
            | Mask.If(command.V2 != Vector3.Zero, V2)
            | Mask.If(command.Flags != 0, Flags);
        w.U8((byte)command.Type);
        w.U8(mask);
        if (mask.Has(A))
            w.ZVar(command.A);
        if (mask.Has(B))
            w.ZVar(command.B);
        if (mask.Has(V))
            w.Vec(command.V);
        if (mask.Has(S))
            w.Str(command.S);
        if (mask.Has(V2))
            w.Vec(command.V2);
        if (mask.Has(Flags))
            w.ZVar(command.Flags);
    }

    public static GameCommand Read(ref NetReader r)
    {
        var type = (CommandType)r.U8();
        int mask = r.U8();
        return new GameCommand
        {
            Type = type,
            A = mask.Has(A) ? r.ZVar() : 0,
            B = mask.Has(B) ? r.ZVar() : 0,
            V = mask.Has(V) ? r.Vec() : default,
            S = mask.Has(S) ? r.Str(MaxTextBytes) : null,
            V2 = mask.Has(V2) ? r.Vec() : default,
            Flags = mask.Has(Flags) ? r.ZVar() : 0,
        };
    }

    public static void Write(NetWriter w, in RulesCommand command)
    {
        int mask = Mask.If(!string.IsNullOrEmpty(command.S), RulesText) | Mask.If(command.I != 0, RulesIndex);
        w.U8((byte)command.Type);
        w.U8(mask);
        if (mask.Has(RulesText))
            w.Str(command.S);
        if (mask.Has(RulesIndex))
            w.ZVar(command.I);
    }

    public static RulesCommand ReadRules(ref NetReader r)
    {
        var type = (RulesCommandType)r.U8();
        int mask = r.U8();
        return new RulesCommand(type, mask.Has(RulesText) ? r.Str(MaxTextBytes) : null, mask.Has(RulesIndex) ? r.ZVar() : 0);
    }

    public static void Write(NetWriter w, CommandResult result) => w.U8((byte)result);

    public static CommandResult ReadResult(ref NetReader r) => (CommandResult)r.U8();
}
