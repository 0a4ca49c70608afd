namespace Kelvo.Engine;

/// <summary>What a placed model is to the game; it decides when the model is drawn and whether it casts a shadow.</summary>
public enum SceneryRole : byte
{
    /// <summary>A tree of the simulation, which can fall.</summary>
    Tree,

    /// <summary>Always drawn, with a shadow.</summary>
    Solid,

    /// <summary>Always drawn, without a shadow: flat things, and what stands far outside the playable ground.</summary>
    Backdrop,

    /// <summary>Left out on the lowest quality level.</summary>
    Dressing,

    /// <summary>Dressing too small for a shadow.</summary>
    GroundCover,

    /// <summary>Drawn only on the highest quality level.</summary>
    Decor,

    /// <summary>An animal: an object of its own, which moves.</summary>
    Creature,
}

/// <summary>One instance of a model.</summary>
public record struct Placement(Matrix4x4 Matrix, Vector4 Tint);

/// <summary>All instances of one model in one role.</summary>
public sealed record PlacedModel(string Model, SceneryRole Role, Placement[] Placements)
{
    public static PlacedModel Read(BinaryReader reader) =>
        new(reader.ReadString(), (SceneryRole)reader.ReadByte(), reader.ReadArray<Placement>());

    public void Write(BinaryWriter writer)
    {
        writer.Write(Model);
        writer.Write((byte)Role);
        writer.WriteArray<Placement>(Placements);
    }
}
