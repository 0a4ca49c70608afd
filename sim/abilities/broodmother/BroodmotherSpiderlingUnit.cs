namespace Kelvo.Sim;

/// <summary>A spiderling. Its bite slows, and lays an egg that hatches if the victim dies at once.</summary>
public sealed class BroodmotherSpiderlingUnit(BroodmotherSpawnSpiderlings mother) : Follower
{
    private const string Npc = "npc_kelvo_broodmother_spiderling";

    private readonly int level = mother.Slot.ValueLevel;
    private readonly float bonusHealth = mother.V("hp_bonus");
    private readonly float bonusDamage = mother.V("damage_bonus");

    public override float BaseMaxHealth => base.BaseMaxHealth + bonusHealth;
    public override float BaseDamageMin => base.BaseDamageMin + bonusDamage;
    public override float BaseDamageMax => base.BaseDamageMax + bonusDamage;

    public void Spawn(Vector3 point)
    {
        if (!Place(Npc, mother.Owner, KelvoHeight.Snap(point), Kit.RandomRotation(), mother.V("spiderling_duration")))
            return;
        FindClearSpace(avoidUnits: false);
        OnEachHit(Bite);
    }

    private void Bite(Unit target)
    {
        if (!IsAlive || target is BuildingUnit || target.IsMagicImmune)
            return;
        if (GameData.Ability(BroodmotherPoisonSting.Name) is { } sting)
        {
            float duration = sting.Value(target.IsHero ? "duration_hero" : "duration", level, Owner);
            target.AddOrRefresh<BroodmotherPoisonSting>(this, null, duration)?.Slow = sting.Value("movement_speed", level, Owner);
        }
        if (Kit.IsCreature(target) && GameData.Ability(BroodmotherSpideriteDebuff.Name) is { } egg)
            mother.Apply<BroodmotherSpideriteDebuff>(target, egg.Value("buff_duration", level, Owner));
    }
}

/// <summary>The sting of one spiderling; those of several add up.</summary>
public sealed class BroodmotherPoisonSting : KitDebuff
{
    public const string Name = "broodmother_poison_sting";

    public float Slow;

    public override string Icon => Name;
    public override float MoveSpeedPct => Slow;
}

/// <summary>A spiderling's single egg.</summary>
public sealed class BroodmotherSpideriteDebuff : KitDebuff
{
    public const string Name = "broodmother_spawn_spiderite";

    public override string Icon => Name;

    public override void OnDestroy()
    {
        if (!Parent.IsAlive)
            Logic<BroodmotherSpawnSpiderlings>().Hatch(Parent, 1);
    }
}
