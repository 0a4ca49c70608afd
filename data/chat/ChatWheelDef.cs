namespace Kelvo.Data;

/// <summary>One phrase of the chat wheel.</summary>
public sealed class ChatPhrase
{
    public int Id;
    public string? Key;
    public string? Label;
    public string? Message;
    public string? LabelEn;
    public string? MessageEn;
    public string? Sound;

    /// <summary>The phrase goes to all players, not only to the sender's team.</summary>
    public bool All;

    /// <summary>The hero whose phrase it is; null for a general one.</summary>
    public string? Hero;
}

/// <summary>The phrases of the chat wheel, the categories of its picker and the default wheel.</summary>
public static class ChatWheelDef
{
    private static readonly List<ChatPhrase> None = [];
    private static Tables? tables;

    public static List<Category> Categories => Load().Categories;
    public static int[] DefaultWheel => Load().Wheel;

    public static ChatPhrase? Get(int id) => Load().ById.GetValueOrDefault(id);

    public static List<ChatPhrase> ForHero(string? hero) => hero is null ? None : Load().ByHero.GetValueOrDefault(hero, None);

    internal static void Unload() => tables = null;

    private static Tables Load()
    {
        if (tables is null)
        {
            tables = new Tables();
            Documents.Read(GameData.Folder + "chat_wheel", tables.Read);
        }

        return tables;
    }

    /// <summary>A page of the phrase picker.</summary>
    public sealed class Category
    {
        public string? Key;
        public string? Name;
        public int[] Ids = [];
    }

    private sealed class Tables
    {
        public readonly Dictionary<int, ChatPhrase> ById = [];
        public readonly Dictionary<string, List<ChatPhrase>> ByHero = [];
        public readonly List<Category> Categories = [];
        public int[] Wheel = [];

        public void Read(Json document)
        {
            foreach (var (key, phrase) in document.BlockOrEmpty("general").Members)
            {
                if (int.TryParse(key, out int id))
                    Add(phrase.NeedObject(key), id, null);
            }

            foreach (var (hero, phrases) in document.BlockOrEmpty("heroes").Members)
                ByHero[hero] = [.. phrases.NeedArray(hero).Each(phrase => Add(phrase, phrase["id"].NeedInt("id"), hero))];

            foreach (var category in document.ArrayOrEmpty("categories").Items)
                Categories.Add(new Category { Key = KV.Str(category, "key"), Name = KV.Str(category, "name"), Ids = Ids(category, "ids") });

            Wheel = Ids(document, "wheel");
        }

        private static int[] Ids(Json owner, string key) => owner.ArrayOrEmpty(key).Each(id => id.NeedInt(key));

        private ChatPhrase Add(Json block, int id, string? hero) => ById[id] = new ChatPhrase
        {
            Id = id,
            Key = KV.Str(block, "key"),
            Label = KV.Str(block, "label"),
            Message = KV.Str(block, "message"),
            LabelEn = KV.Str(block, "labelEn"),
            MessageEn = KV.Str(block, "messageEn"),
            Sound = KV.Str(block, "sound"),
            All = block.Bool("all", false),
            Hero = hero,
        };
    }
}
