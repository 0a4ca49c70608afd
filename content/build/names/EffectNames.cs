namespace Kelvo.Content;

/// <summary>Whatever looks like the path of an effect must be one: built from a script, or made from a template in code.</summary>
public sealed class EffectNames : NameCheck
{
    private const string Extension = ".qpcf";

    protected override void Check()
    {
        HashSet<string> built = [.. Resources.List("ParticlesV2").Select(path => path["ParticlesV2/".Length..] + Extension)];
        built.UnionWith(Askers.Client.Literals.Where(literal => literal.Asker == "EffectTemplates").Select(literal => literal.Text));
        Require(
            Askers.AllWords.Where(word => word.Name.StartsWith("particles/") && word.Name.EndsWith(Extension)), built, "effect");
    }
}
