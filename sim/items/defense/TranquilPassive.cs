namespace Kelvo.Sim;

/// <summary>Fighting breaks the boots until a whole cooldown passes in peace. The item's charges count the breaks.</summary>
[PassiveItem("item_tranquil_boots")]
public sealed class TranquilPassive : ItemPassive
{
    public override float ThinkInterval => 0.25f;

    public override void OnAttackLanded(AttackRecord r, float damage) => Break();

    public override void OnParentAttacked(AttackRecord r, float damage)
    {
        if (r.Attacker is { IsAlive: true, LooksLikeHero: true })
            Break();
    }

    public override void OnThink()
    {
        if (Ready)
            Item!.SetCharges(0);
    }

    private void Break()
    {
        Item!.StartCooldown(Item.CooldownTotal);
        Item.SetCharges(Math.Min(Item.Charges + 1, Math.Max(1, Whole("break_count"))));
    }
}
