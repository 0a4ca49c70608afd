namespace Kelvo.Sim;

/// <summary>Something eaten for health or mana at once.</summary>
public abstract class SnackLogic(string sound, string? effect) : ItemLogic
{
    protected const string MangoSound = "KELVO_Item.Mango.Activate";
    protected const string MangoEffect = "particles/items3_fx/mango_active.qpcf";

    protected virtual float Health => 0;

    protected virtual float Mana => 0;

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        unit.Heal(Health);
        unit.GiveMana(Mana);
        Fx.On(effect, unit);
        unit.PlaySound(sound);
        SpendCharge();
    }
}

/// <summary>Health for the owner.</summary>
[ItemBehaviour(ItemNames.FaerieFire)]
public sealed class FaerieFireLogic() : SnackLogic("KELVO_Item.FaerieSpark.Activate", "particles/items3_fx/fish_bones_active.qpcf")
{
    protected override float Health => V("hp_restore");
}

/// <summary>Mana for the owner or an ally.</summary>
[ItemBehaviour(ItemNames.Mango)]
public sealed class MangoLogic() : SnackLogic(MangoSound, MangoEffect)
{
    protected override float Mana => V("replenish_amount");
}

/// <summary>Health and mana in equal parts.</summary>
[ItemBehaviour("item_famango")]
[ItemBehaviour("item_great_famango")]
[ItemBehaviour("item_greater_famango")]
public sealed class FamangoLogic() : SnackLogic(MangoSound, MangoEffect)
{
    protected override float Health => V("replenish_amount");
    protected override float Mana => V("replenish_amount");
}

/// <summary>The boss's great meal.</summary>
[ItemBehaviour("item_cheese")]
public sealed class CheeseLogic() : SnackLogic("KELVO_Item.Cheese.Activate", null)
{
    protected override float Health => V("health_restore");
    protected override float Mana => V("mana_restore");
}
