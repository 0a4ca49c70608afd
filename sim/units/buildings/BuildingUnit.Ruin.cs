namespace Kelvo.Sim;

// Damage states, the fall and its bounty.
public sealed partial class BuildingUnit
{
    private const string MinorRadiantFx = "particles/radiant_fx2/radiant_building_damage_minor.qpcf";
    private const string MinorDireFx = "particles/dire_fx/dire_building_damage_minor.qpcf";
    private const string MajorRadiantFx = "particles/radiant_fx2/radiant_building_damage_major.qpcf";
    private const string MajorDireFx = "particles/dire_fx/dire_building_damage_major.qpcf";
    private const int MajorHitAbove = 50;

    private int damageEffect;

    /// <summary>The building and its killer.</summary>
    public static event Action<BuildingUnit, Unit?>? Destroyed;

    /// <summary>The winner.</summary>
    public static event Action<Team>? GameOver;

    /// <summary>0 intact, 1 damaged, 2 heavily damaged.</summary>
    public int DamageLevel { get; private set; }

    private Team OtherSide => Team.Other();

    /// <summary>Makes the building fall, past every protection.</summary>
    public void Collapse(Unit? by) => Kill(new DamageInfo(by, null, Health + 100, DamageType.Pure) { HpLoss = true });

    public void RespawnBuilding()
    {
        if (IsAlive)
            return;
        DamageLevel = 0;
        Revive();
        AddBuildingModifiers();
        KelvoNav.Invalidate();
    }

    protected override void OnDamaged(DamageInfo d, float amount)
    {
        if (mapEntry is not { } look)
            return;
        var (minor, major) = Team == Team.Radiant ? (MinorRadiantFx, MajorRadiantFx) : (MinorDireFx, MajorDireFx);
        Fx.At((int)amount > MajorHitAbove ? major : minor, look.HitLoc);

        int level = DamageLevelNow(look);
        if (level <= DamageLevel)
            return;
        DamageLevel = level;
        PlaySound(level == 1 ? look.DamageSound1 : look.DamageSound2);
        SimFx.Release(damageEffect);
        damageEffect = Fx.At(level == 1 ? look.DamageFx1 : look.DamageFx2, Position, Object.Rotation);
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        PayBounty(killingBlow.Attacker);
        foreach (string name in protectedNames)
            ByName(name)?.ReduceInvulnCount();
        Glyph.OnBuildingLost(this);
        SimLoop.Raise(Destroyed, (ruin: this, killingBlow.Attacker), static (listener, e) => listener(e.ruin, e.Attacker));
        if (Kind == BuildingKind.Ancient)
            SimLoop.Raise(GameOver, OtherSide, static (listener, winner) => listener(winner));

        if (mapEntry is not { } look)
            return;
        SimFx.Release(damageEffect, immediate: true);
        SimFx.Sound(look.DestroySound, Position);
        Fx.At(look.DestroyFx, Position, Object.Rotation).Point(1, look.FxLoc).Value(4, look.Tint.R, look.Tint.G, look.Tint.B);
    }

    private int DamageLevelNow(in MapData.Building look)
    {
        float pct = MathF.Truncate(Health) / MathF.Truncate(MaxHealth) * 100;
        if (pct < look.Threshold2)
            return 2;
        return pct < look.Threshold1 ? 1 : 0;
    }

    private void PayBounty(Unit? attacker)
    {
        if (Kind == BuildingKind.Ancient)
            return;
        var killer = IsEnemy(attacker) ? attacker as HeroUnit : null;
        if (Kind == BuildingKind.Filler)
        {
            killer?.Gold += Maths.RoundEven(SimRandom.Range(BountyGoldMin, BountyGoldMax));
            return;
        }

        var (share, killerBonus) = KelvoRules.BuildingBounty(Kind == BuildingKind.Tower, Tier, MeleeBarracks);
        bool denied = attacker?.Team == Team;
        foreach (var unit in All)
        {
            if (unit is HeroUnit hero && (hero.Team == OtherSide || (denied && hero.Team == Team)))
                hero.Gold += denied ? share / 2 : share;
        }
        killer?.Gold += killerBonus;
    }
}
