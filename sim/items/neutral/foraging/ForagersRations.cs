namespace Kelvo.Sim;

/// <summary>Something to eat that the forager's kit has dug up.</summary>
public abstract class ForagersRationLogic : ItemLogic
{
    public sealed override void OnSpellStart()
    {
        var eater = ChosenUnit;
        Feed(eater);
        eater.PlaySound("item_foragers_kit.munch");
        SpendCharge();
    }

    protected abstract void Feed(Unit eater);
}

/// <summary>Restores health over time, half as much on somebody else.</summary>
[ItemBehaviour("item_foragers_health")]
public sealed class ForagersHealthLogic : ForagersRationLogic
{
    private const float SharedRate = 0.5f;

    public override Modifier CreateIntrinsic() => new ForagersHealthPassive();

    protected override void Feed(Unit eater)
    {
        var regen = new RegenModifier
        {
            IconName = Def.Name,
            HealthPerSec = eater.MaxHealth * V("health_regen_pct") / 100 * (eater == Owner ? 1 : SharedRate),
            BreakOnDamage = V("break_on_hero_damage") > 0,
        };
        Apply(eater, regen, V("buff_duration"))?.Effect = Fx.On("particles/items8_fx/foragers_kit_buff_healing.qpcf", eater);
    }
}

public sealed class ForagersHealthPassive : ItemPassive
{
    public override float BonusDamage => V("bonus_damage");
}

/// <summary>Restores mana at once.</summary>
[ItemBehaviour("item_foragers_mana")]
public sealed class ForagersManaLogic : ForagersRationLogic
{
    public override Modifier CreateIntrinsic() => new ForagersManaPassive();

    protected override void Feed(Unit eater)
    {
        eater.GiveMana(V("replenish_amount") + eater.MaxMana * V("mana_pct") / 100);
        Fx.On("particles/items8_fx/foragers_kit_buff_mana.qpcf", eater);
    }
}

public sealed class ForagersManaPassive : ItemPassive
{
    public override float Int => V("bonus_int");
}

/// <summary>Raises a hero's primary attribute for good.</summary>
[ItemBehaviour(Name)]
public sealed class ForagersStatsLogic : ForagersRationLogic
{
    public const string Name = "item_foragers_stats";

    public override Modifier CreateIntrinsic() => new ForagersStatsPassive();

    protected override void Feed(Unit eater)
    {
        var hero = eater as HeroUnit ?? Owner;
        var nuts = hero.Find<ForagerNuts>() ?? Apply(hero, new ForagerNuts(V("bonus_stat"), V("bonus_stat_uni")), -1);
        nuts?.Stacks += 1;
        Fx.On("particles/items8_fx/foragers_kit_buff_stats.qpcf", hero);
    }
}

public sealed class ForagersStatsPassive : ItemPassive
{
    public override float MoveSpeedFlat => V("bonus_move_speed");
}

/// <summary>The nuts that a hero has eaten, one stack each.</summary>
public sealed class ForagerNuts(float primary, float universal) : UndispellableModifier
{
    public override bool PermanentAttribute => true;
    public override bool PersistsThroughDeath => true;
    public override float Str => Stat(HeroAttribute.Strength);
    public override float Agi => Stat(HeroAttribute.Agility);
    public override float Int => Stat(HeroAttribute.Intellect);

    private float Stat(HeroAttribute attribute) => Stacks * NeutralFx.PrimaryBonus(Parent, attribute, primary, universal);
}
