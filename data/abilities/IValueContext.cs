namespace Kelvo.Data;

/// <summary>A hero as ability values see it; the simulation's hero and the client's mirror answer alike.</summary>
public interface IValueContext
{
    int HeroLevel { get; }
    bool HasScepter { get; }
    bool HasShard { get; }
    string? Facet { get; }

    /// <summary>The id of the chosen scepter upgrade, 0 for none.</summary>
    int ScepterUpgrade { get; }

    /// <summary>The id of the chosen shard upgrade, 0 for none.</summary>
    int ShardUpgrade { get; }

    bool HasTalent(string talent);

    /// <summary>The level of the ability that a level key names (<see cref="AbilityDef.IsLevelKeyOf"/>), 0 when there is none.</summary>
    int LevelKeyLevel(string levelKey);
}
