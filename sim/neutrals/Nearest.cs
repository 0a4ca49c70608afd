namespace Kelvo.Sim;

/// <summary>Keeps the candidate with the smallest measure below a limit; of equals, the first.</summary>
public struct Nearest<T>(float limit)
    where T : class
{
    public Nearest()
        : this(float.PositiveInfinity)
    {
    }

    public T? Found { get; private set; }
    public float Distance { get; private set; } = limit;

    public void Offer(T candidate, float distance)
    {
        if (distance < Distance)
        {
            Found = candidate;
            Distance = distance;
        }
    }
}
