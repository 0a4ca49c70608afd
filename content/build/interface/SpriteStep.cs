/*
 * Paints each sprite described in one JSON document and writes it as a PNG, layer by layer in the
 * listed order, so later layers cover earlier ones. Borders are collected along the way and
 * written as one document after the last sprite.
 */
using Kelvo.Engine;

namespace Kelvo.Content;

/// <summary>Paints the plates, round pieces and bars of the interface, and lists their nine-slice borders.</summary>
public sealed class SpriteStep : ContentStep
{
    private const string Description = "interface/sprites.json";
    private const string Folder = "UI/Mobile/";

    public override IEnumerable<string> Inputs => [Description];

    public override void Run(ContentContext context)
    {
        var borders = Json.NewObject();
        foreach (var (name, sprite) in context.ReadJson(Description).Members)
        {
            var size = sprite["size"];
            // A size is either a pair or a single number for both sides. A missing one becomes 0
            // and is reported below.
            int width = (size?[0] ?? size)?.AsInt() ?? 0;
            int height = (size?[1] ?? size)?.AsInt() ?? 0;
            if (width <= 0 || height <= 0)
            {
                context.Error(sprite, $"\"{name}\" has no size.");
                continue;
            }
            using var easel = new Easel(width, height);
            foreach (var layer in sprite["layers"]?.Items ?? [])
                Paint(context, easel, layer);
            // A name with a slash is a path of its own; other names go into the common folder.
            context.Write(name.Contains('/') ? $"{name}.png" : $"{Folder}{name}.png", easel.ToPng());
            if (sprite.Int("border") is > 0 and var border)
                borders.Set(name, Json.NewArray(border, border, border, border));
        }
        context.Write($"{Folder}{Sprite.BordersDocument}.json", borders);
    }

    private static void Paint(ContentContext context, Easel easel, Json layer)
    {
        // A faulty layer is reported and left out, while the sprite's other layers are still
        // painted and the picture is still written.
        try
        {
            new SpritePainter(easel).Paint(layer);
        }
        catch (FormatException fault)
        {
            context.Error(layer, fault.Message);
        }
    }
}
