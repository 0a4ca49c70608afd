namespace Kelvo.Sim;

/// <summary>Debuffs last longer while an enemy hero he helped to kill is dead, and spells hurt more after his own return.</summary>
[Ability("lion_to_hell_and_back")]
public sealed class LionToHellAndBack : KitAbility
{
    private const float WitnessRadius = 1300;

    private readonly Dictionary<Unit, float> lastHit = [];
    private readonly List<Unit> dead = [];

    public override void Think()
    {
        if (dead.RemoveAll(static hero => hero.IsAlive || !Exists(hero)) > 0 && dead.Count == 0)
            Own<HellDebuffAmp>()?.Destroy();
    }

    public override void OnOwnerRespawned() => Apply<HellSpellAmp>(Owner, V("duration"));

    protected override void Subscribe()
    {
        ListenDamaged(OnAnyDamaged);
        ListenDied(OnAnyDied);
    }

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (target is HeroUnit && Rewards.Credit(d.Attacker) == Owner)
            lastHit[target] = SimTime.Now;
    }

    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (victim is not HeroUnit { WouldReincarnate: false } || !Owner.IsEnemy(victim))
            return;
        bool involved = Rewards.Credit(blow.Attacker) == Owner
            || (lastHit.TryGetValue(victim, out float hitAt) && SimTime.Now - hitAt <= V("damage_window"))
            || (Owner.IsAlive && Owner.DistanceTo(victim) <= WitnessRadius);
        if (!involved)
            return;
        dead.Add(victim);
        Keep<HellDebuffAmp>();
        Own<HellSpellAmp>()?.Destroy();
    }
}

/// <summary>Longer debuffs.</summary>
public sealed class HellDebuffAmp : KitCounter
{
    public override float DebuffAmpPct => V("debuff_amp");
}

/// <summary>Stronger spells.</summary>
public sealed class HellSpellAmp : Modifier
{
    public override string EffectName => "particles/units/heroes/hero_lion/lion_hellandback_buff.qpcf";
    public override float SpellAmpPct => Ability!.IsBroken ? 0 : V("spell_amp");
}
