namespace Kelvo.Client.Particles;

/// <summary>Tags the particle system's warnings.</summary>
internal static class ParticleLog
{
    public static void Warn(string message) => Log.Warning("[частицы] " + message);
}
