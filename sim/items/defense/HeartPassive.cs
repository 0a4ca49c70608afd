namespace Kelvo.Sim;

/// <summary>Regenerates a share of the maximum health, and of the missing health; the latter counts once for all hearts.</summary>
[PassiveItem("item_heart")]
public sealed class HeartPassive : ItemPassive
{
    public override float HealthRegen
    {
        get
        {
            float max = Parent.MaxHealth;
            float missing = Math.Max(0, max - Parent.Health) / Math.Max(1, Parent.Count<HeartPassive>());
            return (max * V("hp_regen") + missing * V("missing_health_regen")) / 100;
        }
    }
}
