using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kelvo.Sim.Tests;

/// <summary>Looks at and meddles with the static fields of the simulation that don't claim to survive a world.</summary>
internal static class Statics
{
    private const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private const int Mark = 77;

    private static readonly FieldInfo[] Fields =
    [
        .. typeof(GameWorld).Assembly.GetTypes()
            .Where(type => !type.ContainsGenericParameters && !type.FullName!.Contains('<') && !Survives(type))
            .SelectMany(type => type.GetFields(Declared | BindingFlags.Static))
            .Where(field => !field.IsLiteral && !Survives(field) && !Survives(PropertyOf(field))),
    ];

    /// <summary>Every field's value in words, by the field's name.</summary>
    public static Dictionary<string, string> Describe() =>
        Fields.ToDictionary(field => $"{field.DeclaringType!.Name}.{field.Name}", field => Describe(field.GetValue(null)));

    /// <summary>
    /// Changes every field that can change, as the worst of matches would, and returns how to take each change back. A read-only field
    /// that has content from the start is a table; events and rolls are left to the match.
    /// </summary>
    public static List<Action> Spoil()
    {
        List<Action> repairs = [];
        foreach (var field in Fields.Where(field => !field.FieldType.IsAssignableTo(typeof(Delegate)) && !IsRoll(field)))
        {
            object? value = field.GetValue(null);
            if (!field.IsInitOnly && Other(field.FieldType, value) is { } other)
            {
                field.SetValue(null, other);
                repairs.Add(() => field.SetValue(null, Equals(field.GetValue(null), other) ? value : field.GetValue(null)));
            }
            else if (value is IEnumerable collection and not string && Fill(collection) is { } repair)
            {
                repairs.Add(repair);
            }
        }
        return repairs;
    }

    /// <summary>By their names, the lists and places that scene objects enter and leave by themselves.</summary>
    private static bool IsRoll(FieldInfo field) => (PropertyOf(field)?.Name ?? field.Name) is "All" or "AllBuildings" or "Instance"
        && field.DeclaringType != typeof(Trees);

    private static bool Survives(MemberInfo? member) => member?.IsDefined(typeof(SurvivesWorldAttribute), inherit: false) == true;

    private static PropertyInfo? PropertyOf(FieldInfo field) =>
        field.DeclaringType!.GetProperties(Declared | BindingFlags.Static).FirstOrDefault(p => field.Name.StartsWith($"<{p.Name}>"));

    private static string Describe(object? value) => value switch
    {
        null => "null",
        string or Enum or IFormattable or bool => value.ToString()!,
        Delegate listeners => string.Join(' ', listeners.GetInvocationList().Select(d => $"{d.Method.DeclaringType}.{d.Method.Name}")),
        IEnumerable items => $"[{string.Join(", ", items.Cast<object?>().Select(Describe))}]",
        ValueType => $"({string.Join(", ", InstanceFields(value.GetType()).Select(field => Describe(field.GetValue(value))))})",
        _ => value.GetType().Name + (value == GameWorld.Instance ? " of now" : ""),
    };

    private static FieldInfo[] InstanceFields(Type type) => type.GetFields(Declared | BindingFlags.Instance);

    /// <summary>A value of the type that differs from the given one; null where none can be made.</summary>
    private static object? Other(Type type, object? value)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(bool))
            return !Equals(value, true);
        if (type.IsEnum)
            return Enum.ToObject(type, Mark);
        if (type.IsPrimitive)
            return Convert.ChangeType(Mark, type);
        if (type == typeof(string))
            return $"{value}{Mark}";
        if (type.IsArray)
            return Array.CreateInstanceFromArrayType(type, Mark);
        if (type.IsAbstract || type.IsAssignableTo(typeof(Delegate)))
            return null;
        if (type.IsAssignableTo(typeof(IEnumerable)) && value is not null)
            return null;

        object made = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var field in type.IsValueType ? InstanceFields(type) : [])
            field.SetValue(made, Other(field.FieldType, null));
        return made;
    }

    private static Action? Fill(IEnumerable collection)
    {
        var type = collection.GetType();
        if (collection is Array array)
        {
            var element = type.GetElementType()!;
            object? blank = element.IsValueType ? Activator.CreateInstance(element) : null;
            if (array is not { Rank: 1, Length: > 0 } || !array.Cast<object?>().All(item => Equals(item, blank)))
                return null;
            array.SetValue(Other(element, blank), 0);
            return () => array.SetValue(blank, 0);
        }

        var add = type.GetMethod("Add", type.GetGenericArguments()) ?? type.GetMethod("Push") ?? type.GetMethod("Enqueue");
        if (add is null || collection.Cast<object?>().Any())
            return null;
        add.Invoke(collection, [.. add.GetParameters().Select(parameter => Other(parameter.ParameterType, null))]);
        return () => type.GetMethod("Clear")!.Invoke(collection, null);
    }
}
