namespace Kelvo.Sim;

/// <summary>Charges every seven minutes; the side that holds it for a moment gets a rune of wisdom.</summary>
public sealed class WisdomShrine : ContestedObject
{
    public const int Empty = 0;
    public const int Charged = 1;
    public const float ChargeInterval = 420;

    private const float MinCountdown = 0.1f;

    private float radius = 300;
    private float countdown = 3;
    private float chargedAt;
    private float next = ChargeInterval;

    public override MapObjectKind Kind => MapObjectKind.WisdomShrine;
    public override bool PublicState => true;

    public override void SimTick()
    {
        if (KelvoVision.MatchTime >= next)
            Charge();
        if (State == Empty)
            return;

        bool rising = Contest(radius, MathF.Max(MinCountdown, countdown));
        if (rising && Progress < 1)
            KeepSound("xp_fountain.channel");
        else
            StopSound();

        if (Owner == Team.None)
            return;

        foreach (var hero in OwnersHeroes)
            ShowProgressTo(hero);
        if (rising && Progress >= 1)
            GiveTo(OwnersHeroes[SimRandom.Range(0, OwnersHeroes.Count)]);
    }

    protected override void OnStart()
    {
        if (GameData.Ability("ability_xp_fountain") is not { } def)
            return;

        radius = def.Value("radius", 1);
        countdown = def.Value("countdown_time", 1);
    }

    private void Charge()
    {
        next += ChargeInterval;
        chargedAt = KelvoVision.MatchTime;
        State = Charged;
        Progress = 0;
    }

    private void GiveTo(HeroUnit hero)
    {
        Owner = Team.None;
        State = Empty;
        Progress = 0;
        Runes.Activate(hero, RuneType.Wisdom, chargedAt);
    }
}
