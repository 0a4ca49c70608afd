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
    public void A_save_keeps_what_another_game_has_stored_meanwhile()
    {
        Settings.SetInt("gone", 1);
        Settings.SetInt("shared", 1);
        Settings.Save();
        File.WriteAllText(SettingsFile, """{ "gone": 1, "shared": 2, "theirs": 3 }""");

        Settings.SetInt("mine", 4);
        Settings.Delete("gone");
        Settings.Save();

        Assert.Equal("""{"shared":2,"theirs":3,"mine":4}""", Json.Parse(File.ReadAllBytes(SettingsFile)).ToString());
    }

    [Theory]
    [InlineData("""{ "device": "mine" "zoom": 1 }""")]
    [InlineData("")]
    [InlineData("[1]")]
    public void A_file_that_is_no_settings_is_put_aside_and_costs_a_running_game_nothing(string damaged)
    {
        Settings.SetString("name", "Кельво");
        Settings.Save();
        File.WriteAllText(SettingsFile, damaged);

        Settings.SetInt("quality", 2);
        Settings.Save();

        Assert.Equal("""{"name":"Кельво","quality":2}""", Json.Parse(File.ReadAllBytes(SettingsFile)).ToString());
        Assert.Equal(damaged, File.ReadAllText(SettingsFile + ".bad"));
        Assert.Equal(["settings.json.bad"], JsonFile.SetAside);
    }

    [Fact]
    public async Task A_file_that_another_program_holds_is_waited_for_and_never_overwritten_unread()
    {
        File.WriteAllText(SettingsFile, """{ "device": "mine" }""");
        var holder = new FileStream(SettingsFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        var release = Task.Run(async () =>
        {
            await Task.Delay(200);
            await holder.DisposeAsync();
        });
        Settings.Open(SettingsFile);
        await release;
        Assert.Equal("mine", Settings.GetString("device"));

        await using (new FileStream(SettingsFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Settings.Open(SettingsFile);
            Settings.SetInt("quality", 2);
            Settings.Save();
        }

        Assert.Single(Errors);
        Settings.Save();
        Assert.Equal("""{"device":"mine","quality":2}""", Json.Parse(File.ReadAllBytes(SettingsFile)).ToString());
        Assert.Equal("mine", Settings.GetString("device"));
    }

    [Fact]
    public void Only_drafts_that_nobody_can_be_writing_any_more_are_removed()
    {
        string[] names = ["settings.json.a.tmp", "settings.json.b.tmp", "settings.json"];
        foreach (string name in names)
            File.WriteAllText(Path.Combine(Folder, name), "{}");
        File.SetLastWriteTimeUtc(Path.Combine(Folder, names[0]), DateTime.UtcNow.AddHours(-2));

        AtomicFile.DeleteAbandonedDrafts(Folder);

        Assert.Equal(names[1..].Order(), Directory.GetFiles(Folder).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void Writers_at_the_same_time_take_turns_and_leave_no_draft()
    {
        string counter = Path.Combine(Folder, "counter");
        AtomicFile.Write(counter, "0");
        Parallel.For(0, 20, _ =>
        {
            using var turn = FileLock.Take(counter);
            AtomicFile.Write(counter, $"{int.Parse(File.ReadAllText(counter)) + 1}");
        });
        Assert.ThrowsAny<SystemException>(() => AtomicFile.Write(Directory.CreateDirectory(Path.Combine(Folder, "taken")).FullName, ""));

        Assert.Equal("20", File.ReadAllText(counter));
        Assert.Empty(Directory.GetFiles(Folder, "*.tmp"));
    }

    [Fact]
    public void A_secret_whose_key_cannot_be_stored_lasts_for_this_run()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "secret.key"));

        Secrets.Set("first", "one");
        Secrets.Set("second", "two");

        Assert.Equal(("one", "two"), (Secrets.Get("first"), Secrets.Get("second")));
        Assert.Single(Errors);
    }

    [Fact]
    public void A_key_that_another_program_holds_stays_as_it_is()
    {
        Secrets.Set("first", "one");
        string keyFile = Path.Combine(Folder, "secret.key");
        byte[] key = File.ReadAllBytes(keyFile);
        using (new FileStream(keyFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Secrets.Set("second", "two");

        Assert.Equal(key, File.ReadAllBytes(keyFile));
        Assert.True(Secrets.Locked);
        Assert.Single(Errors);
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
