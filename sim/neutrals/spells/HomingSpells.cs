namespace Kelvo.Sim;

/// <summary>A spell that sends a homing projectile at its target.</summary>
public abstract class NeutralHomingSpell(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected abstract string Projectile { get; }
    protected abstract float ProjectileSpeed { get; }
    protected virtual string? CastSound => null;

    /// <summary>The projectile has reached its living target.</summary>
    protected abstract void Hit(Unit target);

    protected override void OnSpellStart()
    {
        if (CursorTarget is not { } target)
            return;

        Npc.PlaySound(CastSound);
        Shoot(Npc.Position, target);
    }

    protected void Shoot(Vector3 from, Unit target) =>
        NeutralTracking.Launch(this, from, target, ProjectileSpeed, Projectile, () => Hit(target));
}

/// <summary>A net that roots and reveals; thrown at a hero who fights the creep while another hero chases it.</summary>
[CreepSpell("dark_troll_warlord_ensnare")]
public sealed class DarkTrollEnsnare(CreepUnit npc, AbilityDef def) : NeutralHomingSpell(npc, def)
{
    private const string Marker = "modifier_do_not_cast_ensnare";

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override string Projectile => "particles/neutral_fx/dark_troll_ensnare_proj.qpcf";
    protected override float ProjectileSpeed => V("net_speed");

    protected override void Hit(Unit target)
    {
        if (!TakesHold(target) || Absorbed(target))
            return;

        Apply<Net>(target, V("duration"));
        target.PlaySound("n_creep_TrollWarlord.Ensnare");
    }

    protected override void Brain()
    {
        if (HasDoNotCast(Npc, Marker) || NeutralChase.Find(this, out _) is not { } hero)
            return;

        Want(hero);
        DoNotCast(Marker, CastRange);
    }

    public sealed class Net : KitDebuff
    {
        public override bool Rooted => true;
        public override bool Revealed => true;
        public override string EffectName => "particles/neutral_fx/dark_troll_ensnare.qpcf";
    }
}

/// <summary>A boulder that stuns; thrown at a player's creature that is nearly dead.</summary>
[CreepSpell("mud_golem_hurl_boulder")]
public sealed class MudGolemHurlBoulder(CreepUnit npc, AbilityDef def) : NeutralHomingSpell(npc, def)
{
    private const string Marker = "modifier_do_not_cast_rock";

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override string Projectile => "particles/neutral_fx/mud_golem_hurl_boulder.qpcf";
    protected override float ProjectileSpeed => V("speed");
    protected override string CastSound => "n_mud_golem.Boulder.Cast";

    protected override void OnSpellStart()
    {
        if (!Excluded(CursorTarget) && !MagicImmune(CursorTarget))
            base.OnSpellStart();
    }

    protected override void Hit(Unit target)
    {
        if (target.IsMagicImmune || Excluded(target) || Absorbed(target))
            return;

        Stun(target, V("duration"));
        Damage(target, V(target.IsHero ? "damage" : "damage_creeps"), DamageType.Magical);
        target.PlaySound("n_mud_golem.Boulder.Target");
    }

    protected override void Brain()
    {
        if (HasDoNotCast(Npc, Marker))
            return;

        using var near = Enemies(Npc.Position, CastRange, TargetType.Basic, TargetFlags.NoInvis);
        foreach (var unit in near)
        {
            if (PlayerControlled(unit) && (int)unit.Health < 2 * Floored("damage_creeps"))
                Want(unit);
        }

        if (NeutralAIWantsCast)
            DoNotCast(Marker, CastRange);
    }
}

/// <summary>A spirit that silences.</summary>
[CreepSpell("fel_beast_haunt")]
public sealed class FelBeastHaunt(CreepUnit npc, AbilityDef def) : NeutralHomingSpell(npc, def)
{
    protected override string Projectile => "particles/neutral_fx/fell_spirit_proj_enemy.qpcf";
    protected override float ProjectileSpeed => V("projectile_speed");

