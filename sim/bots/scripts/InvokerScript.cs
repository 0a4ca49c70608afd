namespace Kelvo.Sim;

/// <summary>The orb hero: keeps a useful pair of spells and the fitting orbs ready, and strikes across the map when that kills.</summary>
[BotScript("npc_kelvo_hero_invoker")]
internal sealed partial class InvokerScript : HeroScript
{
    private const string Quas = "invoker_quas";
    private const string Wex = "invoker_wex";
    private const string Exort = "invoker_exort";
    private const string ColdSnap = "invoker_cold_snap";
    private const string GhostWalk = "invoker_ghost_walk";
    private const string IceWall = "invoker_ice_wall";
    private const string Emp = "invoker_emp";
    private const string Tornado = "invoker_tornado";
    private const string Alacrity = "invoker_alacrity";
    private const string SunStrike = "invoker_sun_strike";
    private const string ForgeSpirit = "invoker_forge_spirit";
    private const string Meteor = "invoker_chaos_meteor";
    private const string Blast = "invoker_deafening_blast";

    private const float CataclysmHealthPct = 35;

    public override IEnumerable<string> HandBuild =>
    [
        Exort, Quas, Exort, Wex, Exort, Quas, Exort, Quas, Exort, Exort, Quas, Exort, Quas, Exort, Quas, Quas, Quas,
        .. Enumerable.Repeat(Wex, 7),
        "special_bonus_unique_invoker_3",
        "special_bonus_unique_invoker_5",
        "special_bonus_unique_invoker_additional_chaos_meteors",
        "special_bonus_unique_invoker_2",
    ];

    public override string ScepterPick => Exort;
    public override string ShardPick => SunStrike;

    /// <summary>Any spell would end the ghost walk.</summary>
    private bool Hidden => Me.Find<InvokerGhostWalkBuff>() is not null;

    public override bool Think(HeroUnit? enemy)
    {
        if (Hub is not { } hub || Hidden)
            return false;

        if (SunStrikeKill() || Cataclysm())
            return true;

        bool flee = Me.HealthPct < (Brain.Mode == BotMode.Retreat ? 90 : 30);
        if (enemy is null && !flee)
            PreInvoke(hub);

        Stance(hub, WantedOrb(enemy, flee));
        return false;
    }

    private static (string? First, string? Second) PreferredPair(int quas, int wex, int exort) => (quas, wex, exort) switch
    {
        ( >= 3, >= 3, _) => (Tornado, exort >= 3 ? Meteor : Emp),
        (_, >= 1, >= 4) => (SunStrike, Meteor),
        ( >= 1, _, >= 1) => (ColdSnap, ForgeSpirit),
        (_, _, >= 1) => (SunStrike, null),
        (_, >= 1, _) => (Emp, null),
        ( >= 1, _, _) => (ColdSnap, null),
        _ => (null, null),
    };

    private bool SunStrikeKill()
    {
        if (!CanUse(SunStrike))
            return false;

        float seconds = Delay(SunStrike, "delay");
        foreach (var enemy in UnitCensus.Heroes)
        {
            if (!Brain.IsVisibleEnemy(enemy) || enemy.Invulnerable)
                continue;

            float healthThen = enemy.Health + (seconds * (enemy.HealthRegen - BotBrain.IncomingDps(enemy)));
            var point = Lead(enemy, seconds);
            if (ValueOf(SunStrike, "damage") >= healthThen
                && ValueOf(SunStrike, "damage") / Math.Max(1, EnemiesNear(point, ValueOf(SunStrike, "area_of_effect"))) >= healthThen
                && Use(SunStrike, point: point))
            {
                return true;
            }
        }

        return false;
    }

    private bool Cataclysm()
    {
        if (Spell(SunStrike)?.Logic is not InvokerSunStrike { HasCataclysm: true })
            return false;

        int weak = 0;
        foreach (var enemy in UnitCensus.Heroes)
            weak += Brain.IsVisibleEnemy(enemy) && !enemy.Invulnerable && enemy.HealthPct < CataclysmHealthPct ? 1 : 0;

        return weak >= 2 && Prepare(SunStrike) is { } spell && Cast(new BotOrder(spell, Point: Me.Position) { Alternative = true });
    }

    /// <summary>One spell in each think, the second of the pair first, so that the first ends up as the newest.</summary>
    private void PreInvoke(InvokerInvoke hub)
    {
        var (first, second) = PreferredPair(hub.OrbLevel('Q'), hub.OrbLevel('W'), hub.OrbLevel('E'));
        bool roomForBoth = hub.Capacity > 1;
        if (roomForBoth && IsMissing(second))
            Invoke(second!);
        else if (IsMissing(first))
            Invoke(first!);

        bool IsMissing(string? name) => name is not null && Knows(name) && !hub.IsInvoked(Spell(name));
    }

    private char WantedOrb(HeroUnit? enemy, bool flee)
    {
        bool chasing = enemy is not null && BotBrain.Attacks(Me, enemy) && !Me.Reaches(enemy);
        if (flee || chasing)
            return 'W';

        return enemy is null && Me.HealthPct < 60 ? 'Q' : 'E';
    }

    private void Stance(InvokerInvoke hub, char wanted)
    {
        if (hub.OrbLevel(wanted) == 0)
        {
            foreach (char letter in "EQW")
                wanted = hub.OrbLevel(letter) > hub.OrbLevel(wanted) ? letter : wanted;
        }

        if (hub.OrbLevel(wanted) > 0 && !Me.IsStunned && !Me.IsSilenced)
            SetOrbs(hub, [wanted, wanted, wanted]);
    }
}
