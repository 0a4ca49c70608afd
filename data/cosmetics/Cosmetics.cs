namespace Kelvo.Data;

/// <summary>A grade of cosmetic items.</summary>
public sealed class Rarity
{
    public int Value;
    public string? Name;
    public string? Color;
}

/// <summary>One wearable of a cosmetic set.</summary>
public sealed class CosmeticItem
{
    public int Def;
    public string? Slot;
    public string? Name;
    public string? Model;
    public string? Icon;
    public string? Rarity;
    public string[] Particles = [];
}

/// <summary>A look made of wearables.</summary>
public sealed class CosmeticSet
{
    public int Id;
    public string? Key;
    public string? Name;
    public string? Rarity;
    public string? Icon;
    public List<CosmeticItem> Items = [];
}

/// <summary>A look that replaces a hero's model, effects, sounds and icons.</summary>
public sealed class Persona
{
    public int Id;
    public string? Npc;
    public string? Token;
    public string? Icon;
    public string? Rarity;
    public float Scale = 1;

    /// <summary>The scale in the menu; 0 means <see cref="Scale"/>.</summary>
    public float LoadoutScale;

    public Dictionary<string, (string? Part, string[] Particles)> Defaults = [];
    public Dictionary<string, string> ParticleSwaps = [];
    public Dictionary<string, string> SoundSwaps = [];
    public Dictionary<string, string> IconSwaps = [];

    public string Name => GameData.Localize(Npc + "_cosmetic_group_name", GameData.Localize(Token, Npc));
}

/// <summary>All looks of one hero.</summary>
public sealed class HeroCosmetics
{
    public List<Persona> Personas = [];
    public Dictionary<string, (string? Part, string[] Particles)> Defaults = [];
    public List<CosmeticSet> Sets = [];

    public Persona? PersonaOf(int id)
    {
        foreach (var persona in Personas)
        {
            if (persona.Id == id)
                return persona;
        }

        return null;
    }

    public CosmeticSet? Set(int id) => Sets.Find(set => set.Id == id);
}
