namespace Kelvo.Sim;

/// <summary>The hero stands up again where he fell and slows the enemies around. Casting it dies on purpose.</summary>
[Ability("skeleton_king_reincarnation")]
public sealed class WraithKingReincarnation : KitAbility
{
    private const string GraveFx = "particles/units/heroes/hero_skeletonking/wraith_king_reincarnate.qpcf";
    private const float GraveFxLead = 0.2f;
    private const float SkeletonSpawnInterval = 0.2f;

    /// <summary>A wraith form is ending, in a death from which there is no coming back.</summary>
    public bool EndingWraith;

    private bool pending;

    public override bool CanCast => ReincarnateReady;
    public override bool NeedsTarget => true;

    public override bool ReincarnateReady =>
        Level > 0 && !EndingWraith && Slot.CooldownLeft <= 0 && Slot.Affordable && Owner.Find<WraithForm>() is null;

    public override Unit PickTarget(Vector3 aim) => Owner;

    /// <summary>Nobody else's shields may stop his death, or die it in his place.</summary>
    public override bool TargetFilter(Unit target) => target == Owner;

    // The death pays, so the cast gives back what it took.
    public override void OnSpellStart()
    {
        Owner.GiveMana(Slot.ManaCost);
        Slot.EndCooldown();
        Owner.TakeDamage(DamageInfo.Fatal(Owner, Slot));
    }

    public override float Reincarnate()
    {
        Owner.SpendMana(Slot.ManaCost);
        Slot.StartCooldown(Slot.CooldownTotal);
        pending = true;
        float delay = V("reincarnate_time");
        Fx.From(GraveFx, Owner, null).Value(1, delay - GraveFxLead);
        Sound("Hero_SkeletonKing.Reincarnate", Owner.Position);
        HauntEnemies();
        return delay;
    }

    public override void OnOwnerRespawned()
    {
        if (pending)
            Owner.PlaySound("Hero_SkeletonKing.Reincarnate.Stinger");
        pending = false;
    }

    private void HauntEnemies()
    {
        var blast = V("trigger_wraithfire_blast") > 0 ? Owner.Logic<WraithKingHellfireBlast>() : null;
        int skeletons = Whole("shard_skeleton_count");
        using var foes = Foes(Owner.Position, V("slow_radius"));
        foreach (var foe in foes)
        {
            if (blast is { Level: > 0 })
                blast.Blast(foe);
            else if (!foe.IsDebuffImmune)
                Apply<ReincarnateSlow>(foe, V("slow_duration"));
            for (int i = 1; foe.IsHero && i <= skeletons; i++)
                SimDelay.After(SkeletonSpawnInterval * i, () => RaiseSkeletonBeside(foe));
        }
    }

    private void RaiseSkeletonBeside(Unit foe)
    {
        if (!HasCaster || !foe.IsAlive)
            return;
        SkeletonUnit.Spawn(Owner, Owner.Ability(WraithKingBoneGuard.Name), foe.Position, foe)?.PlaySound("n_creep_TrollWarlord.RaiseDead");
    }
}

/// <summary>The chill of the grave.</summary>
public sealed class ReincarnateSlow : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_skeletonking/wraith_king_reincarnate_slow_debuff.qpcf";
    public override float MoveSpeedPct => V("movespeed");
    public override float AttackSpeed => V("attackslow");
}
