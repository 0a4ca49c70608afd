/*
 * Boots the game off screen with a temporary data folder, adds a SpellPlayer to a scene and steps
 * frames by hand until its routine has ended. The album develops its pictures after each step, and
 * the count of logged errors decides the exit code.
 */
namespace Kelvo.Tools;

/// <summary>Lets a script cast every spell of some heroes through the HUD of a real match. Any logged error fails it.</summary>
internal static class SpellsCommand
{
    private const float FrameTime = 1f / 30f;

    public static int Run(CommandLine arguments)
    {
        var (width, height) = arguments.Size("size") ?? (1280, 720);
        using var host = new GameHost(new HostOptions(width, height) { Offscreen = true });
        AppInfo.DataFolder = Directory.CreateTempSubdirectory("marvessa-spells").FullName;
        var album = new Album(host, arguments.Text("shots") is { } folder ? OutputPath.Folder(folder) : null);
        try
        {
            AppFlow.Boot(new LaunchOptions { Seed = 1 });
            var heroes = arguments.Text("hero")?.Split(',').Select(name => HeroDef.NamePrefix + name).ToList() ?? HeroPool.Ported();
            if (heroes.Except(HeroPool.Ported()).FirstOrDefault() is { } unknown)
                throw new FormatException($"There is no hero {unknown}.");

            var player = new SceneObject("Spells").Add(new SpellPlayer(heroes, album));
            // PlayAll starts a match for each hero, and its routine has to outlive those scene
            // changes.
            player.Object.KeepAcrossScenes();
            while (!player.Done)
            {
                host.Step(FrameTime, draw: false);
                album.Develop();
            }
        }
        finally
        {
            // The player was kept across scenes, so an ordinary clear would leave it behind.
            Scenes.Clear(includeKept: true);
            Directory.Delete(AppInfo.DataFolder, recursive: true);
        }

        Console.WriteLine($"errors: {Log.ErrorCount}");
        return Log.ErrorCount == 0 ? 0 : 1;
    }
}
