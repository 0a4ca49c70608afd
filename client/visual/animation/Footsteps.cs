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

    private static string SoundAt(Vector3 feet)
    {
        if (MapWater.InWater(feet))
            return "foot_water";
        if (MapPaving.Current?.Covers(feet) == true)
            return "foot_stone";

        // The river runs along the diagonal; everything north-east of it is burnt.
        return feet.X + feet.Z > 0 ? "foot_ash" : "foot_grass";
    }
}
