namespace Kelvo.Sim;

/// <summary>Allies walk faster.</summary>
[CreepSpell("kobold_taskmaster_speed_aura")]
public sealed class KoboldSpeedAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<KoboldSpeedAura.Bonus>(npc, def)
{
    public const string SpeedFx = "particles/neutral_fx/kobold_speed_buff.qpcf";

    public sealed class Bonus : NeutralAuraBuff
    {
        public override float MoveSpeedPct => GrantedWhole("bonus_movement_speed");
        public override string EffectName => SpeedFx;
    }
}

/// <summary>Allies resist magic, creeps more than heroes.</summary>
[CreepSpell("mudgolem_cloak_aura")]
public sealed class MudGolemCloakAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<MudGolemCloakAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float MagicResistPct => On && Parent is not IllusionUnit ? MathF.Floor(V(Key)) : 0;

        private string Key => CreepPassives.CreepType(Parent) ? "bonus_magical_armor_creeps" : "bonus_magical_armor";
    }
}

/// <summary>Allies attack faster.</summary>
[CreepSpell("centaur_khan_endurance_aura")]
public sealed class CentaurEnduranceAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<CentaurEnduranceAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float AttackSpeed => GrantedWhole("bonus_attack_speed");
    }
}

/// <summary>Allies hit harder.</summary>
[CreepSpell("alpha_wolf_command_aura")]
public sealed class AlphaWolfCommandAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<AlphaWolfCommandAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float BaseDamagePct => GrantedWhole("bonus_damage_pct");
    }
}

/// <summary>Allies have more armour.</summary>
[CreepSpell("enraged_wildkin_toughness_aura")]
public sealed class WildkinToughnessAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<WildkinToughnessAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float Armor => GrantedWhole("bonus_armor");
    }
}

/// <summary>Allies regain mana.</summary>
[CreepSpell("forest_troll_high_priest_mana_aura")]
public sealed class TrollManaAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<TrollManaAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override bool AllowMultiple => V("allow_multiple") > 0;
        public override float ManaRegen => Granted("mana_regen");
    }
}

/// <summary>Allies heal others for more.</summary>
[CreepSpell("forest_troll_high_priest_heal_amp_aura")]
public sealed class TrollHealAmpAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<TrollHealAmpAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float HealSourceAmpPct => Granted("heal_amp");
    }
}

/// <summary>Allies regain health.</summary>
[CreepSpell("satyr_hellcaller_unholy_aura")]
public sealed class SatyrUnholyAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<SatyrUnholyAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float HealthRegen => Granted("health_regen");
    }
}

/// <summary>The cooldowns of allies are shorter.</summary>
[CreepSpell("frostbitten_golem_time_warp_aura")]
public sealed class FrostbittenTimeWarpAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<FrostbittenTimeWarpAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float CooldownReductionPct => GrantedWhole("bonus_cdr");
    }
}

/// <summary>Allies have more armour, from every dragon near them.</summary>
[CreepSpell("black_dragon_dragonhide_aura")]
public sealed class BlackDragonDragonhideAura(CreepUnit npc, AbilityDef def)
    : NeutralAuraAbility<BlackDragonDragonhideAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override bool AllowMultiple => true;
        public override float Armor => GrantedWhole("bonus_armor");
    }
}

/// <summary>Enemies have less armour.</summary>
[CreepSpell("ancient_rock_golem_weakening_aura")]
public sealed class RockGolemWeakeningAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<RockGolemWeakeningAura.Debuff>(npc, def)
{
    protected override TargetTeam TeamFilter => TargetTeam.Enemy;

    public sealed class Debuff : NeutralAuraBuff
    {
        public override bool IsDebuff => true;
        public override float Armor => -GrantedWhole("armor_reduction");
    }
}

/// <summary>Enemies take more damage from spells.</summary>
[CreepSpell("black_drake_magic_amplification_aura")]
public sealed class BlackDrakeMagicAmpAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<BlackDrakeMagicAmpAura.Debuff>(npc, def)
{
    protected override TargetTeam TeamFilter => TargetTeam.Enemy;

    public sealed class Debuff : NeutralAuraBuff
    {
        public override bool IsDebuff => true;

        public override float IncomingDamagePct(DamageInfo d) => d.IsAttack || d.NoSpellAmp ? 0 : GrantedWhole("spell_amp");
    }
}
