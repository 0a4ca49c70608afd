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
        root.Add<Chain>();
        new SceneObject("motion_blur", root).Add(new Blur { Looping = true });
    }

    protected sealed class Chain : KelvoFxControl
    {
        public Dictionary<int, Vector3> Points { get; } = [];

        public Color? LineColor { get; private set; }

        public override void SetPoint(int index, Vector3 value) => Points[index] = value;

        public override bool TryGetPoint(int index, out Vector3 value) => Points.TryGetValue(index, out value);

        public override void ResetPoints() => Points.Clear();

        public override void SetLineColor(Color color) => LineColor = color;
    }

    protected sealed class Blur : KelvoFxEmitter
    {
        public bool Emitting { get; private set; }

        public override void Play() => Emitting = true;

        public override void StopEmitting() => Emitting = false;

        public override void Clear()
        {
        }
    }
}
