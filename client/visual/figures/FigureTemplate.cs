namespace Kelvo.Client;

/// <summary>Makes the view template of a figure. Its blows and spells are paced to land when those of the unit's definition do.</summary>
public static class FigureTemplate
{
    private const string ActivityPrefix = "ACT_KELVO_";
    private const string AttackPrefix = "ATTACK";
    private const string RunClip = "RUN";

    // Even an instant spell shows a flick of the hands.
    private const float ShortestWindUp = 0.12f;

    // The simulation knows how long an attack clip is, so only the hit may move within it, and at most this far.
    private const float LatestHit = 0.8f;

    public static Template Create(string name, Figure figure, UnitDef? def = null)
    {
        var moves = figure.Recipe.Activities.ToDictionary(entry => entry.Activity, entry => entry.Move);
        var clips = figure.Clips().ConvertAll(clip => def is null ? clip : Paced(clip, moves[clip.Name], def));
        var strideClips = moves.Keys.Where(activity => moves[activity].Stride > 0).ToList();
        var strideSpeeds = strideClips.ConvertAll(activity => moves[activity].Stride * figure.Recipe.Scale);
        string manifest = Figure.Folder + figure.Name;
        var run = clips.Find(clip => clip.Name == RunClip && moves[RunClip].Treads);
        if (run is not null)
            clips.Add(run with { Name = Footwork.ClipName });

        return new Template(name, root =>
        {
            var player = figure.Build(root, clips);
            var animator = new KelvoAnimator { Manifest = manifest, StrideClips = strideClips, StrideSpeeds = strideSpeeds };
            root.Add(animator);
            if (run is not null)
                Footwork.AddTo(animator, player, animator.StrideSpeed(RunClip));
        });
    }

    private static AnimationClip Paced(AnimationClip clip, Move move, UnitDef def)
    {
        if (move.Beat is not { } phase)
            return clip;

        if (clip.Name.StartsWith(AttackPrefix))
            return clip with { Beat = new Beat(phase, Math.Min(Math.Max(def.AttackPoint, ShortestWindUp), LatestHit * clip.Length)) };

        if (CastPoint(def, ActivityPrefix + clip.Name) is not { } castPoint)
            return clip;

        // The simulation plays the spells of larger figures more slowly.
        float rate = 1 / MathF.Sqrt(def.ModelScale * (def is HeroDef ? KelvoRules.HeroModelScale : 1));
        float windUp = Math.Max(castPoint * rate, ShortestWindUp);
        return clip with { Beat = new Beat(phase, windUp), Length = windUp + (1 - phase) * clip.Length };
    }

    private static float? CastPoint(UnitDef def, string activity) => def.Abilities
        .Select(GameData.Ability)
        .FirstOrDefault(ability => ability?.CastAnimation == activity)?.CastPoint(1);
}
