namespace Kelvo.Sim;

/// <summary>A burst of speed during which souls are borrowed from nearby enemies.</summary>
[Ability("nevermore_frenzy")]
public sealed class NevermoreFrenzy : KitAbility
{
    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Nevermore.Frenzy");
        Apply<FrenzyBuff>(Owner, V("duration"));
    }
}

/// <summary>The frenzy's speed and its feast.</summary>
public sealed class FrenzyBuff : KitModifier
{
    private readonly HashSet<Unit> collected = [];

    public override string EffectName => "particles/items2_fx/mask_of_madness.qpcf";
    public override float AttackSpeed => V("bonus_attack_speed");
    public override float MoveSpeedPct => V("bonus_move_speed");
    public override float CastSpeedPct => V("cast_speed_pct");
    public override float ThinkInterval => IntervalOf("soul_collection_interval");

    private NevermoreNecromastery? Necromastery => (Parent as HeroUnit)?.Logic<NevermoreNecromastery>();

    public override void OnRefresh() => collected.Clear();

    public override void OnDestroy() => Necromastery?.FeastEnd(V("linger_duration"));

    public override void OnThink()
    {
        if (Necromastery is not { } necromastery)
            return;
        int picks = Math.Min(Whole("soul_collection_per_interval"), Whole("max_collection_count") - collected.Count);
        for (; picks > 0 && NextVictim() is { } victim; picks--)
        {
            collected.Add(victim);
            int souls = victim.IsHero ? Whole("soul_collection_per_hero") : Whole("soul_collection_per_creep");
            necromastery.FeastCollect(victim, souls);
        }
    }

    private Unit? NextVictim()
    {
        var best = new BestUnit();
        using var foes = Area.Foes(Parent, Parent.Position, V("soul_collection_radius"));
        foreach (var foe in foes)
        {
            if (!foe.Invulnerable && !collected.Contains(foe))
                best.Offer(foe, TargetScore.ForCast(Parent.DistanceTo(foe), foe.IsHero));
        }
        return best.Unit;
    }
}
