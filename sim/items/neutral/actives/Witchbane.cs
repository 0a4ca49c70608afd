namespace Kelvo.Sim;

/// <summary>Dispels an area: enemies lose their buffs and everybody else their debuffs.</summary>
[ItemBehaviour("item_heavy_blade")]
public sealed class WitchbaneLogic : ItemLogic
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override Modifier CreateIntrinsic() => new WitchbanePassive();

    public override void OnSpellStart()
    {
        var point = CastPoint;
        using var reached = Area.Find(Owner, point, V("radius"), TargetTeam.Both, Area.Creatures, TargetFlags.Invulnerable);
        foreach (var unit in reached)
            unit.Dispel(Owner.IsEnemy(unit) ? DispelFlags.Buffs : DispelFlags.Debuffs);
        Fx.Witnessed.Ring("particles/units/heroes/hero_brewmaster/brewmaster_dispel_magic.qpcf", point, V("radius")).Point(0, point);
        Fx.Witnessed.Sound("Brewmaster_Storm.DispelMagic", point);
    }
}

/// <summary>Attacks hurt by a share of the target's maximum mana.</summary>
public sealed class WitchbanePassive : ItemPassive
{
    public override float AttackSpeed => V("attack_speed");

    public override float ProcAttackBonus(AttackRecord r, DamageType type) =>
        type == DamageType.Magical && !IsIllusion ? r.Target.MaxMana * V("damage") / 100 : 0;
}
