namespace Kelvo.Sim;

/// <summary>A place that its owner can teleport to. The enemy may capture it once one of the owner's second towers has fallen.</summary>
public sealed class Outpost : ChannelledObject
{
    private const int GuardingTier = 2;
    private const float MinCaptureTime = 0.1f;

    /// <summary>The capture ends the channel, so the channel itself must last longer.</summary>
    private const float ChannelMargin = 1;

    private readonly List<HeroUnit> capturing = [];
    private float captureTime = 6;
    private float exponent = 1;
    private float castRange = 300;

    /// <summary>The outpost and its new owner.</summary>
    public static event Action<Outpost, Team>? Captured;

    public override MapObjectKind Kind => MapObjectKind.Outpost;
    public override bool PublicOwner => true;
    public override float InteractRange => castRange;

    protected override string ChannelSound => "Outpost.Channel";

    public static bool SecondTowerDown(Team team)
    {
        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building is { Kind: BuildingKind.Tower, Tier: GuardingTier, IsAlive: false } && building.Team == team)
                return true;
        }

        return team == Team.None;
    }

    public override void SimTick()
    {
        capturing.RemoveAll(static hero => !hero.IsAlive || hero.Orders.ChannelName != nameof(MapObjectKind.Outpost));
        if (capturing.Count == 0)
        {
            Progress = 0;
            return;
        }

        if (IsContested())
            return;

        Progress += SimTime.Dt / MathF.Max(MinCaptureTime, captureTime) * MathF.Pow(capturing.Count, exponent);
        foreach (var hero in capturing)
            ShowProgressTo(hero);
        if (Progress >= 1)
            FallTo(capturing[0].Team);
    }

    public override float ChannelTime(HeroUnit hero) => captureTime + ChannelMargin;

    public override CommandResult CanInteract(HeroUnit hero)
    {
        if (hero.Team == Owner)
            return CommandResult.Failed;
        return SecondTowerDown(Owner) ? CommandResult.Ok : CommandResult.NotYet;
    }

    public override void ChannelStarted(HeroUnit hero)
    {
        base.ChannelStarted(hero);
        if (!capturing.Contains(hero))
            capturing.Add(hero);
    }

    public override void Interact(HeroUnit hero)
    {
        base.Interact(hero);
        capturing.Remove(hero);
    }

    public override void InteractInterrupted(HeroUnit hero)
    {
        base.InteractInterrupted(hero);
        capturing.Remove(hero);
    }

    public override void RevealTo(Team team, List<Unit> units)
    {
        foreach (var hero in capturing)
        {
            if (team == Owner && hero.Team != team)
                units.Add(hero);
        }
    }

    protected override void OnStart()
    {
        if (Owner == Team.None)
            Owner = Position.X + Position.Z < 0 ? Team.Radiant : Team.Dire;
        if (Kind.Use() is not { } def)
            return;

        captureTime = def.Value("base_capture_time", 1);
        exponent = def.Value("ally_exponent", 1);
        castRange = def.CastRange(1);
    }

    private bool IsContested()
    {
        foreach (var hero in capturing)
        {
            if (hero.Team != capturing[0].Team)
                return true;
        }

        return false;
    }

    private void FallTo(Team team)
    {
        Progress = 0;

        // A hero who was still on the way when its own side took the outpost channels too, and has nothing to announce.
        if (team != Owner)
        {
            Owner = team;
            SimFx.Sound("Outpost.Captured", Position);
            Captured?.Invoke(this, team);
        }

        using var capturers = RentedList<HeroUnit>.CopyOf(capturing);
        capturing.Clear();
        foreach (var hero in capturers)
            hero.Orders.Stop();
    }
}
