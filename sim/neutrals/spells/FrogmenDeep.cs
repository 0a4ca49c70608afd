namespace Kelvo.Sim;

/// <summary>Waves that throw every enemy they cross into the air: one, a fan of three, or a ring. Wild casters take turns.</summary>
[CreepSpell("frogmen_arm_of_the_deep", Kind.Arm)]
[CreepSpell("frogmen_tendrils_of_the_deep", Kind.Tendrils)]
[CreepSpell("frogmen_congregation_of_the_deep", Kind.Congregation)]
public sealed class FrogmenDeep(CreepUnit npc, AbilityDef def, FrogmenDeep.Kind kind) : NeutralAbility(npc, def)
{
    public const float SharedRadius = 1200;
    public const int Crowd = 3;
    public const string ProjectileFx = "particles/neutral_fx/frogmen_arm_of_the_deep_projectile.qpcf";
    public const string HitFx = "particles/neutral_fx/frogmen_arm_of_the_deep_hit.qpcf";

    /// <summary>Shared by the waves of one cast.</summary>
    private readonly HashSet<Unit> struck = [];

    public enum Kind
    {
        Arm,
        Tendrils,
        Congregation,
    }

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override bool NeutralImmediate => true;

    private float Range => V("range");

    /// <summary>Null when a wild caster has lost its target.</summary>
    private Vector3? AimPoint
    {
        get
        {
            if (Npc.PlayerOwner is null && ImmediateNow)
                return Exists(NeutralAITarget) ? NeutralAITarget.Position : null;
            return CursorTarget?.Position ?? CursorPosition;
        }
    }

    protected override void OnSpellStart()
    {
        struck.Clear();
        if (kind == Kind.Congregation)
            ShootRing();
        else if (AimPoint is { } point)
            ShootTowards(Kit.Direction(point - Npc.Position, NeutralChase.Fwd(Npc)));
        else
            return;

        Npc.PlaySound("n_frogs.ArmOfTheDeep");
        SharedCooldown();
    }

    protected override void Brain()
    {
        float reach = kind == Kind.Congregation ? Range : CastRangeBase;
        using var enemies = Enemies(Npc.Position, 2 * reach, NeutralFind.Fighters);
        if (enemies.Count < Crowd)
            return;
        if (kind == Kind.Congregation && Npc.DistanceTo(NeutralFind.Nearest(enemies, Npc.Position)!) > reach)
            return;

        enemies.RemoveAll(static unit => !PlayerControlled(unit));
        if (NeutralFind.Nearest(enemies, Npc.Position) is { } target)
            Want(target);
    }

    private void ShootRing()
    {
        float count = MathF.Max(1, Floored("projectile_count"));
        for (int i = 0; i < count; i++)
            Shoot(NeutralChase.Fwd(Npc).RotatedY(i * 360 / count));
    }

    private void ShootTowards(Vector3 direction)
    {
        Shoot(direction);
        if (kind != Kind.Tendrils)
            return;

        Shoot(direction.RotatedY(-V("yaw_offset")));
        Shoot(direction.RotatedY(V("yaw_offset")));
    }

    private void Shoot(Vector3 direction)
    {
        float width = Floored("projectile_width");
        NeutralLinearProjectile.Launch(
            this, ProjectileFx, Npc.Position, direction, Floored("speed"), Range, width, width, TargetTeam.Enemy, Area.Creatures, 0, Hit);
    }

    private bool Hit(Unit unit, Vector3 head)
    {
        if (TakesHold(unit) && struck.Add(unit))
        {
            Fx.At(HitFx, unit.Position).Point(0, unit.Position).Bind(2, unit, Attachments.HitLocation);
            Apply(unit, new Tossed(V("damage")), V("duration"));
            unit.PlaySound("n_frogs.ArmOfTheDeep.Stun");
        }

        return false;
    }

    private void SharedCooldown()
    {
        float seconds = V("neutral_shared_cooldown");
        if (Npc.PlayerOwner is not null || seconds == 0)
            return;

        using var mates = Friends(Npc.Position, SharedRadius, TargetType.Creep, TargetFlags.Invulnerable);
        foreach (var spell in mates.OfType<CreepUnit>().SelectMany(mate => mate.Abilities).OfType<FrogmenDeep>())
        {
            if (spell.Npc != Npc && spell.CooldownLeft <= seconds)
                spell.StartCooldown(seconds);
        }
    }

    /// <summary>A stun that hurts once, when its victim lands or when it ends sooner.</summary>
    public sealed class Tossed(float damage) : KitDebuff
    {
        public const float AirTime = 0.52f;

        private bool landed;

        public override bool Stunned => true;
        public override bool AllowMultiple => true;
        public override bool KeepsActivity => !landed;
        public override string EffectName => StunModifier.StunnedFx;
        public override bool EffectOverhead => true;
        public override float ThinkInterval => SimTime.Dt;

        public override void OnCreated()
        {
            Parent.Orders.InterruptCast();
            Parent.PlayActivity(Activities.Flail);
        }

        public override void OnThink()
        {
            if (landed || SimTime.Now < StartTime + AirTime)
                return;

            Parent.PlayActivity(Activities.Disabled);
            Land();
        }

        public override void OnDestroy()
        {
            if (!landed)
                Land();
        }

        private void Land()
        {
            landed = true;
            Damage(Parent, damage, DamageType.Magical);
        }
    }
}
