namespace Kelvo.Sim;

/// <summary>The last towers are harder for every barracks of their side that stands.</summary>
public sealed class ArmorPerBarracks : Modifier
{
    private const float ArmorEach = 4;

    public override bool IsHidden => true;
    public override float Armor => ArmorEach * BuildingUnit.CountBarracks(Parent.Team, standing: true);
}
