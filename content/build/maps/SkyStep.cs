namespace Kelvo.Content;

/// <summary>Publishes the cube maps that all maps share as their sky.</summary>
public sealed class SkyStep : ContentStep
{
    public const string Folder = "Sky/";

    private const string Source = "sky";

    public override IEnumerable<string> Inputs => [Source];

    public override void Run(ContentContext context)
    {
        foreach (string file in context.Files(Source, "*.jpg"))
            context.Write(Folder + Path.GetFileName(file), context.ReadBytes(file));
    }
}
