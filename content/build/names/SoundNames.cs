/*
 * Checks sound names in both directions, from the requests in code and data to the sounds, and
 * from the table and the recordings back to the requests. Check first loads the table and the
 * events into fields, which Loops and CheckAllHeard then read, so neither may run before that. A
 * name can be a row of the table, which leads on to an event, or the event itself.
 */
using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Every sound that is asked for exists, every one that exists is asked for, and what loops is also stopped.</summary>
public sealed class SoundNames : NameCheck
{
    private const string SetKey = "SoundSet";

    private SoundTable table = null!;
    private Json events = null!;

    protected override void Check()
    {
        table = new SoundTable(Context);
        events = Resources.Json("Sounds/soundevents")!;
        var simulation = Askers.Simulation;
        var client = Askers.Client;
        var start = simulation.Methods(nameof(SimFx), nameof(SimFx.Sound));
        var play = client.Methods("KelvoSound", "Play", "PlayUi", "Preload", "MusicClip");
        Request[] inData = [.. Askers.DataValues.Where(entry => NamesSound(entry.Keys)).Select(entry => entry.Value), .. SpeechLines()];

        var sounds = table.Rows.Keys.Concat(events.Members.Select(sound => sound.Key)).ToHashSet(StringComparer.OrdinalIgnoreCase);
        Require([.. simulation.Flow.Into(start).Concat(client.Flow.Into(play)).Select(Request.Of), .. inData], sounds, "sound");
        // A text within a list carries the keys of the list, so each entry of "waves" is checked
        // like a single "wave".
        Require(
            Askers.DataValues.Where(entry => entry.Keys is [.., "wave" or "waves"]).Select(entry => entry.Value),
            Resources.List("Sounds").Select(file => Path.GetFileName(file)).ToHashSet(),
            "recording");
        Require(Sets(), table.Sets, "sound set");
        // A loop named in the data is refused outright. Of the code, only the simulation is
        // examined here, not the client.
        foreach (var request in simulation.Flow.IntoAndDropped(start).Select(Request.Of).Concat(inData).Where(Loops))
            Refuse(request, $"starts \"{request.Name}\" and never stops it, but its sound is a loop.");
        CheckAllHeard();
    }

    /// <summary>
    /// Only the last key counts: "castSound" matches, but a text under "sounds" and then "cast"
    /// does not. Sound sets are left out because they are checked against the table's sets.
    /// </summary>
    private static bool NamesSound(string[] keys) =>
        keys is [.., not SetKey and var key] && key.Contains("sound", StringComparison.OrdinalIgnoreCase);

    /// <summary>Beside its lines, a speech rule holds only the names of criteria.</summary>
    private IEnumerable<Request> SpeechLines()
    {
        // Without a list of criteria nothing is filtered out, and every text of a speaker counts
        // as a sound.
        var criteria = Resources.Json(GameData.Folder + "talker")?["criteria"];
        return Askers.DataValues.Where(entry => entry.Keys is ["speakers", _] && criteria?.Has(entry.Value.Name) != true)
            .Select(entry => entry.Value);
    }

    private IEnumerable<Request> Sets() => Askers.DataValues.Where(entry => entry.Keys is [.., SetKey]).Select(entry => entry.Value)
        .Concat(Askers.Simulation.Flow.OutOf(Askers.Simulation.Methods(nameof(Modifier), "get_" + SetKey)).Select(Request.Of));

    /// <summary>
    /// An unknown name finds no event and so does not count as a loop; Require has already reported
    /// it.
    /// </summary>
    private bool Loops(Request request) => events[table.Rows.GetValueOrDefault(request.Name)?.Sound ?? request.Name]?.Has("loops") == true;

    private void CheckAllHeard()
    {
        var named = Askers.AllWords.Select(word => word.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var row in table.Rows.Values.Where(row => !named.Contains(row.Name)).DistinctBy(row => row.Name))
            Context.Error(row.File, row.Line, $"Nothing asks for {row.Name}.");

        // Added only after the rows are checked, or a row could pass as asked for merely because
        // another row leads to a sound of that name.
        named.UnionWith(table.Rows.Values.Select(row => row.Sound));
        foreach (string file in Context.Files(SoundStep.Clips))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            // A recording also counts as played if its name is known without the loop suffix.
            if (!named.Contains(name) && !named.Contains(name.Replace(SoundStep.LoopSuffix, "")))
                Context.Error(file, 1, "Nothing plays this recording.");
        }
    }
}
