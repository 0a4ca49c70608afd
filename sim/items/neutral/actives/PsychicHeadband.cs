namespace Kelvo.Sim;

/// <summary>Pushes a unit away from the owner; no spell block stops it.</summary>
[ItemBehaviour("item_psychic_headband")]
public sealed class PsychicHeadbandLogic : ItemLogic
{
    public override bool AllowSelfTarget => false;

    public override Modifier CreateIntrinsic() => new PsychicHeadbandPassive();

    public override UnitFilterResult CastFilterTarget(Unit target) => target == Owner
        ? UnitFilterResult.FailCustom
        : Allow(!(target.IsMagicImmune && Owner.IsEnemy(target)), UnitFilterResult.FailMagicImmuneEnemy);

    public override string? CastFilterError(Unit target) => target == Owner ? CastErrors.CantCastOnSelf : null;

    public override void OnSpellStart()
    {
        if (Target is not { IsAlive: true } target)
            return;

        var away = target.Position - Owner.Position;
        Apply(target, new ForceStaffPush(away, V("push_length"), V("push_duration")) { Friendly = !Owner.IsEnemy(target) }, -1);
        target.PlaySound("KELVO_Item.ForceStaff.Activate");
    }
}

/// <summary>The headband's statistics.</summary>
public sealed class PsychicHeadbandPassive : ItemPassive
{
    public override float IntellectPct => V("intelligence_pct");
    public override float CastRangeBonus => V("cast_range");
}
