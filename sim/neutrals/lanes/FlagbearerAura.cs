namespace Kelvo.Sim;

/// <summary>The flagbearer strengthens the creeps around it, and its fall pays every enemy hero nearby.</summary>
public sealed class FlagbearerAura(AbilityDef def) : CreepTrait(def)
{
    public const float RewardRadius = 1500;
    public const float AuraInterval = 0.25f;

    private const float Linger = 0.5f;
    private const float MessageHeight = 96;
    private const string CoinsFx = "particles/units/heroes/hero_alchemist/alchemist_lasthit_coins.qpcf";
    private const string MsgFx = "particles/units/heroes/hero_alchemist/alchemist_lasthit_msg_gold.qpcf";

    private static readonly Vector3 MessageColor = new(255, 200, 33);

    public int Gold;

    public int BonusXp => Maths.RoundEven(Value("bonus_xp"));
    public override float ThinkInterval => AuraInterval;

    public override void OnCreated()
    {
        Gold = Maths.RoundEven(SimRandom.Range(Parent.BountyGoldMin, Parent.BountyGoldMax)) + Maths.RoundEven(Value("bonus_gold"));
        ListenDied(OnDied);
    }

    public override void OnThink()
    {
        using var near = RentedList<Unit>.Rent();
        Unit.InRadius(Parent.Position, Value("radius"), near);
        foreach (var unit in near)
        {
            if (unit.Team != Parent.Team || !CreepPassives.CreepType(unit))
                continue;

            if (unit.Find<FlagbearerAuraEffect>(Parent) is { } effect)
            {
                effect.Refresh(Linger);
            }
            else
            {
                unit.AddModifier(new FlagbearerAuraEffect(Def), Parent, null, Linger);
            }
        }
    }

    private void OnDied(Unit victim, DamageInfo blow)
    {
        if (victim != Parent || (blow.Attacker is HeroUnit killer && killer.Team == Parent.Team))
            return;

        var summoner = blow.Attacker is null or HeroUnit ? null : Rewards.Credit(blow.Attacker);
        for (int i = 0; i < Unit.All.Count; i++)
        {
            if (Unit.All[i] is HeroUnit hero && Parent.IsEnemy(hero)
                && (hero == summoner || (hero.IsAlive && hero.WithinRadius(Parent.Position, RewardRadius))))
            {
                Pay(hero);
            }
        }
    }

    private void Pay(HeroUnit hero)
    {
        hero.AddGold(Gold);
        SimFx.Sound("General.Coins", hero.Position, hero, hero.Team);
        Fx.At(CoinsFx, hero.Position, onlyTeam: hero.Team).Point(1, hero.Position);
        Fx.At(MsgFx, KelvoUnits.Above(hero.Position, MessageHeight), onlyTeam: hero.Team)
            .Value(1, 0, Gold, -1)
            .Value(2, 1, MathF.Floor(MathF.Log10(Math.Max(1, Gold))) + 2)
            .Value(3, MessageColor);
    }
}

/// <summary>What a creep near a flagbearer gains; the magic resistance grows as the match goes on.</summary>
public sealed class FlagbearerAuraEffect(AbilityDef def) : Modifier
{
    public const string AbilityName = "flagbearer_creep_aura_effect";

    private const float GrowthInterval = 450;

    public override string? Icon => AbilityName;
    public override float HealthRegen { get; } = def.Value("bonus_health_regen", 1);

    public override float MagicResistPct => def.Value("bonus_magic_resistance_per_interval", 1)
        * MathF.Min(MathF.Floor(MathF.Max(0, KelvoVision.MatchTime) / GrowthInterval), MathF.Round(def.Value("maximum_intervals", 1)));
}
