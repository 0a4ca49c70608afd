using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Net;

/// <summary>Either writes or reads the fields that it is given, so that one list of them does both.</summary>
internal struct Row
{
    private readonly NetWriter? w;
    private readonly StringUse? use;
    private readonly NetStrings? strings;
    private readonly int tick;
    private NetReader r;

    public Row(NetWriter w, StringUse use, int tick)
    {
        this.w = w;
        this.use = use;
        this.tick = tick;
    }

    public Row(NetReader r, NetStrings strings, int tick)
    {
        this.r = r;
        this.strings = strings;
        this.tick = tick;
    }

    public delegate void Fields<T>(ref Row row, ref T entry);

    [MemberNotNullWhen(true, nameof(w), nameof(use))]
    [MemberNotNullWhen(false, nameof(strings))]
    private readonly bool Writes => w is not null;

    /// <summary>For an id, a set of bits or another number that is never negative.</summary>
    public void Count(ref int value)
    {
        if (Writes)
            w.Var(value);
        else
            value = r.VarInt();
    }

    public void Number(ref int value)
    {
        if (Writes)
            w.ZVar(value);
        else
            value = r.ZVar();
    }

    /// <summary>To the nearest integer; never negative.</summary>
    public void Whole(ref float value)
    {
        if (Writes)
            w.WriteInt(value);
        else
            value = r.ReadInt();
    }

    public void Centi(ref float value)
    {
        if (Writes)
            w.WriteCenti(value);
        else
            value = r.ReadCenti();
    }

    /// <summary>Between 0 and 1.</summary>
    public void Fraction(ref float value)
    {
        if (Writes)
            w.WriteFrac8(value);
        else
            value = r.ReadFrac8();
    }

    /// <summary>The seconds left of a countdown.</summary>
    public void Timer(ref float value)
    {
        if (Writes)
            w.WriteTimer(value, tick);
        else
            value = r.ReadTimer(tick);
    }

    public void Text(ref string? value)
    {
        if (Writes)
            use.Write(w, value);
        else
            value = StringUse.Read(ref r, strings);
    }

    /// <summary>Every entry and no count: both ends know the length.</summary>
    public void Texts(string?[] values)
    {
        if (Writes)
            use.WriteEach(w, values);
        else
            StringUse.ReadEach(ref r, strings, values);
    }

    public void Flag(ref bool value)
    {
        if (Writes)
            w.Bool(value);
        else
            value = r.Bool();
    }

    public void Flags(ref bool a, ref bool b, ref bool c, ref bool d, ref bool e, ref bool f, ref bool g)
    {
        bool none = false;
        Flags(ref a, ref b, ref c, ref d, ref e, ref f, ref g, ref none);
    }

    /// <summary>Up to eight share a byte.</summary>
    public void Flags(ref bool a, ref bool b, ref bool c, ref bool d, ref bool e, ref bool f, ref bool g, ref bool h)
    {
        if (Writes)
        {
            w.U8(Mask.Bits(a, b, c, d, e, f, g, h));
            return;
        }

        int bits = r.U8();
        a = bits.Bit(0);
        b = bits.Bit(1);
        c = bits.Bit(2);
        d = bits.Bit(3);
        e = bits.Bit(4);
        f = bits.Bit(5);
        g = bits.Bit(6);
        h = bits.Bit(7);
    }

    /// <summary>An enum whose values fit into a byte.</summary>
    public void Kind<T>(ref T value) where T : unmanaged, Enum
    {
        ref byte code = ref Unsafe.As<T, byte>(ref value);
        if (Writes)
        {
            w.U8(code);
            return;
        }

        value = default;
        code = r.U8();
    }

    public void Bits(ref ulong value)
    {
        if (Writes)
            w.U64(value);
        else
            value = r.U64();
    }

    /// <summary>The zeros at the end don't travel.</summary>
    public void Bytes(byte[] values)
    {
        if (Writes)
        {
            var used = values.AsSpan().TrimEnd((byte)0);
            w.Var(used.Length);
            w.Bytes(used);
            return;
        }

        Array.Clear(values);
        uint count = r.Var();
        if (count <= values.Length)
            r.Bytes(values, 0, (int)count);
    }

    public void Each<T>(List<T> list, Fields<T> fields) where T : struct
    {
        if (Writes)
        {
            w.Var(list.Count);
            foreach (ref var entry in CollectionsMarshal.AsSpan(list))
                fields(ref this, ref entry);
            return;
        }

        list.Clear();
        for (uint left = r.Var(); left > 0 && !r.End; left--)
        {
            var entry = default(T);
            fields(ref this, ref entry);
            list.Add(entry);
        }
    }
}
