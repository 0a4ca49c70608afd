using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>Keeps the strongest few point lights of a frame and hands them to the shaders.</summary>
public static class ParticleLights
{
    public const int Max = 4;

    /// <summary>How many lights the quality level allows.</summary>
    public static int Limit = Max;
    public static bool Enabled = true;

    private static readonly PropertyId PositionsId = "_KelvoPtLightPos";
    private static readonly PropertyId ColorsId = "_KelvoPtLightColor";
    private static readonly PropertyId CountId = "_KelvoPtLightCount";

    // Metres and inverse radius; linear colour and falloff edge.
    private static readonly Vector4[] positions = new Vector4[Max];
    private static readonly Vector4[] colors = new Vector4[Max];
    private static readonly float[] scores = new float[Max];
    private static int count;

    /// <summary>Offers a light, in particle space. One that does not reach the ground is dropped.</summary>
    public static void Add(Vector3 sourcePos, float radius, Vector3 color, float falloffEdge)
    {
        if (Limit < 1 || (ParticleWorld.GroundHeight(sourcePos, out float ground) && sourcePos.Z - ground >= radius))
            return;

        float score = MathF.Max(color.X, MathF.Max(color.Y, color.Z)) * radius;
        bool full = count >= Math.Min(Limit, Max);
        int slot = full ? Weakest() : count++;
        if (!full || scores[slot] < score)
        {
            positions[slot] = new Vector4(PMath.ToOstra(sourcePos), 1 / (radius * PMath.UnitToMeter));
            colors[slot] = new Vector4(color, MathF.Max(falloffEdge, 0.0001f));
            scores[slot] = score;
        }
    }

    /// <summary>Publishes the lights of this frame and starts the next with none.</summary>
    internal static void Push()
    {
        Shader.Globals.SetVectorArray(PositionsId, positions);
        Shader.Globals.SetVectorArray(ColorsId, colors);
        Shader.Globals.SetFloat(CountId, Enabled ? count : 0);
        count = 0;
    }

    private static int Weakest()
    {
        int weakest = 0;
        for (int i = 1; i < count; i++)
        {
            if (scores[i] < scores[weakest])
                weakest = i;
        }
        return weakest;
    }
}
