namespace Kelvo.Sim;

/// <summary>A spell that hits everybody around the creep, cast when a crowd stands there.</summary>
public abstract class NeutralStomp(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int Crowd = 3;

    protected const string ThunderClapFx = "particles/neutral_fx/ursa_thunderclap.qpcf";

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.NoTarget;

    protected virtual string? WindUpSound => null;

    protected abstract void Show();

    protected abstract void Hit(Unit victim);

    protected Fx Burst(string particle)
    {
        return Fx.At(particle, Npc.Position).Size(1, V("radius"));
    }

    protected override void OnPhaseStart() => Npc.PlaySound(WindUpSound);

    protected override void OnSpellStart()
    {
        using var victims = Victims();
        Show();
        foreach (var victim in victims)
            Hit(victim);
    }

    protected override void Brain()
    {
        using var victims = Victims();
        if (victims.Count >= Crowd)
            Want(null);
    }

    private RentedList<Unit> Victims() => Enemies(Npc.Position, V("radius"), NeutralFind.Fighters);
}

/// <summary>A stomp that stuns.</summary>
[CreepSpell("centaur_khan_war_stomp")]
public sealed class CentaurWarStomp(CreepUnit npc, AbilityDef def) : NeutralStomp(npc, def)
{
    protected override string WindUpSound => "n_creep_Centaur.Stomp";

    protected override void Show() => Burst("particles/neutral_fx/neutral_centaur_khan_war_stomp.qpcf");

    protected override void Hit(Unit victim)
    {
        Stun(victim, V(victim.IsHero ? "hero_stun_duration" : "non_hero_stun_duration"));
        Damage(victim, V("AbilityDamage"), DamageType.Magical);
    }
}

/// <summary>A clap that slows movement and attacks.</summary>
[CreepSpell("polar_furbolg_ursa_warrior_thunder_clap")]
public sealed class UrsaWarriorThunderClap(CreepUnit npc, AbilityDef def) : NeutralStomp(npc, def)
{
    protected override string WindUpSound => "n_creep_Ursa.Clap";

    protected override void Show() => Burst(ThunderClapFx).Bind(2, Npc, Attachments.Attack1);

    protected override void Hit(Unit victim)
    {
        Apply<Slow>(victim, V("duration"));
        Damage(victim, V("AbilityDamage"), DamageType.Magical);
    }

    /// <summary>The clap's slow.</summary>
    public sealed class Slow : Modifier
    {
        public override bool IsDebuff => true;
        public override float MoveSpeedPct => Floored("movespeed_slow");
        public override float AttackSpeed => Floored("attackspeed_slow");
    }
}

/// <summary>A slam that slows movement and attacks by the same number.</summary>
[CreepSpell("big_thunder_lizard_slam")]
public sealed class ThunderLizardSlam(CreepUnit npc, AbilityDef def) : NeutralStomp(npc, def)
{
    protected override bool NeutralImmediate => true;

    protected override void Show()
    {
        Npc.PlaySound("n_creep_Thunderlizard_Big.Stomp");
        Burst(ThunderClapFx);
    }

    protected override void Hit(Unit victim)
    {
        Apply<Slow>(victim, V(victim.IsHero ? "hero_duration" : "non_hero_duration"));
        Damage(victim, V("AbilityDamage"), DamageType.Magical);
    }

    /// <summary>The slam's slow.</summary>
    public sealed class Slow : Modifier
    {
        public override bool IsDebuff => true;
        public override float MoveSpeedPct => Floored("movespeed_slow");
        public override float AttackSpeed => MoveSpeedPct;
    }
}

/// <summary>A stomp that cracks armour.</summary>
[CreepSpell("spawnlord_master_stomp")]
public sealed class SpawnlordMasterStomp(CreepUnit npc, AbilityDef def) : NeutralStomp(npc, def)
{
    protected override string WindUpSound => "n_creep_Spawnlord.Stomp";

    protected override void Show() => Burst("particles/neutral_fx/neutral_prowler_shaman_stomp.qpcf");

    protected override void Hit(Unit victim)
    {
        Apply<ArmorCut>(victim, V("duration"));
        Damage(victim, V("damage"), DamageType.Physical);
    }

    /// <summary>Takes away a share of the base armour.</summary>
    public sealed class ArmorCut : Modifier
    {
        public override float Armor => Floored("armor_reduction_pct") * Parent.BaseArmor / -100;
        public override string? StatusEffect => "particles/status_fx/status_effect_prowler_shaman_stomp.qpcf";
        public override int StatusEffectPriority => 20;

        public override void OnCreated()
        {
            Effect = Fx.On("particles/neutral_fx/neutral_prowler_shaman_stomp_debuff.qpcf", Parent, SimFx.Overhead)
                .Bind(1, Parent)
                .Bind(2, Parent, SimFx.Overhead);
        }
    }
}
