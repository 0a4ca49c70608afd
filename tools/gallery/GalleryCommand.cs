/*
 * Turns the words after "gallery" into a listing, a window or a saved picture, with exit code 0,
 * or 2 when a request cannot be met. Run looks up the entry and passes it to Show, which opens a
 * host, lets the entry fill a new stage, and then either runs the window until it ends or takes
 * one step and saves a screenshot. The stage needs the host, so the host comes first.
 */
namespace Kelvo.Tools;

/// <summary>
/// "gallery" lists the entries; "gallery NAME" opens one in a window; "gallery NAME FILE [--size WxH]" saves its picture as .png or .jpg.
/// </summary>
internal static class GalleryCommand
{
    private const int UsageError = 2;

    /// <param name="arguments">What follows the word "gallery".</param>
    public static int Run(CommandLine arguments)
    {
        var entries = Gallery.Find();
        if (arguments.Words.Count == 0)
        {
            entries.ForEach(found => Console.WriteLine($"{found.Entry.Name,-24}{found.Entry.Summary}"));
            return 0;
        }

        try
        {
            // At most two parts, so "effect:a:b" gives the entry "effect" and the argument "a:b".
            string[] name = arguments.Words[0].Split(':', 2);
            // Without a match, Find returns a default tuple whose entry is null, which the throw
            // below relies on.
            var (entry, build) = entries.Find(found => found.Entry.Name == name[0]);
            string argument = name.ElementAtOrDefault(1) ?? "";
            Show(entry ?? throw new GalleryException($"The gallery has no \"{name[0]}\"."), build, argument, arguments);
            return 0;
        }
        catch (Exception failure) when (failure is GalleryException or FormatException or NoGraphicsException)
        {
            Console.Error.WriteLine(failure.Message);
            return UsageError;
        }
    }

    private static void Show(GalleryEntryAttribute entry, Action<GalleryStage> build, string argument, CommandLine arguments)
    {
        string? file = arguments.Words.Count > 1 ? OutputPath.File(arguments.Words[1]) : null;
        var (width, height) = arguments.Size("size") ?? (entry.Width, entry.Height);
        using var host = new GameHost(new HostOptions(width, height, Offscreen: file is not null, Title: entry.Name));
        if (file is null && host.IsOffscreen)
            throw new GalleryException("There is no display: name a file for the picture.");

        build(new GalleryStage(host, argument, arguments));
        if (file is null)
        {
            host.Run();
        }
        else
        {
            // A step of zero seconds leaves the moment that the entry has staged unchanged.
            host.Step(0, draw: false);
            host.Screenshot(file);
        }

        Scenes.Clear(includeKept: true);
    }
}
