namespace Kelvo.Ui;

/// <summary>The marker that answers an order on the ground.</summary>
public static class KelvoFxNames
{
    public const string Move = "particles/ui_mouseactions/clicked_basemove.qpcf";

    private static readonly Vector3 MoveColor = new(0f, 255f, 0f);
    private static readonly Vector3 AttackColor = new(255f, 0f, 0f);

    public static void Order(Vector3 point, bool attack)
    {
        // Effects stand still in a pause: the markers of all its clicks would flash together at its end.
        if (Time.Scale > 0f)
            KelvoFx.SetControlPointValue(KelvoFx.Create(Move, point, default, null), 1, attack ? AttackColor : MoveColor);
    }
}
