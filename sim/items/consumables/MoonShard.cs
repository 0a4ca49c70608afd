namespace Kelvo.Sim;

/// <summary>Eaten by the owner or an ally, once each, for a lasting part of its bonus.</summary>
[ItemBehaviour("item_moon_shard")]
public sealed class MoonShardLogic : ItemLogic
{
    private const float LineRange = 850;

    public override UnitFilterResult CastFilterTarget(Unit target) =>
        target is not HeroUnit && target.Find<HelmDominated>() is null ? UnitFilterResult.FailHero : Allow(target.Team == Owner.Team);

    public override string? CastFilterError(Unit target) => target.Team == Owner.Team ? null : "kelvo_hud_error_cant_cast_on_enemy";

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        if (unit.Team == Owner.Team && unit.Find<MoonShardConsumed>() is null)
        {
            unit.AddModifier(new MoonShardConsumed(), unit, Slot, -1);
            unit.PlaySound("Item.MoonShard.Consume");
            RemoveItem();
        }

        if (Owner.DistanceTo(unit) < LineRange)
            ItemFx.Line(Owner, unit, ItemLine.MoonShard);
    }
}

/// <summary>What stays of an eaten shard.</summary>
public sealed class MoonShardConsumed : UndispellableModifier
{
    public override bool PermanentAttribute => true;
    public override bool PersistsThroughDeath => true;
    public override float AttackSpeed => Parent is IllusionUnit ? 0 : V("consumed_bonus");
    public override float BonusNightVision => V("consumed_bonus_night_vision");
    public override Modifier DuplicateForIllusion => new MoonShardConsumed();
}
