namespace Kelvo.Tools;

/// <summary>A game in a process of its own, played by a <see cref="Puppet"/>. Its folder takes its settings, logs and pictures.</summary>
internal sealed class GameProcess : IDisposable
{
    /// <summary>A cue may be a whole match.</summary>
    private const double PatienceSeconds = 2 * 60 * 60;

    private readonly string folder;
    private ChildProcess child = null!;
    private int starts;
    private int cuesGiven;

    /// <param name="folder">The game's data folder.</param>
    /// <param name="serviceUrl">The online service that its settings name, if any.</param>
    public GameProcess(string folder, string? serviceUrl = null)
    {
        this.folder = folder;
        var settings = Json.NewObject().Set(KelvoQuality.QualityKey, (int)KelvoQualityLevel.Low);
        if (serviceUrl is not null)
            settings.Set(OnlineService.UrlKey, serviceUrl);
        AtomicFile.Write(SettingsPath, settings.ToString());
        Start();
    }

    private string SettingsPath => Path.Combine(folder, "settings.json");

    private List<string> Answers =>
        [.. child.Output.Split('\n').Where(line => line.StartsWith(Puppet.Answer)).Select(line => line[Puppet.Answer.Length..].Trim())];

    /// <summary>Gives a cue without waiting for it to be carried out.</summary>
    public void Begin(string cue)
    {
        Console.WriteLine($"{Clock.Seconds,4:0} s  {Path.GetFileName(folder)}: {cue}");
        cuesGiven++;
        child.Tell(cue);
    }

    /// <summary>Waits for all cues so far, and returns the answer to the last.</summary>
    public string Finish()
    {
        child.WaitUntil(() => Answers.Count == cuesGiven, PatienceSeconds);
        return Answers[^1];
    }

    public string Do(string cue)
    {
        Begin(cue);
        return Finish();
    }

    public void KillAndRestart()
    {
        child.Process.Kill();
        child.Dispose();
        Start();
    }

    /// <returns>The exit code, which is not 0 when an error was logged.</returns>
    public int Quit()
    {
        child.Process.StandardInput.Close();
        return child.WaitForExit(seconds: 60);
    }

    /// <summary>All that the game keeps among its secrets, decrypted as the game would.</summary>
    public List<string> ReadSecrets()
    {
        const string Prefix = "secret.";
        AppInfo.DataFolder = folder;
        Settings.Open(SettingsPath);
        var keys = Json.Parse(File.ReadAllText(SettingsPath)).Members.Select(member => member.Key).Where(key => key.StartsWith(Prefix));
        return [.. keys.Select(key => Secrets.Get(key[Prefix.Length..])!)];
    }

    public void Dispose() => child.Dispose();

    private void Start()
    {
        cuesGiven = 0;
        var start = ChildProcess.StartInfo(typeof(Puppet).Assembly.GetName().Name!, folder, [PuppetCommand.Name]);
        child = new ChildProcess(start, Path.Combine(folder, $"run-{++starts}.log"));
    }
}
