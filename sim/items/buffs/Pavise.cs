namespace Kelvo.Sim;

/// <summary>Shields an ally from physical damage.</summary>
[ItemBehaviour("item_pavise")]
public class PaviseLogic : ItemLogic
{
    protected virtual ItemLine Line => ItemLine.Pavise;

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        Apply<PaviseShield>(unit, V("duration"));
        unit.PlaySound("Item.Pavise.Target");
        ItemFx.Line(Owner, unit, Line);
    }
}

/// <summary>The same shield, with armour and speed when it is given to somebody else.</summary>
[ItemBehaviour("item_solar_crest")]
public sealed class SolarCrestLogic : PaviseLogic
{
    protected override ItemLine Line => ItemLine.SolarCrest;

    public override void OnSpellStart()
    {
        Apply<SolarCrestBuff>(ChosenUnit, V("duration"));
        ChosenUnit.PlaySound("Item.StarEmblem.Friendly");
        base.OnSpellStart();
    }
}

/// <summary>Takes physical damage; a second one tops it up.</summary>
public sealed class PaviseShield : BarrierModifier
{
    public override bool IsPurgable => true;

    protected override DamageType? Stops => DamageType.Physical;

    public override void OnCreated() => Left = Math.Max(Left, V("absorb_amount"));

    public override void OnRefresh() => OnCreated();
}

/// <summary>Armour and speed, for anybody but the giver.</summary>
public sealed class SolarCrestBuff : ItemModifier
{
    public override float Armor => ForOthers("target_armor");
    public override float AttackSpeed => ForOthers("target_attack_speed");
    public override float MoveSpeedPct => ForOthers("target_movement_speed");

    private float ForOthers(string key) => Parent == Caster ? 0 : V(key);
}
