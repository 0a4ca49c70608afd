namespace Kelvo.Content;

/// <summary>Whatever looks like the path of an effect must be one.</summary>
public sealed class EffectNames : NameCheck
{
    private const string Extension = ".qpcf";

    protected override void Check()
    {
        HashSet<string> built = [.. Resources.List("ParticlesV2").Select(path => path["ParticlesV2/".Length..] + Extension)];
        Require(
            Askers.AllWords.Where(word => word.Name.StartsWith("particles/") && word.Name.EndsWith(Extension)), built.Contains, "effect");
    }
}
