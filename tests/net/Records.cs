using System.Collections;
using System.Reflection;

namespace Kelvo.Net.Tests;

/// <summary>Walks the public fields of the snapshot records, so that a new field is tested without anybody's thinking of it.</summary>
internal static class Records
{
    private const float Rounding = 0.0002f;

    /// <summary>They choose the receivers on the server.</summary>
    private static readonly string[] NotSent = [nameof(SimEvent.OnlyFor), nameof(SimEvent.Witness)];

    private static readonly string[] Fractions = ["Progress", "Translucency", "ChannelProgress", "HealthFrac"];

    private static readonly string[] Wholes =
        ["Health", "MaxHealth", "Mana", "MaxMana", "Barrier", "BarrierMax", "MoveSpeed", "<Radius>k__BackingField"];

    private static readonly string[] Timers =
    [
        "RespawnLeft", "BuybackCooldown", "GlyphCooldown", "TauntCooldown", "BurstCooldown", "ShieldCooldown", "CooldownLeft",
        "Remaining", "NextIn",
    ];

    private static readonly Dictionary<Type, FieldInfo[]> fields = [];

    /// <summary>Gives every field another value. Over the rounds 0 to 7, any two flags near each other differ at least once.</summary>
    public static T Filled<T>(int round)
    {
        int counter = 0;
        return (T)Fill(typeof(T), "", null);

        object Fill(Type type, string name, object? present)
        {
            if (IsLeaf(type))
                return Leaf(type, name, ++counter, round);

            if (type.IsArray)
            {
                var array = (Array?)present ?? Array.CreateInstanceFromArrayType(type, 2);
                for (int i = 0; i < array.Length; i++)
                    array.SetValue(Fill(type.GetElementType()!, name, null), i);
                return array;
            }

            object value = present ?? Activator.CreateInstance(type)!;
            if (value is IList list)
            {
                list.Add(Fill(type.GenericTypeArguments[0], name, null));
                list.Add(Fill(type.GenericTypeArguments[0], name, null));
                return list;
            }

            foreach (var field in FieldsOf(type))
                field.SetValue(value, Fill(field.FieldType, field.Name, field.GetValue(value)));
            return value;
        }
    }

    public static T Copy<T>(T source) => (T)Copy((object?)source)!;

    /// <summary>The path of the first field that differs by more than half a step of the wire; null when there is none.</summary>
    public static string? Difference(object? sent, object? received, string name = "")
    {
        if (sent is string[] { Length: 0 } && received is null)
            return null;
        if (sent is float a && received is float b)
            return MathF.Abs(name == "Yaw" ? KelvoTurn.AngleDiff(a, b) : a - b) <= StepOf(name) / 2 + Rounding ? null : $": {a} became {b}";
        if (sent is null || received is null || IsLeaf(sent.GetType()))
            return Equals(sent, received) ? null : $": {sent} became {received}";
        if (sent is IList list)
            return Difference(list, (IList)received, name);
        if (sent.Equals(received))
            return null;

        foreach (var field in FieldsOf(sent.GetType()))
        {
            if (Difference(field.GetValue(sent), field.GetValue(received), field.Name) is { } found)
                return $".{field.Name}{found}";
        }

        return null;
    }

    private static string? Difference(IList sent, IList received, string name)
    {
        if (sent.Count != received.Count)
            return $": {sent.Count} entries became {received.Count}";

        for (int i = 0; i < sent.Count; i++)
        {
            if (Difference(sent[i], received[i], name) is { } found)
                return $"[{i}]{found}";
        }

        return null;
    }

    private static float StepOf(string name) => name switch
    {
        "X" or "Y" or "Z" => NetQuant.PosXZStep,
        "Armor" => NetQuant.DeciStep,
        _ when Wholes.Contains(name) => 1,
        _ when Timers.Contains(name) => SimTime.Dt,
        _ => NetQuant.CentiStep,
    };

    private static object? Copy(object? source)
    {
        if (source is null or ValueType or string)
            return source;
        if (source is Array array)
            return array.Clone();

        object copy = Activator.CreateInstance(source.GetType())!;
        foreach (object? entry in source as IList ?? Array.Empty<object>())
            ((IList)copy).Add(Copy(entry));
        foreach (var field in FieldsOf(source.GetType()))
            field.SetValue(copy, Copy(field.GetValue(source)));
        return copy;
    }

    private static bool IsLeaf(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string);

    private static object Leaf(Type type, string name, int number, int round)
    {
        bool flag = ((number >> (round / 2)) + round) % 2 == 1;
        int small = number % 97 + 1;
        if (type == typeof(bool))
            return flag;
        if (type == typeof(Team))
            return flag ? Team.Dire : Team.Radiant;
        if (type == typeof(string))
            return $"имя {number}";
        if (type.IsEnum)
            return Enum.ToObject(type, small);
        return Fractions.Any(name.EndsWith) ? small / 100f : Convert.ChangeType(type == typeof(int) ? number : small, type);
    }

    private static FieldInfo[] FieldsOf(Type type)
    {
        // The properties of a positional record keep their values in hidden fields.
        var visibility = BindingFlags.Instance | BindingFlags.Public | (type.IsValueType ? BindingFlags.NonPublic : 0);
        if (!fields.TryGetValue(type, out var found))
            fields[type] = found = [.. type.GetFields(visibility).Where(field => !NotSent.Contains(field.Name))];
        return found;
    }
}
