namespace Kelvo.Sim;

/// <summary>Turns an enemy into a harmless frog; an illusion is destroyed instead.</summary>
[Ability("lion_voodoo")]
public sealed class LionVoodoo : UnitTargetAbility
{
    protected override float AreaRadius => V("radius");

    public override bool TargetFilter(Unit target) => !target.IsDebuffImmune;

    protected override void CastOn(Unit target)
    {
        var (victim, source) = Reflect(target);
        Owner.PlaySound("Hero_Lion.Voodoo");
        Hex(victim, source);
        if (AreaRadius <= 0)
            return;
        using var others = Area.Foes(source, victim.Position, AreaRadius);
        others.Remove(victim);
        foreach (var other in others)
            Hex(other, source);
    }

    private void Hex(Unit unit, Unit source)
    {
        if (!unit.IsAlive || unit.IsDebuffImmune || unit is BuildingUnit)
            return;
        if (unit is IllusionUnit)
        {
            unit.TakeDamage(DamageInfo.Fatal(source, Slot));
            return;
        }
        unit.PlaySound("Hero_Lion.Hex.Target");
        Apply<LionHex>(unit, V("duration"), source);
    }
}

/// <summary>The frog.</summary>
public sealed class LionHex : KitDebuff
{
    private const string AmbientFx = "particles/units/heroes/hero_lion/lion_spell_voodoo_ambient.qpcf";

    public override string EffectName => "particles/units/heroes/hero_lion/lion_spell_voodoo.qpcf";
    public override bool Hexed => true;
    public override bool EvadeDisabled => true;
    public override bool BlockDisabled => true;
    public override float HexMoveSpeed => V("movespeed");
    public override string HexType => "particles/world_creature_fx/frog.qpcf";

    public override void OnCreated() => Effect = Fx.On(AmbientFx, Parent);
}
