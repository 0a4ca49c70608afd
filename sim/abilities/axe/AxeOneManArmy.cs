namespace Kelvo.Sim;

/// <summary>Away from allied heroes, armour also gives strength.</summary>
[Ability("axe_one_man_army")]
public sealed class AxeOneManArmy : KitAbility
{
    private Pulse pulse = new(0.1f);

    public override void Think()
    {
        if (!pulse.IsDue())
            return;
        var bonus = Own<OneManArmyBonus>();
        if (IsAlone())
        {
            bonus ??= Apply<OneManArmyBonus>(Owner, -1);
            bonus?.SetDuration(-1);
        }
        else if (bonus is { IsPermanent: true })
        {
            bonus.SetDuration(V("bonus_linger_duration"));
        }
        bonus?.Value = MathF.Max(0, Owner.Armor) * V("armor_pct_as_strength") / 100;
    }

    private bool IsAlone()
    {
        float radius = V("radius");
        foreach (var unit in Unit.All)
        {
            if (unit is HeroUnit && unit != Owner && unit.Team == Owner.Team && unit.IsAlive && unit.WithinRadius(Owner.Position, radius))
                return false;
        }
        return true;
    }
}

/// <summary>The strength of standing alone.</summary>
public sealed class OneManArmyBonus : Modifier
{
    public float Value;

    public override string EffectName => "particles/units/heroes/hero_axe/axe_armor.qpcf";
    public override float Str => Parent.PassivesDisabled ? 0 : Value;
}
