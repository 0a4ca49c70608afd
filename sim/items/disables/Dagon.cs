namespace Kelvo.Sim;

/// <summary>A burst of magical damage that kills illusions outright.</summary>
[ItemBehaviour("item_dagon")]
[ItemBehaviour("item_dagon_2")]
[ItemBehaviour("item_dagon_3")]
[ItemBehaviour("item_dagon_4")]
[ItemBehaviour("item_dagon_5")]
public sealed class DagonLogic : ItemLogic
{
    private const float SparksDamage = 701;

    public override void OnSpellStart()
    {
        if (Target is not { IsAlive: true } target)
            return;

        float damage = MathF.Floor(V("damage"));
        ShowBeam(target, damage);
        if (Absorbed(target))
            return;

        if (V("damage_delay") is > 0 and var delay)
        {
            Apply(target, new DagonDelay(() => Strike(target, damage)), delay);
        }
        else
        {
            Strike(target, damage);
        }
    }

    private void Strike(Unit target, float damage)
    {
        if (target is IllusionUnit)
            target.TakeDamage(DamageInfo.Fatal(Owner, Slot));

        Damage(target, damage, DamageType.Magical);
    }

    private void ShowBeam(Unit target, float damage)
    {
        Owner.PlayGesture("ACT_KELVO_DAGON");
        Fx.Bolt("particles/items_fx/dagon.qpcf", Owner, target, Attachments.Attack1).Size(2, damage);
        Owner.PlaySound("KELVO_Item.Dagon.Activate");
        if (damage >= SparksDamage)
        {
            Fx.Between("particles/items_fx/dagon_lvl_5_tgt_sparks.qpcf", Owner, target).Size(2, damage);
            Sound("KELVO_Item.Dagon5.Target", target.Position);
        }
    }
}

/// <summary>The moment between the beam and its damage.</summary>
public sealed class DagonDelay(Action strike) : UndispellableModifier
{
    public override bool IsDebuff => true;
    public override bool AllowMultiple => true;
    public override bool AffectedByStatusResistance => false;

    public override void OnDestroy() => strike();
}
