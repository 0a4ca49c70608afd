namespace Kelvo.Sim;

/// <summary>Reinforces buildings and siege creeps: they shrug off physical damage from others and hit each other harder.</summary>
public sealed class CreepSiege(AbilityDef def) : Modifier
{
    public const string Name = "creep_siege";

    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;

    /// <summary>Reinforces a unit whose definition asks for it.</summary>
    public static void Apply(Unit unit)
    {
        if (!Reinforced(unit) && DefinitionAbility.Find(unit.Def, Name) is { } def)
            unit.AddModifier(new CreepSiege(def), unit, null, -1);
    }

    public static bool Reinforced(Unit unit) => unit.Find<CreepSiege>() is not null;

    public override float Absorb(DamageInfo d, float amount)
    {
        if (d.Type != DamageType.Physical || d.Attacker is null || Reinforced(d.Attacker))
            return amount;
        string penalty = d.Attacker switch
        {
            { IsHero: true } or IllusionUnit => "incoming_hero_damage_penalty",
            ISummonedUnit or Minion => "incoming_controlled_unit_penalty",
            _ => "incoming_basic_damage_penalty",
        };
        return amount * MathF.Max(0, 1 + def.Value(penalty, 1) / 100);
    }

    public override float AttackDamagePct(Unit target) => Reinforced(target) ? def.Value("bonus_building_damage", 1) : 0;
}
