namespace Kelvo.Sim;

/// <summary>Registers a <see cref="HeroScript"/> for the named hero.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
internal sealed class BotScriptAttribute(string hero) : Attribute
{
    public string Hero => hero;
}

/// <summary>For a hero whose spells need an order that separate usages cannot express. Each hook answers true when it has acted.</summary>
internal abstract class HeroScript
{
    private static readonly Dictionary<string, Type> Registry =
        TypeScan.Marked<HeroScript, BotScriptAttribute>(typeof(HeroScript).Assembly)
            .ToDictionary(entry => entry.Attribute.Hero, entry => entry.Type);

    /// <summary>Abilities and talents in the order of learning, for a hero whose definition has no build.</summary>
    public virtual IEnumerable<string> HandBuild => [];

    /// <summary>The ability that the scepter should improve, where there is a choice.</summary>
    public virtual string? ScepterPick => null;

    public virtual string? ShardPick => null;

    protected BotBrain Brain { get; private set; } = null!;
    protected HeroUnit Me => Brain.Hero;

    public static HeroScript? Create(BotBrain brain)
    {
        var script = Registry.TryGetValue(brain.Hero.Def.Name, out var type) ? TypeScan.Factory<HeroScript>(type)() : null;
        script?.Brain = brain;
        return script;
    }

    /// <summary>Runs at the start of every think, with the nearest enemy hero in sight.</summary>
    public virtual bool Think(HeroUnit? enemy) => false;

    /// <summary>Runs in place of a plain attack on a hero.</summary>
    public virtual bool Fight(HeroUnit enemy) => false;

    /// <summary>Runs in place of a step homewards.</summary>
    public virtual bool Retreat() => false;

    protected bool Cast(BotOrder order) => order.Give(Me.Controller!);
}
