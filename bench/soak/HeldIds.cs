using System.Reflection;

namespace Kelvo.Bench;

/// <summary>
/// Whatever keeps an effect or a sound going keeps its id, in order to end it. So a cause is alive for as long as a unit, a modifier,
/// a thinker, an ability, an item or a map object has the id in a field.
/// </summary>
internal static class HeldIds
{
    private const int FirstId = 1_000_000;
    private const BindingFlags OwnFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<Type, FieldInfo[]> fieldsByType = [];

    /// <summary>Uses up the small ids, which could not be told from the levels, gold and entity ids in other fields.</summary>
    public static void SetApart()
    {
        for (int id = 0; id < FirstId; id++)
            SimEvents.NextId();
    }

    public static HashSet<int> Collect()
    {
        HashSet<int> ids = [];
        foreach (object holder in Holders())
        {
            foreach (var field in FieldsOf(holder.GetType()))
                Add(ids, field.GetValue(holder));
        }

        return ids;
    }

    private static IEnumerable<object> Holders() =>
    [
        .. Scenes.FindAll<SimComponent>(),
        .. Scenes.FindAll<ModifierThinker>().Select(thinker => thinker.Logic),
        .. Unit.All.SelectMany(unit => unit.Modifiers),
        .. Unit.All.OfType<HeroUnit>().SelectMany(hero => hero.Abilities.Concat(hero.Items.Equipped))
            .Select(slot => slot.Logic).OfType<AbilityLogic>(),
    ];

    private static FieldInfo[] FieldsOf(Type? type)
    {
        if (type is null)
            return [];
        if (!fieldsByType.TryGetValue(type, out var fields))
            fieldsByType[type] = fields = [.. type.GetFields(OwnFields).Where(MayHoldIds), .. FieldsOf(type.BaseType)];
        return fields;
    }

    private static bool MayHoldIds(FieldInfo field) =>
        field.FieldType == typeof(int) || field.FieldType == typeof(Fx) || field.FieldType.IsAssignableTo(typeof(IEnumerable<int>));

    private static void Add(HashSet<int> ids, object? value)
    {
        if (value is int id)
            ids.Add(id);
        else if (value is Fx effect)
            ids.Add(effect.Id);
        else if (value is IEnumerable<int> several)
            ids.UnionWith(several);
    }
}
