namespace Kelvo.Sim;

/// <summary>Keeps the unit with the lowest score of those offered; of equals the first stays.</summary>
public struct BestUnit
{
    private float score;

    public Unit? Unit { get; private set; }

    public void Offer(Unit candidate, float candidateScore)
    {
        if (Unit is null || candidateScore < score)
        {
            Unit = candidate;
            score = candidateScore;
        }
    }
}
