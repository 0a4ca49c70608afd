/*
 * Turns figure recipes into animation manifests and baked figures, and gathers two tables over all
 * of them: clip durations by model and figure names by model. Run parses a recipe once and hands
 * it to Manifest and Sequences, which both name clips through ActivityOf and ModifiersOf, so that
 * client and simulation look them up by the same keys. Baking waits until the loop is over,
 * because it needs only the collected texts and can then run in parallel. The two tables are
 * written last, when the loop has entered its figures.
 */
using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>
/// Checks and publishes the figures. From the same movements it writes each figure's animation manifest for the client and the clip
/// lengths for the simulation, so the two cannot disagree.
/// </summary>
public sealed class FigureStep : ContentStep
{
    private const string Folder = "figures";
    private const string IncludeFolder = "figures/include/";
    private const string ActivityPrefix = "ACT_KELVO_";
    private const string WholeNamePrefix = "ACT_";
    private const string ConstantLayer = "CONSTANT_LAYER";
    private const string FootstepEvent = "AE_FOOTSTEP";
    private const string SoundEvent = "AE_CL_PLAYSOUND";
    private const string EffectEvent = "AE_CL_CREATE_PARTICLE_EFFECT";
    /// <summary>
    /// Events are placed by frame and not by time, and Animation writes this same rate as "fps"; a
    /// second value anywhere would shift them.
    /// </summary>
    private const int EventFps = 30;
    private const float FadeSeconds = 0.12f;

    // A blow or a spell must not lose its first frames to the fade.
    private const float QuickFadeSeconds = 0.07f;

    public override IEnumerable<string> Inputs => [Folder];

    public override void Run(ContentContext context)
    {
        var sequences = Json.NewObject();
        var figureByModel = Json.NewObject();
        var texts = new Dictionary<string, string>();
        foreach (string file in context.Files(Folder, "*" + Figure.Extensions[0]))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            var source = new IncludingText(context, IncludeFolder, file);
            // A recipe that yields nothing is left out of every output, while the remaining
            // figures are still built.
            if (source.Parse(text => new FigureRecipe(text)) is not { } recipe)
                continue;

            texts[name] = source.Text;
            context.Write($"{Figure.Folder}{name}.json", Manifest(recipe));
            // The lookup goes by model path and not by figure, so the figure's own path and each
            // alias get the sequences under their own key.
            foreach (string? model in recipe.Aliases.Prepend($"models/figures/{name}.qmdl"))
            {
                if (figureByModel.Has(model))
                    context.Error(file, 1, $"{model} already means the figure {figureByModel.Str(model)}.");

                figureByModel.Set(model, name);
                sequences.Set(model, Sequences(recipe));
            }
        }

        Parallel.ForEach(texts, text => context.Write(Figure.Folder + text.Key + Figure.Extensions[0], Figure.Bake(text.Key, text.Value)));
        context.Write($"{GameData.Folder}model_sequences.json", sequences);
        context.Write("FigureModels.json", figureByModel);
    }

    /// <summary>"RUN+web" is the run for the activity modifier "web". A name outside the common prefix is written whole.</summary>
    private static string ActivityOf(string clip)
    {
        string name = clip.Split('+')[0];
        return name.StartsWith(WholeNamePrefix, StringComparison.Ordinal) ? name : ActivityPrefix + name;
    }

    /// <summary>
    /// A clip without a plus sign gets an empty array, not a missing one.
    /// </summary>
    private static Json ModifiersOf(string clip) => Json.NewArray(clip.Split('+').Skip(1).Select(modifier => (Json)modifier));

    private static Json Sequences(FigureRecipe recipe)
    {
        var sequences = Json.NewObject();
        // Clips that differ only in their modifiers share one activity: "RUN" and "RUN+web" both
        // land under ACT_KELVO_RUN, as two entries with the mods [] and ["web"].
        foreach (var variants in recipe.Activities.GroupBy(entry => ActivityOf(entry.Activity)))
        {
            sequences.Set(variants.Key, Json.NewArray(
                variants.Select(entry => Json.NewObject().Set("mods", ModifiersOf(entry.Activity)).Set("duration", entry.Move.Length))));
        }
        return sequences;
    }

    private static Json Manifest(FigureRecipe recipe)
    {
        var masks = Json.NewObject();
        // The key is the whole clip name with its modifiers, the same text that Animation writes
        // as "name". Moves that are neither masked nor the constant layer get no entry.
        foreach (var (activity, move) in recipe.Activities.Where(entry => entry.Activity == ConstantLayer || entry.Move.Masked))
            masks.Set(activity, Json.NewArray(recipe.BonesMovedBy(move).Select(bone => (Json)bone)));

        return Json.NewObject()
            .Set("modifiersExact", true)
            .Set("attachments", Json.NewArray(recipe.Attachments.Select(pair => Attachment(pair.Key, pair.Value))))
            .Set("masks", masks)
            .Set("animations", Json.NewArray(recipe.Activities.Select(entry => Animation(entry.Activity, entry.Move))));
    }

    // Effects read an attachment's −x as forward and its z as up; these angles make that the figure's forward and up.
    private static Json Attachment(string name, FigureAttachment attachment)
    {
        var origin = attachment.Offset / KelvoUnits.ToOstra;
        return Json.NewObject()
            .Set("name", name)
            .Set("bone", attachment.Bone)
            .Set("origin", Json.NewArray(origin.X, origin.Y, origin.Z))
            .Set("angles", Json.NewArray(-90, -90, 0));
    }

    /// <summary>
    /// Having a beat is what earns a move the quicker fade in; the fade out is the same for all.
    /// Footsteps are listed before cues, so the events are not sorted by frame.
    /// </summary>
    private static Json Animation(string activity, Move move) => Json.NewObject()
        .Set("name", activity)
        .Set("activity", ActivityOf(activity))
        .Set("modifiers", ModifiersOf(activity))
        .Set("looping", move.Loops)
        .Set("fadeIn", move.Beat is null ? FadeSeconds : QuickFadeSeconds)
        .Set("fadeOut", FadeSeconds)
        .Set("fps", EventFps)
        .Set("events", Json.NewArray(
            move.Steps.Select(phase => Event(move, phase, FootstepEvent)).Concat(move.Cues.Select(cue => Event(move, cue)))));

    /// <summary>
    /// The phase is a share of the move: 0.5 of a move 1.2 seconds long falls on frame 0.5 × 1.2 ×
    /// 30 = 18. Frames are not rounded.
    /// </summary>
    private static Json Event(Move move, float phase, string eventClass) =>
        Json.NewObject().Set("frame", phase * move.Length * EventFps).Set("class", eventClass);

    private static Json Event(Move move, MoveCue cue)
    {
        var keys = Json.NewObject().Set("name", cue.IsSound ? cue.Name : $"particles/{cue.Name}.qpcf");
        if (cue.Attachment is { } attachment)
            keys.Set("attachment", attachment);
        return Event(move, cue.Phase, cue.IsSound ? SoundEvent : EffectEvent).Set("keys", keys);
    }
}
