namespace Kelvo.Sim;

/// <summary>Boots whose attribute bonus the owner switches between the three attributes.</summary>
[ItemBehaviour("item_power_treads")]
public sealed class PowerTreadsLogic : ItemLogic
{
    public HeroAttribute StatAttribute { get; private set; }

    public override string IconOverride => StatAttribute switch
    {
        HeroAttribute.Agility => "power_treads_agi",
        HeroAttribute.Intellect => "power_treads_int",
        _ => "power_treads_str",
    };

    public override void OnPurchased() =>
        StatAttribute = Owner.Def.PrimaryAttribute is not HeroAttribute.All and var primary ? primary : HeroAttribute.Strength;

    public override void OnSpellStart() =>
        StatAttribute = StatAttribute == HeroAttribute.Intellect ? HeroAttribute.Strength : StatAttribute + 1;
}