    protected override void Hit(Unit target)
    {
        if (TakesHold(target))
            Apply<Silence>(target, V("duration"));
    }

    public sealed class Silence : Modifier
    {
        public override bool Silenced => true;
        public override bool AffectedByStatusResistance => true;
    }
}

/// <summary>A bomb that sets its target on fire; a second one makes the same fire last longer.</summary>
[CreepSpell("ice_shaman_incendiary_bomb")]
public sealed class IceShamanIncendiaryBomb(CreepUnit npc, AbilityDef def) : NeutralHomingSpell(npc, def)
{
    private int castFx;

    protected override string Projectile => "particles/neutral_fx/icefire_bomb.qpcf";
    protected override float ProjectileSpeed => 1000;
    protected override string CastSound => "n_creep_ice_shaman.IceBomb.Cast";

    protected override void OnPhaseStart() => castFx = Fx.From("particles/neutral_fx/icefire_bomb_cast.qpcf", Npc, Attachments.Attack1);

    protected override void OnPhaseInterrupted() => Fx.Release(ref castFx, immediate: true);

    protected override void Hit(Unit target)
    {
        if (Absorbed(target) || !TakesHold(target))
            return;

        var earlier = target.Find<Burn>();
        float duration = V("duration") + (earlier?.Remaining ?? 0);
        earlier?.Destroy();
        Apply<Burn>(target, duration);
        target.PlaySound("n_creep_ice_shaman.IceBomb.Target");
    }

    public sealed class Burn : KitDebuff
    {
        public override string EffectName => "particles/neutral_fx/icefire_bomb_debuff.qpcf";
        public override string StatusEffect => "particles/status_fx/status_effect_burn.qpcf";
        public override float ThinkInterval => 0.5f;

        public override void OnThink()
        {
            if (!Exists(Caster) || Ability is not NeutralAbility spell)
                return;

            float share = Parent is BuildingUnit ? V("building_damage_pct") / 100 : 1;
            Damage(Parent, V("burn_damage") * ThinkInterval * share, spell.KvDamageType);
            Parent.PlaySound("Hero_OgreMagi.Ignite.Damage");
        }
    }
}

/// <summary>A cone that hurts, slows and bounces on to other enemies.</summary>
[CreepSpell("warpine_raider_seed_shot")]
public sealed class WarpineSeedShot(CreepUnit npc, AbilityDef def) : NeutralHomingSpell(npc, def)
{
    private int hits;

    protected override string Projectile => "particles/neutral_fx/pine_cone_seed_shot_tracking.qpcf";
    protected override float ProjectileSpeed => 1000;
    protected override string CastSound => "n_creep_warpine.SeedShot.Cast";

    protected override void OnSpellStart()
    {
        hits = 0;
        base.OnSpellStart();
    }

    protected override void Hit(Unit target)
    {
        if (TakesHold(target) && (hits > 0 || !Absorbed(target)))
        {
            Apply<Slow>(target, V("duration"));
            Damage(target, V("damage"), KvDamageType);
            target.PlaySound("n_creep_warpine.SeedShot.Target");
            Fx.From("particles/neutral_fx/pine_cone_seed_shot_impact.qpcf", target).Bind(1, target);
        }

        if (++hits < Floored("bounces"))
            BounceOff(target);
    }

    private void BounceOff(Unit target)
    {
        var from = target.Position;
        using var near = Enemies(from, V("bounce_range"), NeutralFind.Fighters, TargetFlags.NoInvis | TargetFlags.MagicImmuneEnemies);
        near.Remove(target);
        if (near.Count == 0)
            return;

        var next = near[SimRandom.Range(0, near.Count)];
        SimDelay.After(V("bounce_delay"), () =>
        {
            if (Exists(next) && Exists(Npc))
                Shoot(from, next);
        });
    }

    public sealed class Slow : KitDebuff
    {
        public override float MoveSpeedPct => -Floored("slow");
    }
}
