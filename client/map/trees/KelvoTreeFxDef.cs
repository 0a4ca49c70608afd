namespace Kelvo.Client;

/// <summary>How one model of tree falls, what it leaves, and how it grows back. Published under "TreeFx/" and the model's name.</summary>
public sealed class KelvoTreeFxDef : IResource<KelvoTreeFxDef>
{
    public const string Folder = "TreeFx/";

    public Mesh? Stump;
    public Template? Fall;
    public string FallClip = "";

    /// <summary>Seconds until the fallen tree is put away.</summary>
    public float FallLife = 5;

    /// <summary>The scale of the falling tree.</summary>
    public float FallRadius = 1;

    public MovePhase[] Phases = [];
    public string[] CutParticles = [];
    public float GrowStartScale;
    public float GrowEndScale = 1;
    public float GrowStartTime;
    public float GrowEndTime = 0.7f;
    public float GrowBias = 0.65f;
    public string[] GrowParticles = [];

    public static string[] Extensions { get; } = [];

    public static KelvoTreeFxDef Read(string path, byte[] bytes) => throw new NotSupportedException("Tree effects have no file format.");

    /// <summary>A vertical pull in game units per second², and a drag per 1/30 s, that set in between two moments after the cut.</summary>
    public readonly record struct MovePhase(float Gravity, float Drag, float FadeStart, float FadeEnd);
}
