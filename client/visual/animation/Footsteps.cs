namespace Kelvo.Client;

/// <summary>Plays the step events of a run clip, sounding like the ground below the unit.</summary>
internal static class Footsteps
{
    private const string EventClass = "AE_FOOTSTEP";

    public static void OnEvent(string eventClass, ClientEntity? unit)
    {
        if (eventClass == EventClass && unit is { Visible: true } && !unit.Has(EntityFlags.NoDraw))
            KelvoSound.Play(SoundAt(unit.ViewPos), unit.ViewPos, null, false);
    }

    // The river runs along the diagonal; everything north-east of it is burnt.
    private static string SoundAt(Vector3 feet) => MapWater.InWater(feet) ? "foot_water" : feet.X + feet.Z > 0 ? "foot_ash" : "foot_grass";
}
