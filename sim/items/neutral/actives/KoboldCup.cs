namespace Kelvo.Sim;

/// <summary>Hastens all allies around the owner.</summary>
[ItemBehaviour("item_kobold_cup")]
public sealed class KoboldCupLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        using var allies = Area.Find(Owner, Owner.Position, V("buff_radius"), TargetTeam.Friendly, Area.Creatures, Area.Unsparing);
        foreach (var ally in allies)
            Apply<KoboldCupBuff>(ally, V("buff_duration"));
        Fx.On("particles/items5_fx/kobold_cup_caster_aoe.qpcf", Owner).Value(1, V("buff_radius"), V("buff_duration"));
        Owner.PlaySound("item_kobold_cup.activate");
    }
}

/// <summary>The cup's speed.</summary>
public sealed class KoboldCupBuff : ItemModifier
{
    public override string EffectName => "particles/items5_fx/kobold_cup.qpcf";
    public override float MoveSpeedPct => V("movespeed_pct");
}
