namespace Kelvo.Sim;

/// <summary>Keeps an item that can be used in quick succession from rattling.</summary>
internal struct SoundThrottle
{
    private const float Gap = 0.5f;

    private float quietUntil;

    public void Play(string sound, Unit unit)
    {
        if (SimTime.Now >= quietUntil)
        {
            quietUntil = SimTime.Now + Gap;
            unit.PlaySound(sound);
        }
    }
}
