namespace Kelvo.Engine;

/// <summary>
/// A rectangle of a texture, with the borders that stay unstretched when it is sliced. As a resource it is a PNG; its borders stand
/// in the folder's "borders" document as [left, right, top, bottom] under its name.
/// </summary>
public sealed class Sprite(Texture texture, Rect pixels, Insets border = default) : IResource<Sprite>
{
    public const string BordersDocument = "borders";

    public Sprite(Texture texture, Insets border = default) : this(texture, new Rect(0, 0, texture.Width, texture.Height), border)
    {
    }

    public static string[] Extensions { get; } = [".png"];

    public string Name { get; init; } = texture.Name;

    public Texture Texture { get; } = texture;

    /// <summary>In pixels.</summary>
    public Vector2 Size { get; } = pixels.Size;

    /// <summary>In pixels.</summary>
    public Insets Border { get; } = border;

    public bool HasBorder => Border != default;

    /// <summary>The rectangle in fractions of the texture.</summary>
    public Rect Uv { get; } =
        new(pixels.X / texture.Width, pixels.Y / texture.Height, pixels.Width / texture.Width, pixels.Height / texture.Height);

    public static Sprite Read(string path, byte[] bytes)
    {
        var texture = Texture.FromFile(path, bytes, premultiply: true);
        texture.Anisotropic = false;
        int nameStart = path.LastIndexOf('/') + 1;
        string name = path[nameStart..];
        var border = Resources.Json(path[..nameStart] + BordersDocument)?[name]?.Items is [var left, var right, var top, var bottom]
            ? new Insets(left.AsFloat(), right.AsFloat(), top.AsFloat(), bottom.AsFloat())
            : default;
        return new Sprite(texture, border) { Name = name };
    }

    public override string ToString() => Name;
}
