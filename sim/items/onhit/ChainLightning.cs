namespace Kelvo.Sim;

/// <summary>A chance that an attack cannot miss and starts a lightning that jumps from enemy to enemy.</summary>
[PassiveItem("item_maelstrom", false)]
public sealed class ChainLightningPassive(bool greater) : ProcPassive
{
    private float readyAt;

    public override void OnAttackStart(AttackRecord r)
    {
        if (!IsIllusion && IsEnemyFighter(r.Target) && !r.Target.IsMagicImmune && Claim(r, ProcFlags.ChainLightning)
            && SimTime.Now >= readyAt
            && Roll("chain_chance", greater ? ItemRoll.GreaterChainLightning : ItemRoll.ChainLightning))
        {
            readyAt = SimTime.Now + V("chain_cooldown");
            Procs.Add(r.Id);
            r.CannotMiss |= !r.Target.IsDebuffImmune;
        }
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (Procs.Take(r.Id) && GoodTarget(r.Target))
            Parent.AddModifier(new ChainLightning(r.Target, greater), Parent, Ability, -1);
    }
}

/// <summary>One lightning on its way; it sits on the attacker until its last strike.</summary>
public sealed class ChainLightning(Unit first, bool greater) : ItemMarker
{
    public const string Particle = "particles/items_fx/chain_lightning.qpcf";

    private const float StartHeight = 100;
    private const float DefaultDelay = 0.25f;

    private readonly List<Unit> struck = [];
    private Vector3 last;

    public override bool AllowMultiple => true;
    public override float ThinkInterval => V("chain_delay") is > 0 and var delay ? delay : DefaultDelay;

    public override void OnCreated()
    {
        last = Parent.Position;
        Strike(first, greater ? null : "Item.Maelstrom.Chain_Lightning");
    }

    public override void OnThink()
    {
        if (struck.Count < Whole("chain_strikes") && NextVictim() is { } victim)
        {
            Strike(victim, "Item.Maelstrom.Chain_Lightning.Jump");
        }
        else
        {
            Destroy();
        }
    }

    private Unit? NextVictim()
    {
        using var near = Area.Vulnerable(Parent, last, V("chain_radius"));
        var best = new BestUnit();
        foreach (var unit in near)
        {
            if (!struck.Contains(unit) && KelvoVision.Visible(unit, Parent.Team))
                best.Offer(unit, Vector3.DistanceSquared(unit.Position, last));
        }

        return best.Unit;
    }

    private void Strike(Unit victim, string? sound)
    {
        float damage = V("chain_damage");
        if (greater)
        {
            damage += V("chain_damage_per_charge") * (Item?.Charges ?? 0);
            damage *= victim is IllusionUnit ? V("illusion_multiplier_pct") / 100 : 1;
        }

        Fx.Towards(Particle, KelvoUnits.Above(last, StartHeight), victim);
        victim.PlaySound(sound);
        last = victim.Position;
        struck.Add(victim);
        Damage(victim, damage, DamageType.Magical);
    }
}
