namespace Kelvo.Client.Tests;

/// <summary>Switches the particle definitions off and gives every effect path one template: a chain with a looping blur on it.</summary>
public abstract class TemplateEffectFixture : ClientWorldFixture
{
    static TemplateEffectFixture() =>
        Resources.Provide(path => path.StartsWith("Particles/") && !ParticleWorld.Enabled ? new Template(path, BuildEffect) : null);

    protected TemplateEffectFixture() => ParticleWorld.Enabled = false;

    public override void Dispose()
    {
        GC.SuppressFinalize(this);
        ParticleWorld.Enabled = true;
        base.Dispose();
    }

    protected static List<SceneObject> Playing(string namePart) =>
        [.. Scenes.FindAll<KelvoFxInstance>().Where(effect => effect.Key.Contains(namePart)).Select(effect => effect.Object)];

    protected static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"Expected {expected}, but it is {actual}.");

    private static void BuildEffect(SceneObject root)
    {
        root.Add(new KelvoParticleControl { Line = root.Add<KelvoFxLine>() });
        new SceneObject("motion_blur", root).Add(new KelvoFxEmitter { Looping = true });
    }
}
