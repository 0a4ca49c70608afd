namespace Kelvo.Sim;

/// <summary>A wave of fire along a line.</summary>
[Ability("lina_dragon_slave")]
public sealed class LinaDragonSlave : KitAbility
{
    public override AimShape Aim => new(AimKind.Direction, Range, V("dragon_slave_width_initial"));
    public override float TapRange => Range;

    private float Range => (int)CastRange;

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Lina.DragonSlave.Cast");
        // The wave's front edge starts ahead of the hero and keeps the nominal speed, so its centre must be faster.
        float speed = (int)(Range * (int)V("dragon_slave_speed") / MathF.Max(1, Range - V("dragon_slave_width_initial")));
        Leave(new DragonSlaveWave(this, new Course(Owner.Position, AimDirection), Range, speed), Owner.Position);
        Owner.PlaySound("Hero_Lina.DragonSlave");
    }
}

/// <summary>The travelling fire; its width and damage are those of the cast.</summary>
public sealed class DragonSlaveWave(LinaDragonSlave ability, Course course, float length, float speed)
    : Wave(course, length, speed, [])
{
    private const string ImpactFx = "particles/units/heroes/hero_lina/lina_spell_dragon_slave_impact.qpcf";

    private readonly float startWidth = ability.V("dragon_slave_width_initial");
    private readonly float endWidth = ability.V("dragon_slave_width_end");
    private readonly float damage = ability.V("dragon_slave_damage") + LinaFierySoul.SpellDamageBonus(ability.Owner);

    protected override string Particle => "particles/units/heroes/hero_lina/lina_spell_dragon_slave.qpcf";
    protected override float MaxHalfWidth => MathF.Max(startWidth, endWidth);

    protected override bool Touches(Unit unit, float from, float to) => Sweep.Touches(unit, startWidth, endWidth);

    protected override void Hit(Unit unit)
    {
        Damage(unit, damage, DamageType.Magical);
        var wavePoint = Course.At(Course.Along(unit.Position));
        Fx.On(ImpactFx, unit).Facing(1, Kit.Direction(wavePoint - ability.Owner.Position, Course.Direction));
    }
}
