namespace Kelvo.Data;

/// <summary>Reads JSON resources strictly, so that every fault in them is reported with the resource's path.</summary>
internal static class Documents
{
    private static readonly Json NoMembers = Json.NewObject();
    private static readonly Json NoItems = Json.NewArray();

    /// <summary>The JSON object at a resource path; null when there is no such resource.</summary>
    public static Json? Read(string path)
    {
        if (Resources.Text(path) is not { } text)
            return null;

        Json document;
        try
        {
            document = Json.Parse(text);
        }
        catch (System.Text.Json.JsonException error)
        {
            throw Damaged(path, error);
        }

        return document.IsObject ? document : throw Damaged(path, new FormatException("ожидался объект"));
    }

    /// <summary>Hands a document to its reader and puts the path on the reader's complaints. False when the resource is missing.</summary>
    public static bool Read(string path, Action<Json> reader)
    {
        if (Read(path) is not { } document)
            return false;

        try
        {
            reader(document);
            return true;
        }
        catch (FormatException error)
        {
            throw Damaged(path, error);
        }
    }

    public static GameDataException Damaged(string what, Exception cause) => new($"[GameData] повреждено {what}: {cause.Message}", cause);

    /// <summary>The object under a key; null when the key is absent or of another kind.</summary>
    public static Json? Block(this Json? owner, string key) => owner is { IsObject: true } && owner[key] is { IsObject: true } b ? b : null;

    /// <summary>The object under a key, or a shared empty one.</summary>
    public static Json BlockOrEmpty(this Json? owner, string key) => owner.Block(key) ?? NoMembers;

    /// <summary>The array under a key, or a shared empty one.</summary>
    public static Json ArrayOrEmpty(this Json? owner, string key) =>
        owner is { IsObject: true } && owner[key] is { IsArray: true } array ? array : NoItems;

    public static Json NeedObject(this Json? node, string what) => node is { IsObject: true } ? node : throw Expected(what, "объект");

    public static Json NeedArray(this Json? node, string what, int atLeast = 0) =>
        node is { IsArray: true } && node.Count >= atLeast ? node : throw Expected(what, atLeast > 0 ? $"массив из {atLeast}" : "массив");

    public static float NeedFloat(this Json? node, string what) =>
        node is { IsNumber: true } ? node.AsFloat() : throw Expected(what, "число");

    public static int NeedInt(this Json? node, string what) => node is { IsNumber: true } ? node.AsInt() : throw Expected(what, "число");

    public static string NeedText(this Json? node, string what) => node?.Text ?? throw Expected(what, "текст");

    public static bool NeedBool(this Json? node, string what) =>
        node is { Kind: JsonKind.Bool } ? node.AsBool() : throw Expected(what, "true или false");

    /// <summary>Converts every element of an array.</summary>
    public static T[] Each<T>(this Json array, Func<Json, T> read) => [.. array.Items.Select(read)];

    private static FormatException Expected(string what, string kind) => new($"в «{what}» нужно: {kind}");
}
