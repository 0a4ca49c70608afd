namespace Kelvo.Sim;

// Death with its three outcomes, respawn and buyback.
public sealed partial class HeroUnit
{
    public const float BuybackCooldown = 480;

    private const float SandboxRespawnTime = 4;
    private const float ReincarnateAnimTime = 2;
    private const float MinRespawnTime = 1;

    public Vector3 SpawnPoint;
    public float RespawnAt;
    public float BuybackReadyAt;

    /// <summary>The hero is dead and will stand up where it fell.</summary>
    public bool Reincarnating;

    public float ReincarnateAnimUntil;

    private Vector3 reincarnateAt;
    private bool reincarnatedByAbility;

    public float RespawnLeft => IsAlive ? 0 : Math.Max(0, RespawnAt - SimTime.Now);

    public bool CanBuyback => !IsAlive && !Reincarnating && SimTime.Now >= BuybackReadyAt && Gold >= BuybackCost;

    public bool ReincarnationReady => ReadyReincarnation() is not null;

    /// <summary>A death now would end in a reincarnation, by an ability or by the aegis.</summary>
    public bool WouldReincarnate => ReincarnationReady || Items.Has(ItemNames.Aegis, withStash: true);

    public bool Buyback()
    {
        if (!CanBuyback)
            return false;

        SpendGold(BuybackCost);
        BuybackReadyAt = SimTime.Now + BuybackCooldown;
        Respawn(buyback: true);
        return true;
    }

    public void RespawnNow()
    {
        if (!IsAlive)
            Respawn(buyback: false);
    }

    public void Respawn(bool buyback)
    {
        bool reincarnated = Reincarnating;
        Position = Orders.SnapToGround(reincarnated ? reincarnateAt : SpawnPoint);
        if (reincarnated && !reincarnatedByAbility)
            Fx.At("particles/items_fx/aegis_respawn.qpcf", reincarnateAt);

        Reincarnating = false;
        reincarnatedByAbility = false;
        Revive();
        FindClearSpace(avoidUnits: false);
        Orders.OnRespawn();
        Fx.On(HeroEffects.Respawn, this);
        Orders.PlaySpawn();
        AnnounceRespawn();

        // The heroes that stand in the sandbox to practise on would never end it.
        if (KelvoRules.FountainProtection && !buyback && !HeroDemo.Active)
            AddModifier(new FountainInvulnerability(), this, null, -1);

        SpeechFeed.Respawn(this, reincarnated);
    }

    /// <summary>Completes a death that an ability had delayed; the delay is taken off the respawn time.</summary>
    public void FinishDeath(DamageInfo blow, float delayed)
    {
        if (!IsAlive)
            return;

        Kill(blow);
        if (!Reincarnating)
            RespawnAt = Math.Max(SimTime.Now + MinRespawnTime, RespawnAt - delayed);
    }

    protected override bool DelayDeath(DamageInfo blow)
    {
        if (WouldReincarnate)
            return false;

        using var learned = LearnedLogics();
        foreach (var logic in learned)
        {
            if (!logic.Slot.IsBroken && logic.TryDelayDeath(blow))
                return true;
        }

        return Find<WraithKingWraithDelay>()?.TryDelayDeath(blow) == true;
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        if (ReadyReincarnation() is { } ability)
        {
            BeginReincarnation(ability.Reincarnate(), byAbility: true);
            ReincarnateAnimUntil = RespawnAt + ReincarnateAnimTime;
            PlayActivity(Activities.Die, 1, null);
            AnnounceDeath(killingBlow);
        }
        else if (Items.Get(ItemNames.Aegis) is { } aegis)
        {
            Items.Remove(aegis);
            Items.Notify();
            BeginReincarnation(aegis.Def.Value("reincarnate_time", 1, this), byAbility: false);
            Fx.At("particles/items_fx/aegis_timer.qpcf", Position);
            AnnounceDeath(killingBlow);
        }
        else
        {
            DieForReal(killingBlow);
        }
    }

    private AbilityLogic? ReadyReincarnation() =>
        Abilities.Find(static slot => slot is { Level: > 0, Logic.ReincarnateReady: true })?.Logic;

    private void BeginReincarnation(float delay, bool byAbility)
    {
        Reincarnating = true;
        reincarnatedByAbility = byAbility;
        reincarnateAt = Position;
        RespawnAt = SimTime.Now + delay;
    }

    private void DieForReal(DamageInfo killingBlow)
    {
        Streak = 0;
        Deaths++;
        LoseUnreliableGold(DeathGoldCost);
        RespawnAt = SimTime.Now + (HeroDemo.Active ? SandboxRespawnTime : KelvoRules.RespawnTime(Level));
        SimFx.Sound(Def.DeathSound, Position, null);
        AnnounceDeath(killingBlow);
        DuelRules.HeroDied(this, killingBlow);
    }

    private void AnnounceDeath(DamageInfo killingBlow)
    {
        using var learned = LearnedLogics();
        foreach (var logic in learned)
        {
            if (!logic.Slot.Removed)
                logic.OnOwnerDied(killingBlow);
        }

        Items.OwnerDied(killingBlow, Reincarnating);
        SpeechFeed.Death(this, Reincarnating, reincarnatedByAbility);
    }

    private void AnnounceRespawn()
    {
        using var learned = LearnedLogics();
        foreach (var logic in learned)
        {
            if (!logic.Slot.Removed)
                logic.OnOwnerRespawned();
        }

        Items.OwnerRespawned();
    }
}
