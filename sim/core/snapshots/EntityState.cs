namespace Kelvo.Sim;

/// <summary>One entity as a side sees it. Its strings and arrays are shared with the simulation and must not be changed.</summary>
public record struct EntityState
{
    public int Id;
    public EntityKind Kind;
    public Team Team;

    /// <summary>The name of the unit's or the ground item's definition.</summary>
    public string? Npc;

    /// <summary>Which model shows a building or a map object.</summary>
    public string? ViewKey;

    /// <summary>The hero that controls the unit; for an illusion only its own side learns it.</summary>
    public int Owner;

    /// <summary>The kind of a map object or the type of a rune.</summary>
    public int Variant;

    /// <summary>How far a trap's blast reaches.</summary>
    public int BlastRadius;

    /// <summary>The damage level of a building or the state of a map object.</summary>
    public int State;

    /// <summary>Only a unit's own side learns it.</summary>
    public Mobility Mobility;

    public float Progress;
    public float Barrier;
    public float BarrierMax;
    public Vector3 Pos;
    public float Yaw;
    public bool Alive;
    public float Health;
    public float MaxHealth;
    public float Mana;
    public float MaxMana;
    public float Armor;
    public float MoveSpeed;
    public int Level;
    public EntityFlags Flags;
    public int Orbs;
    public string? Activity;
    public float ActivitySpeed;
    public string[]? ActivityMods;
    public int ActivitySeq;
    public string? Gesture;
    public string[]? GestureMods;
    public int GestureSeq;
    public int Appearance;
    public string? StatusFx;

    /// <summary>The model shown in place of the definition's.</summary>
    public string? Model;

    public float ModelScale;
    public float Translucency;
}
