namespace Kelvo.Sim;

/// <summary>Plants the boss's banner, which makes the allied lane creeps around it invulnerable.</summary>
[ItemBehaviour("item_roshans_banner")]
public sealed class RoshansBannerLogic : ItemLogic
{
    private const string UnitName = "npc_kelvo_unit_roshans_banner";
    private const float TreeRadius = 300;
    private const float Yaw = -90;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override bool CastFiltered => !KelvoNav.Walkable(CastPoint, Team.None);

    public override void OnSpellStart()
    {
        var point = CastPoint;
        Trees.CutInRadius(point, KelvoUnits.U(TreeRadius));
        if (GameData.Unit(UnitName) is { } def)
        {
            var place = Owner.Orders.SnapToGround(KelvoNav.NearestWalkable(point));
            var banner = new SceneObject(UnitName, place, Maths.YawRotation(Yaw)).Add<BannerUnit>();
            banner.Init(def, Owner.Team, Item, V("duration"), V("health"));
            banner.FindClearSpace();
            banner.PlaySound("Item.RoshansBanner.Cast");
        }

        RemoveItem();
    }
}

/// <summary>The planted banner; it falls when its time is up or after enough hits.</summary>
public sealed class BannerUnit : Unit
{
    private float hitPoints;
    private float dieAt;

    public override float BaseMaxHealth => hitPoints;

    public override bool GivesBounty => false;

    public void Init(UnitDef def, Team team, Item item, float duration, float health)
    {
        hitPoints = Math.Max(health, 1);
        dieAt = SimTime.Now + duration;
        InitUnit(def, team);
        Orders.autoAcquire = false;
        Orders.fixedFacing = true;
        AddModifier(new BannerHp(), this, item, -1);
        AddModifier(new BannerAura(), this, item, -1);
    }

    public override void SimTick()
    {
        base.SimTick();
        if (SimTime.Now >= dieAt)
            Kill(default);
    }

    protected override void OnDeath(DamageInfo killingBlow) => GameWorld.Despawn(Object);
}

/// <summary>The banner takes no damage; it counts hits, and those of heroes count more.</summary>
public sealed class BannerHp : ItemMarker
{
    private const float MeleeHeroHit = 8;
    private const float RangedHeroHit = 4;

    public override bool PermanentAttribute => true;
    public override bool MagicImmune => true;

    public override bool NoDamage(DamageType type) => true;

    public override void OnParentAttacked(AttackRecord r, float damage)
    {
        float hit = r.Attacker switch
        {
            HeroUnit { IsMeleeNow: true } => MeleeHeroHit,
            HeroUnit => RangedHeroHit,
            _ => 1,
        };
        if (Parent.Health > hit)
        {
            Parent.SetHealthNonLethal(Parent.Health - hit);
        }
        else
        {
            Parent.Kill(new DamageInfo(r.Attacker, null, 0, DamageType.Pure));
        }
    }
}

/// <summary>Gives the lane creeps around the glyph's invulnerability.</summary>
public sealed class BannerAura : AuraModifier
{
    public override void OnCreated()
    {
        Aura.Radius = V("radius");
        Aura.TypeFilter = TargetType.Basic;
        Aura.Linger = V("buff_linger_duration");
        Aura.Reject = static unit => unit is not CreepUnit || unit.Object.Get<CreepAI>() is null;
        Aura.CreateBuff = static () => new GlyphModifier();
    }
}
