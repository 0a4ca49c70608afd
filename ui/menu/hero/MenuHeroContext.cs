namespace Kelvo.Ui;

/// <summary>A hero as the menu describes it: at level 1 and owning nothing, or nothing but one upgrade.</summary>
internal sealed record MenuHeroContext : IValueContext
{
    public static MenuHeroContext Instance { get; } = new();

    public int HeroLevel => 1;

    public bool HasScepter { get; private init; }

    public bool HasShard { get; private init; }

    public string? Facet => null;

    public int ScepterUpgrade { get; private init; }

    public int ShardUpgrade { get; private init; }

    /// <param name="scepter">The scepter, or else the shard.</param>
    /// <param name="choice">The id of the chosen upgrade; 0 for a hero that has no choice.</param>
    public static MenuHeroContext Upgraded(bool scepter, int choice) =>
        scepter ? new() { HasScepter = true, ScepterUpgrade = choice } : new() { HasShard = true, ShardUpgrade = choice };

    public bool HasTalent(string talent) => false;

    public int LevelKeyLevel(string levelKey) => 1;
}
