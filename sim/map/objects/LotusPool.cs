namespace Kelvo.Sim;

/// <summary>Grows lotuses, counted in <see cref="MapObject.State"/>, which heroes gather by standing near, each one sooner.</summary>
public sealed class LotusPool : ContestedObject
{
    public const int MaxLotuses = 6;
    public const float GrowInterval = 180;
    public const float GreatFrom = 2100;
    public const float GreaterFrom = 3600;

    /// <summary>What a lotus is at each <see cref="MapObject.Level"/>.</summary>
    public static readonly IReadOnlyList<string> Items = ["item_famango", "item_great_famango", "item_greater_famango"];

    private const float PlainPerGreat = 3;
    private const float GreatPerGreater = 2;

    private float radius = 350;
    private float firstTime = 1.5f;
    private float reduction = 0.7f;
    private float minTime = 0.3f;
    private float next = GrowInterval;

    /// <summary>The lotuses taken in the gathering that is going on.</summary>
    private int chain;

    public override MapObjectKind Kind => MapObjectKind.LotusPool;

    public float PickupTime => MathF.Max(minTime, firstTime * MathF.Pow(reduction, chain));

    public override void SimTick()
    {
        Upgrade(KelvoVision.MatchTime);
        if (KelvoVision.MatchTime >= next)
        {
            next += GrowInterval;
            State = Math.Min(MaxLotuses, State + 1);
        }

        if (State == 0 || !Gather())
            Stop();
    }

    /// <summary>Merges the lotuses into those of the tier that is due at a match time.</summary>
    public void Upgrade(float time)
    {
        if (Level == 0 && time >= GreatFrom)
            Merge(PlainPerGreat);
        if (Level == 1 && time >= GreaterFrom)
            Merge(GreatPerGreater);
    }

    public void Stop()
    {
        Owner = Team.None;
        Progress = 0;
        chain = 0;
        StopSound();
    }

    protected override void OnStart()
    {
        if (GameData.Ability("ability_lotus_pool") is not { } def)
            return;

        radius = def.Value("radius", 1);
        firstTime = def.Value("first_lotus_pickup_time", 1);
        reduction = def.Value("pickup_time_reduction_pct", 1) / 100;
        minTime = def.Value("min_lotus_pickup_time", 1);
    }

    private void Merge(float lotusesIntoOne)
    {
        Level++;
        State = Maths.Ceil(State / lotusesIntoOne);
    }

    /// <summary>False when nobody is gathering.</summary>
    private bool Gather()
    {
        bool rising = Contest(radius, PickupTime);
        if (Owner == Team.None)
            return false;

        var lotus = ItemDef.Get(Items[Level]);
        using var free = RentedList<HeroUnit>.Rent();
        foreach (var hero in OwnersHeroes)
        {
            if (hero.Items.CanGive(lotus))
                free.Add(hero);
            else if (hero.Orders.Current == UnitOrders.Order.Idle && SimTime.Tick % SimTime.Rate == 0)
                Pickups.TellBagIsFull(hero, Id);
        }

        if (free.Count == 0)
            return false;

        KeepSound("LotusPool.Channel");
        foreach (var hero in free)
            ShowProgressTo(hero);
        if (rising && Progress >= 1)
            Give(lotus, free[SimRandom.Range(0, free.Count)]);
        return true;
    }

    private void Give(ItemDef? lotus, HeroUnit hero)
    {
        hero.Items.Give(lotus);
        hero.PlaySound("LotusPool.Target");
        Progress = 0;
        State--;
        chain++;
    }
}
