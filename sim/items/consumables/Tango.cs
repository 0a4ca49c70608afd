namespace Kelvo.Sim;

/// <summary>The regeneration from an eaten tree.</summary>
public sealed class TangoHeal() : SingleRegenModifier("particles/items_fx/healing_tango.qpcf")
{
    public override bool IsPurgable => false;
}

/// <summary>Eats a tree for regeneration; a planted tree lasts twice as long.</summary>
public abstract class TreeEatingLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => UnitFilterResult.FailCustom;

    public override string CastFilterError(Unit target) =>
        target == Owner ? CastErrors.CantCastOnSelf : "kelvo_hud_error_cant_cast_on_non_tree";

    public override bool TargetFilter(Unit target) => target.IsAlive && CastFilterTarget(target) == UnitFilterResult.Success;

    public override void OnSpellStart()
    {
        if (TargetTree is not { Alive: true } tree)
            return;

        bool special = tree.SpecialConsume && (!tree.SameTeamOnly || tree.PlanterTeam == Owner.Team);
        Trees.Cut(tree);
        Owner.Find<TangoHeal>()?.Destroy();
        Apply(Owner, new TangoHeal { HealthPerSec = V("health_regen"), IconName = "item_tango" }, V("buff_duration") * (special ? 2 : 1));
        Owner.PlaySound("KELVO_Item.Tango.Activate");
        SpendCharge();
    }
}

/// <summary>The bundle that is bought; one piece of it can be handed to an ally.</summary>
[ItemBehaviour("item_tango")]
public sealed class TangoLogic : TreeEatingLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) =>
        Allow(target is HeroUnit && target != Owner && target.Team == Owner.Team);

    public override void OnSpellStart()
    {
        if (TargetTree is not null || Target is not HeroUnit ally)
        {
            base.OnSpellStart();
            return;
        }

        if (HandOver(ally, TangoSingleLogic.Name))
            SpendCharge();

        ItemFx.Line(Owner, ally, ItemLine.Tango);
    }
}

/// <summary>The piece handed to an ally; it wilts when it is not eaten in time.</summary>
[ItemBehaviour(Name)]
public sealed class TangoSingleLogic : TreeEatingLogic
{
    public const string Name = "item_tango_single";

    public override void Think()
    {
        if (SimTime.Now - Item.BoughtAt >= V("duration_to_use"))
            RemoveItem();
    }
}
