namespace Kelvo.Client;

/// <summary>Shows trees being cut and growing back. They do not fall or grow visibly yet.</summary>
public static class KelvoTreeFx
{
    public static void Cut(int tree) => KelvoTrees.SetAlive(tree, false);

    public static void Regrow(int tree) => KelvoTrees.SetAlive(tree, true);

    public static void Tick(float dt)
    {
    }

    public static void Reset()
    {
    }
}
