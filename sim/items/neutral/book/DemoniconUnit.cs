namespace Kelvo.Sim;

/// <summary>A warrior out of the book, who burns mana and explodes on its killer, or an archer, who purges and hastens.</summary>
public sealed class DemoniconUnit : Follower
{
    public const string Warrior = "npc_kelvo_necronomicon_warrior_3";
    public const string Archer = "npc_kelvo_necronomicon_archer_3";
    public const string ManaBurnName = "necronomicon_warrior_mana_burn";
    public const string LastWillName = "necronomicon_warrior_last_will";
    public const string PurgeName = "necronomicon_archer_purge";
    public const string AuraName = "necronomicon_archer_aoe";
    public const int AbilityLevel = 3;

    private float purgeReady;
    private bool casting;

    public bool IsArcher => Def.Name == Archer;

    /// <summary>A value of one of the units' own abilities.</summary>
    public static float AV(string ability, string key) => GameData.Ability(ability)?.Value(key, AbilityLevel) ?? 0;

    /// <summary>Null when the unit has no definition.</summary>
    public static DemoniconUnit? Spawn(HeroUnit owner, AbilitySlot book, string unitName, Vector3 point, float duration)
    {
        var unit = new DemoniconUnit();
        if (!unit.Enter(unitName, owner, point, duration))
            return null;

        unit.FindClearSpace();
        unit.AddModifier(new DemoniconBonus(), owner, book, -1);
        CreepPassives.Apply(unit);
        unit.AddModifier<Modifier>(unit.IsArcher ? new NecronomiconArcherAura() : new NecronomiconManaBurn(), unit, null, -1);
        unit.RestoreFull();
        unit.Fx.On(
            unit.IsArcher ? "particles/items_fx/necronomicon_spawn.qpcf" : "particles/items_fx/necronomicon_spawn_warrior.qpcf", unit);
        return unit;
    }

    protected override void Decide()
    {
        if (!casting && !(IsArcher && TryPurge()))
            base.Decide();
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        base.OnDeath(killingBlow);
        if (IsArcher || PassivesDisabled || killingBlow.Ability?.Logic is HandOfMidasLogic)
            return;
        if (killingBlow.Attacker is not { IsAlive: true } killer || !IsEnemy(killer))
            return;

        Fx.Between("particles/items_fx/necronomicon_warrior_last_will.qpcf", this, killer).Bind(2, this).Bind(3, killer);
        killer.TakeDamage(new DamageInfo(this, null, AV(LastWillName, "explosion"), DamageType.Magical));
    }

    private bool TryPurge()
    {
        if (SimTime.Now < purgeReady || IsStunned || IsSilenced || GameData.Ability(PurgeName) is not { } purge)
            return false;
        if (PurgeTarget(purge.CastRange(AbilityLevel)) is not { } target)
            return false;

        BeginPurge(purge, target);
        return true;
    }

    private Unit? PurgeTarget(float range)
    {
        if (Orders.Target is { } current && CanPurge(current) && DistanceTo(current) <= range)
            return current;

        Nearest<Unit> nearest = new(range);
        foreach (var unit in All)
        {
            if (CanPurge(unit) && CanPickOut(unit))
                nearest.Offer(unit, DistanceTo(unit));
        }

        return nearest.Found;
    }

    private bool CanPurge(Unit unit) => unit is { LooksLikeHero: true, IsAlive: true, IsMagicImmune: false } && IsEnemy(unit);

    private void BeginPurge(AbilityDef purge, Unit target)
    {
        casting = true;
        purgeReady = SimTime.Now + purge.Cooldown(AbilityLevel);
        // What the player has ordered goes on.
        if (!SquadManual)
            Orders.Stop();
        Orders.FaceTowards(target.Position - Position);
        PlayGesture("ACT_KELVO_CAST_ABILITY_1");
        SimDelay.After(purge.CastPoint(AbilityLevel), () => Purge(target));
    }

    private void Purge(Unit target)
    {
        casting = false;
        if (!IsAlive || IsStunned || !target.IsAlive || target.TriggerSpellAbsorb(this, null))
            return;

        target.Dispel(DispelFlags.Buffs);
        Fx.On(SatyrPurge.PurgeFx, target);
        target.PlaySound("n_creep_SatyrTrickster.Cast");
        target.AddModifier(new NecronomiconPurgeSlow(), this, null, AV(PurgeName, "duration"));
    }
}
