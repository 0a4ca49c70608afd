namespace Kelvo.Sim;

/// <summary>Does nothing but make the next trinket a stronger one.</summary>
[PassiveItem("item_dormant_curio")]
public sealed class DormantCurioPassive : ItemPassive
{
    public override bool UpgradesNeutralArtifacts => true;
}
