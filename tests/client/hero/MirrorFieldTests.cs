using System.Collections;
using System.Reflection;

namespace Kelvo.Client.Tests;

/// <summary>Gives every field of every snapshot record a value of its own and demands that the mirror shows it under its name.</summary>
public sealed class MirrorFieldTests : ClientWorldFixture
{
    /// <summary>Enough for any two flags to differ in some round.</summary>
    private const int Rounds = 24;

    private const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase;

    /// <summary>Fields that the mirror calls otherwise.</summary>
    private static readonly Dictionary<string, string> Renamed = new()
    {
        ["HeroState.Alive"] = "IsAlive",
        ["BuffState.Debuff"] = "IsDebuff",
    };

    /// <summary>Fields that no mirror shows as they are.</summary>
    private static readonly string[] Exempt =
    [
        // They become definitions and look-ups; MirrorTests asks for those.
        "AbilityState.Name", "ItemState.Name", "HeroState.Items", "HeroState.Stock",
    ];

    private readonly Random random = new(1);
    private readonly SortedSet<string> faults = [];

    [Fact]
    public void Every_field_of_the_own_hero_arrives() => Play(() =>
    {
        var state = Filled<HeroState>();
        state.Npc = HeroNpc;
        var hero = new HeroMirror();
        hero.Apply(state);
        Compare(state, hero, hero.Items);
        ItemMirror?[] items = [.. hero.Items.Bag, .. hero.Items.Stash, hero.Items.Tp, hero.Items.Neutral, hero.Items.NeutralPassive];
        foreach (var (item, mirror) in state.Items.Zip(items))
            Compare(item, mirror!);
    });

    [Fact]
    public void Every_field_of_a_scoreboard_row_arrives() => Play(() =>
    {
        var row = Filled<PlayerInfo>();
        var player = new PlayerMirror();
        player.Apply(row);
        Compare(row, player);
    });

    private static MemberInfo? Find(object mirror, string name) =>
        mirror.GetType().GetMember(name, MemberTypes.Field | MemberTypes.Property, Members).OrderBy(m => m.Name != name).FirstOrDefault();

    private static object? Read(object owner, MemberInfo member) =>
        member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)member).GetValue(owner);

    private static bool IsRecord(Type type) => type.Assembly == typeof(Snapshot).Assembly && !type.IsEnum && type.GetFields().Length > 0;

    private void Play(Action round)
    {
        for (int i = 0; i < Rounds; i++)
            round();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private T Filled<T>() => (T)Make(typeof(T), null);

    private object Make(Type type, object? existing)
    {
        if (type == typeof(bool))
            return random.Next(2) == 0;
        if (type == typeof(string))
            return $"text{random.Next()}";
        if (type.IsEnum)
            return Enum.ToObject(type, random.Next(1, 100));
        if (type.IsPrimitive)
            return Convert.ChangeType(random.Next(1, type == typeof(byte) ? byte.MaxValue : 100_000), type);

        object made = existing ?? Activator.CreateInstance(type)!;
        if (made is Array array)
        {
            for (int i = 0; i < array.Length; i++)
                array.SetValue(Make(type.GetElementType()!, null), i);
        }
        else if (made is IList list)
        {
            list.Add(Make(type.GetGenericArguments()[0], null));
            list.Add(Make(type.GetGenericArguments()[0], null));
        }
        else
        {
            foreach (var field in type.GetFields(Members))
                field.SetValue(made, Make(field.FieldType, field.GetValue(made)));
        }
        return made;
    }

    private void Compare(object record, params object[] mirrors)
    {
        foreach (var field in record.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            string label = $"{record.GetType().Name}.{field.Name}";
            string name = Renamed.GetValueOrDefault(label, field.Name);
            bool hiddenWhileAlive = field.Name == "RespawnLeft" && record is HeroState { Alive: true } or PlayerInfo { Alive: true };
            if (Exempt.Contains(label) || hiddenWhileAlive)
                continue;

            if (mirrors.FirstOrDefault(mirror => Find(mirror, name) is not null) is { } owner)
                CompareValue(label, field.GetValue(record), Read(owner, Find(owner, name)!));
            else
                faults.Add($"{label} has no mirror.");
        }
    }

    private void CompareValue(string label, object? sent, object? shown)
    {
        if (sent is IList sentItems && shown is IList shownItems && sentItems.Count == shownItems.Count)
        {
            for (int i = 0; i < sentItems.Count; i++)
                CompareValue(label, sentItems[i], shownItems[i]);
        }
        else if (sent is not null && shown is not null && IsRecord(sent.GetType()))
        {
            Compare(sent, shown);
        }
        else if (!(sent is float number && shown is float counted ? MathF.Abs(number - counted) < 0.1f : Equals(sent, Plain(sent, shown))))
        {
            faults.Add($"{label} does not arrive.");
        }

        static object? Plain(object? sent, object? shown) => sent is int && shown is Enum ? Convert.ToInt32(shown) : shown;
    }
}
