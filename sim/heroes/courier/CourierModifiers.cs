namespace Kelvo.Sim;

/// <summary>
/// What makes a courier a courier: it gets faster with its level, never heals, ignores magic and other units, and grows wings.
/// </summary>
public sealed class CourierPassive(CourierUnit courier) : Modifier
{
    private const float SpeedPerLevel = 10;

    public override bool IsHidden => true;
    public override float MoveSpeedFlat => SpeedPerLevel * (courier.Level - 1);
    public override bool IgnoreMoveSpeedLimit => true;
    public override float HealthRestorationPct => -100;
    public override bool MagicImmune => true;
    public override bool NoUnitCollision => true;
    public override bool FlyingPathing => courier.Flying;

    public override string? ModelChange => (courier.Team, courier.Flying) switch
    {
        (Team.Dire, true) => "models/props_gameplay/donkey_dire_wings.qmdl",
        (Team.Dire, false) => "models/props_gameplay/donkey_dire.qmdl",
        (_, true) => "models/props_gameplay/donkey_wings.qmdl",
        _ => null,
    };
}

/// <summary>The courier's sprint, which loses no time in turns.</summary>
public sealed class CourierBurst : Modifier
{
    public const string Name = "courier_burst";

    public override string Icon => Name;
    public override float MoveSpeedPct { get; } = GameData.Ability(Name)?.Value("movement_speed", 1) ?? 0;
    public override bool TripleTurnSpeed => true;
}

/// <summary>The courier's moment of invulnerability.</summary>
public sealed class CourierShield : Modifier
{
    public const string Name = "courier_shield";

    public override string Icon => Name;
    public override bool Invulnerable => true;
}
