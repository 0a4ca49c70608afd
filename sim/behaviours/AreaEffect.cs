namespace Kelvo.Sim;

/// <summary>
/// The effect of a wall or of another area that stays. A plain effect reaches only those who see it start; this one is shown to the other
/// side as soon as it sees any part, so that nobody walks unawares into what began in the fog.
/// </summary>
/// <param name="side">Whose it is.</param>
/// <param name="a">One end.</param>
/// <param name="b">The other end.</param>
/// <param name="show">Starts the effect for one side.</param>
public sealed class AreaEffect(Team side, Vector3 a, Vector3 b, Func<Team, Fx> show)
{
    private const int Stretches = 8;

    private int own;
    private int forFoes;

    /// <summary>Call at the beginning, and often while it lasts.</summary>
    public void Show()
    {
        if (own == 0)
            own = show(side);
        for (int i = 0; i <= Stretches && forFoes == 0; i++)
        {
            if (KelvoVision.VisibleAt(Vector3.Lerp(a, b, (float)i / Stretches), side.Other()))
                forFoes = show(side.Other());
        }
    }

    public void Release()
    {
        Fx.Release(ref own);
        Fx.Release(ref forFoes);
    }
}
