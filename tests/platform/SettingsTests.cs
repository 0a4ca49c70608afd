namespace Kelvo.Platform.Tests;

public sealed class SettingsTests : PlatformTest
{
    public SettingsTests() => Settings.Open(SettingsFile);

    private string SettingsFile => Path.Combine(Folder, "settings.json");

    [Fact]
    public void A_save_that_was_cut_off_loses_nothing_and_does_not_hinder_the_next()
    {
        Settings.SetFloat("zoom", 0.3f);
        Settings.SetString("name", "Кельво");
        Settings.Save();
        File.WriteAllText(SettingsFile + ".tmp", "{\"zoom\": 0.");

        Settings.Open(SettingsFile);
        Settings.SetInt("quality", 2);
        Settings.Save();
        Settings.Open(SettingsFile);

        Assert.Equal((0.3f, "Кельво", 2), (Settings.GetFloat("zoom"), Settings.GetString("name"), Settings.GetInt("quality")));
    }

    [SkippableFact]
    public async Task The_file_is_whole_at_every_moment_of_saving()
    {
        Skip.If(OperatingSystem.IsWindows(), "Windows does not replace a file that is being read");
        Settings.SetString("padding", new string('x', 200_000));
        Settings.Save();
        var saving = Task.Run(() =>
        {
            for (int i = 0; i < 40; i++)
            {
                Settings.SetInt("round", i);
                Settings.Save();
            }
        });

        while (!saving.IsCompleted)
            Assert.True(Json.Parse(File.ReadAllBytes(SettingsFile)).Has("padding"));
        await saving;
    }

    [Fact]
    public void A_secret_comes_back_but_never_stands_readable_in_the_settings()
    {
        const string Token = "open-sesame-open-sesame";
        Secrets.Set("kelvo.online.session", Token);
        Settings.Open(SettingsFile);

        Assert.Equal(Token, Secrets.Get("kelvo.online.session"));
        Assert.DoesNotContain("sesame", File.ReadAllText(SettingsFile));

        string keyFile = Path.Combine(Folder, "secret.key");
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(keyFile));
        File.WriteAllBytes(keyFile, new byte[32]);
        Assert.Null(Secrets.Get("kelvo.online.session"));
    }
}
