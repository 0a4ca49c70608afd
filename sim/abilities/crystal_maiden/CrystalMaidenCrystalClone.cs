namespace Kelvo.Sim;

/// <summary>The hero slides away and leaves an ice statue that freezes the enemies around it when it breaks.</summary>
[Ability("crystal_maiden_crystal_clone")]
public sealed class CrystalMaidenCrystalClone : KitAbility
{
    private const string ShatterFx = "particles/units/heroes/hero_crystalmaiden/maiden_crystal_clone_end.qpcf";
    private const float AimWidth = 80;

    public override AimShape Aim => new(AimKind.Direction, V("hop_distance"), AimWidth);
    public override string CastActivity => "ACT_KELVO_CAST_ABILITY_5";

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Crystal.CrystalClone.Cast");
        Projectiles.Dodge(Owner);
        float seconds = V("hop_duration");
        var velocity = Kit.Direction(AimVector, -Facing) * KelvoUnits.U(V("hop_distance") / MathF.Max(0.05f, seconds));
        Apply<CrystalCloneSlide>(Owner, seconds)?.Velocity = velocity;

        var clone = new SceneObject(Owner.Object.Name + "_clone", Owner.Position, Owner.Object.Rotation).Add(new CrystalCloneUnit(this));
        clone.InitUnit(Owner.Def, Owner.Team);
        clone.Orders.autoAcquire = false;
        Apply<CrystalCloneStatue>(clone, -1);
    }

    public void CloneGone(Vector3 at)
    {
        float radius = V("frostbite_radius");
        Fx.At(ShatterFx, at).Value(1, radius, radius);
        Sound("Hero_Crystal.CrystalClone.Destroy", at);
        if (!HasCaster || Owner.Logic<CrystalMaidenFrostbite>() is not { } frostbite)
            return;
        using var foes = Foes(at, radius);
        foreach (var foe in foes)
            frostbite.Freeze(foe, Owner);
    }
}

/// <summary>The statue.</summary>
public sealed class CrystalCloneUnit(CrystalMaidenCrystalClone ability) : Unit
{
    private const float CorpseTime = 0.1f;

    private readonly float health = ability.V("clone_health");
    private readonly float dieAt = SimTime.Now + ability.V("clone_duration");

    public override float BaseMaxHealth => health;
    public override float BaseHealthRegen => 0;
    public override float BaseMagicResist => 0;
    public override bool Untargetable => true;
    public override bool GivesBounty => false;
    public override int Appearance => Maker.Appearance;

    private HeroUnit Maker => ability.Owner;

    /// <summary>Breaks the hero's statues that touch a circle.</summary>
    public static void ShatterNear(HeroUnit owner, Vector3 center, float radius)
    {
        using var near = Area.Allies(owner, center, radius);
        foreach (var unit in near)
        {
            if (unit is CrystalCloneUnit clone && clone.Maker == owner)
                clone.TakeDamage(DamageInfo.Fatal());
        }
    }

    public override void SimTick()
    {
        base.SimTick();
        if (IsAlive && (SimTime.Now >= dieAt || !ability.HasCaster))
            TakeDamage(DamageInfo.Fatal());
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        GameWorld.Despawn(Object, CorpseTime);
        ability.CloneGone(Position);
    }
}

/// <summary>Carries the hero along; closed ground stops her.</summary>
public sealed class CrystalCloneSlide : Modifier
{
    /// <summary>Metres per second.</summary>
    public Vector3 Velocity;

    public override string EffectName => "particles/units/heroes/hero_crystalmaiden/maiden_crystal_clone_movement.qpcf";
    public override bool IsHidden => true;
    public override float ThinkInterval => SimTime.Dt;
    public override bool Disarmed => true;
    public override bool Rooted => true;

    /// <summary>She begins inside the statue, which would shove her aside.</summary>
    public override bool NoUnitCollision => true;

    public override void OnThink()
    {
        var next = Parent.Position + Velocity * SimTime.Dt;
        if (KelvoNav.Walkable(next, Team.None))
            Parent.Position = KelvoHeight.Snap(next);
    }
}

/// <summary>Makes the statue look like ice.</summary>
public sealed class CrystalCloneStatue : Modifier
{
    public override string StatusEffect => "particles/status_fx/crystal_maiden_crystal_clone.qpcf";
    public override bool IsHidden => true;
}
