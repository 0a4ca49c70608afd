namespace Kelvo.Sim;

// Choosing the next group, making its creeps ahead of time, and releasing it.
public sealed partial class NeutralCamps
{
    public const float AbilityLevelInterval = 900;
    public const int MaxAbilityLevelUps = 2;

    private const float SpawnScatter = 96;
    private const float YawJitter = 15;
    private const float PrecreateMin = 0.5f;
    private const float PrecreateMax = 0.95f;

    public static bool Blocked(Camp camp, List<Unit>? except = null) => FirstBlocker(camp, except) is not null;

    public static Unit? FirstBlocker(Camp camp, List<Unit>? except = null)
    {
        foreach (var unit in Unit.All)
        {
            if (unit.IsAlive && Touches(camp.Box, unit) && unit.BlocksCreepSpawn && except?.Contains(unit) != true)
                return unit;
        }

        return null;
    }

    private static bool Touches(Bounds box, Unit unit)
    {
        float hull = unit.Def is null ? 0 : KelvoUnits.U(unit.HullRadius);
        return (box with { Size = box.Size + new Vector3(2 * hull, 0, 2 * hull) }).Contains(unit.Position);
    }

    /// <summary>
    /// Draws a variant unless one with creeps is already chosen. Empty variants are never drawn: they would stall the camp.
    /// </summary>
    private static void ChooseNextSpawnType(Camp camp)
    {
        if (camp.GroupSize > 0)
            return;

        using var choices = RentedList<int>.Rent();
        AddVariants(choices, camp.Tier, camp.Forced, camp.Forced);
        AddVariants(choices, camp.Tier, camp.MinVariant, Math.Max(camp.MinVariant, camp.MaxVariant));
        AddVariants(choices, camp.Tier, 1, NeutralSpawnTable.Count(camp.Tier));
        if (choices.Count > 1)
            choices.Remove(camp.PreviousVariant);

        camp.NextVariant = choices[SimRandom.Range(0, choices.Count)];
    }

    /// <summary>Fills a list that is still empty with the usable variants of a range counted from 1.</summary>
    private static void AddVariants(List<int> choices, int tier, int first, int last)
    {
        if (choices.Count > 0)
            return;

        for (int index = first - 1; index < last; index++)
        {
            if (NeutralSpawnTable.Size(tier, index) > 0)
                choices.Add(index);
        }
    }

    private static void CompleteGroup(Camp camp)
    {
        bool made = true;
        while (made && camp.Pending.Count < camp.GroupSize)
            made = SpawnOneUnit(camp);
    }

    private static bool SpawnOneUnit(Camp camp)
    {
        int slot = camp.Pending.Count;
        bool growing = camp.Progress - (StepsPerTier * camp.Tier) > camp.NextTypeUnitCount;
        string? stronger = growing ? NeutralSpawnTable.Unit(camp.Tier + 1, camp.NextVariant, slot) : null;
        if ((stronger ?? NeutralSpawnTable.Unit(camp.Tier, camp.NextVariant, slot)) is not { } name)
            return false;

        float scatter = KelvoUnits.U(SimRandom.Range(0, SpawnScatter));
        var position = camp.Position + (Vector3.UnitX.RotatedY(SimRandom.Range(0f, 360f)) * scatter);
        var creep = CreepUnit.Spawn(NeutralSpawnTable.Prefix + name, Team.Neutral, position, camp.Yaw);
        creep.Camp = camp;
        creep.UsingNextType = stronger is not null;
        creep.Object.Add<NeutralAI>().Init(camp.PullType);
        creep.AddModifier(new NeutralSleepAI(), creep, null, -1);
        creep.Object.SetActive(false);
        camp.Pending.Insert(creep.UsingNextType ? Math.Min(camp.NextTypeUnitCount++, slot) : slot, creep);
        return true;
    }

    private static void DropPending(Camp camp)
    {
        foreach (var creep in camp.Pending)
        {
            camp.Forget(creep);
            creep.Object.Destroy();
        }

        camp.Pending.Clear();
    }

    private static void Wake(Camp camp, CreepUnit creep, float now)
    {
        creep.Object.SetActive(true);
        creep.AbilityLevelUps = Math.Min(MaxAbilityLevelUps, (int)(now / AbilityLevelInterval));
        creep.FindClearSpace();
        creep.Object.Rotation = Maths.YawRotation(camp.Yaw + SimRandom.Range(-YawJitter, YawJitter));
        NeutralAI.Of(creep)?.SetHome(creep.Position, creep.Object.Rotation);
        creep.PlayGesture(Activities.Spawn);
        camp.Units.Add(creep);
    }

    private void ScheduleInternal(Camp camp, float now) => camp.NextMadeAt = camp.Pending.Count < camp.GroupSize && !camp.OutOfBatches
        ? now + (MathF.Max(0.1f, nextSpawn - now) / camp.GroupSize * SimRandom.Range(PrecreateMin, PrecreateMax))
        : float.PositiveInfinity;

    private void Release(Camp camp, float now)
    {
        if (NoSpawning || camp.OutOfBatches)
            return;

        ChooseNextSpawnType(camp);
        CompleteGroup(camp);
        if (Blocked(camp))
            return;

        camp.BatchesLeft--;
        var stacker = CreditStack(camp);
        int stackLevel = StackCount(camp) + 1;
        foreach (var creep in camp.Pending)
            Wake(camp, creep, now);

        if (stacker is not null)
            MarkStacked(camp, stacker, stackLevel);

        camp.Pending.Clear();
        camp.PreviousVariant = camp.NextVariant;
        camp.NextVariant = -1;
        ChooseNextSpawnType(camp);
        ScheduleInternal(camp, now);
    }
}
