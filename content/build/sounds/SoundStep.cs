/*
 * Turns Vorbis recordings into raw 16-bit clips and two JSON tables. Run decodes all the
 * recordings first and keeps their samples by name, because BuildEvent needs them for the varied
 * takes and the loop lengths. The groups then decide which recordings become events. ReadAliases
 * comes last, since it checks each row of SoundTable against the finished events.
 */
using System.Runtime.InteropServices;
using NVorbis;

namespace Kelvo.Content;

/// <summary>
/// Decodes the recordings, makes their variations, and writes one sound event for each, with the aliases that lead to them.
/// </summary>
public sealed class SoundStep : ContentStep
{
    public const string Clips = "sounds/clips";
    public const string LoopSuffix = "__loop";

    public override IEnumerable<string> Inputs => ["sounds"];

    public override void Run(ContentContext context)
    {
        // Decode can run on several threads at once, its error reports included. Names drop the
        // folder and extension, and ToDictionary throws if two files share one.
        var recordings = context.Files(Clips, "*.ogg").AsParallel()
            .Select(file => (Name: Path.GetFileNameWithoutExtension(file), Samples: Decode(context, file)))
            .ToDictionary(clip => clip.Name, clip => clip.Samples);
        foreach ((string name, float[] samples) in recordings)
            WriteClip(context, name, samples);

        var events = Json.NewObject();
        foreach (var (_, group) in context.ReadJson("sounds/groups.json").Members)
        {
            foreach (var sound in group["sounds"]?.Items ?? [])
            {
                if (recordings.ContainsKey(sound.AsString()))
                    events.Set(sound.AsString(), BuildEvent(context, sound.AsString(), group, recordings));
                else
                    context.Error(sound, $"there is no recording named '{sound.AsString()}'");
            }
        }

        context.Write("Sounds/soundevents.json", events);
        context.Write("Sounds/aliases.json", ReadAliases(context, events));
    }

    private static Json BuildEvent(ContentContext context, string name, Json group, Dictionary<string, float[]> recordings)
    {
        var files = Json.NewArray(name);
        // The recording itself is the first file, so counting starts at 1: with 3 variations the
        // list is name, name_1, name_2. With 1 or 0, only the recording remains.
        for (int variation = 1; variation < group.Int("variations"); variation++)
        {
            WriteClip(context, $"{name}_{variation}", SoundVariation.Make(recordings[name], variation));
            files.Add($"{name}_{variation}");
        }

        var block = Json.NewObject().Set("files", files).Merge(group["settings"] ?? Json.NewObject());
        // Samples divided by the sample rate give the length in seconds of the opening recording,
        // not of its loop; the cast keeps the fraction.
        if (recordings.ContainsKey(name + LoopSuffix))
            block.Set("loops", Json.NewObject().Set(name, Json.NewArray(recordings[name].Length / (double)Mixer.SampleRate, 0)));
        return block;
    }

    private static Json ReadAliases(ContentContext context, Json events)
    {
        var aliases = Json.NewObject();
        var sounds = events.Members.Select(sound => sound.Key);
        foreach (var row in new SoundTable(context).Rows.Values)
        {
            // Silence passes although no event bears its name. A row with an unknown sound is
            // reported and left out.
            if (row.Sound == SoundTable.Silence || events.Has(row.Sound))
                aliases.Set(row.Event, row.Sound);
            else
                context.Error(row.File, row.Line, $"there is no sound named '{row.Sound}'. {SimilarNames.Hint(row.Sound, sounds)}");
        }
        return aliases;
    }

    private static float[] Decode(ContentContext context, string file)
    {
        using var reader = new VorbisReader(context.PathOf(file));
        if (reader.Channels != 1 || reader.SampleRate != Mixer.SampleRate)
            context.Error(file, 1, $"a recording must be mono at {Mixer.SampleRate} Hz");

        float[] samples = new float[reader.TotalSamples];
        // Cut to the count actually read, so a stream that ends early leaves no run of zeros
        // behind.
        return samples[..reader.ReadSamples(samples, 0, samples.Length)];
    }

    private static void WriteClip(ContentContext context, string name, float[] samples)
    {
        // Clamping comes before the cast because louder samples would not fit a short: 1.2 becomes
        // 32767, and 0.5 becomes 16383.
        short[] pcm = Array.ConvertAll(samples, sample => (short)(Maths.Clamp(sample, -1f, 1f) * short.MaxValue));
        context.Write($"Sounds/{name}.pcm", MemoryMarshal.AsBytes(pcm.AsSpan()));
    }
}
