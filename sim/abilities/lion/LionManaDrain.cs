namespace Kelvo.Sim;

/// <summary>A channel that takes mana from an enemy, slowing it, or gives mana and speed to an ally.</summary>
[Ability("lion_mana_drain")]
public sealed class LionManaDrain : UnitTargetAbility
{
    private const string BeamFx = "particles/units/heroes/hero_lion/lion_spell_mana_drain.qpcf";
    private const string Mouth = "attach_mouth";

    /// <summary>The cast target first, then those that the shard adds.</summary>
    private readonly List<(Unit Unit, int Beam)> links = [];

    private float nextTick;
    private float drainEnd;
    private int sound;

    public override bool CanTargetAllies => true;
    public override string ChannelActivity => "ACT_KELVO_CAST_ABILITY_3";

    private float TickInterval => IntervalOf("tick_interval");

    public override Unit? PickTarget(Vector3 aim) => AimShape.IsAimed(aim)
        ? PickUnit(aim, CastRange, enemies: true, allies: true)
        : PickUnit(aim, CastRange) ?? PickUnit(aim, CastRange, enemies: false, allies: true);

    /// <summary>Of creeps only an enemy's is worth it, and only one that has mana. From an immune enemy nothing can be taken.</summary>
    public override bool TargetFilter(Unit target) =>
        Owner.IsEnemy(target) ? target.MaxMana > 0 && !target.IsDebuffImmune : target.LooksLikeHero;

    public override void OnChannelThink()
    {
        if (links.Count == 0 || !Holds(links[0].Unit, primary: true))
        {
            Owner.Orders.InterruptCast();
            return;
        }
        for (int i = links.Count - 1; i > 0; i--)
        {
            if (!Holds(links[i].Unit, primary: false))
                Unlink(i);
        }
        while (nextTick <= SimTime.Now && nextTick < drainEnd - 0.0001f)
        {
            nextTick += TickInterval;
            for (int i = 0; i < links.Count; i++)
                Transfer(links[i].Unit, TickInterval * V("mana_per_second"));
        }
    }

    public override void OnChannelFinish(bool interrupted) => Clear();

    protected override void CastOn(Unit target)
    {
        Clear();
        if (target == Owner || (Owner.IsEnemy(target) && Reflect(target).Hit != target))
            return;
        Link(target);
        if (Owner.HasShard)
        {
            for (int extra = Whole("shard_bonus_targets"); extra > 0 && NearestFurtherVictim() is { } victim; extra--)
                Link(victim);
            Apply<ManaDrainShard>(Owner, -1);
        }
        sound = Owner.PlaySound("Hero_Lion.ManaDrain");
        nextTick = SimTime.Now + TickInterval;
        drainEnd = SimTime.Now + V("duration");
    }

    private Unit? NearestFurtherVictim()
    {
        var nearest = new BestUnit();
        using var foes = Foes(Owner.Position, CastRange);
        foreach (var (linked, _) in links)
            foes.Remove(linked);
        foreach (var foe in foes)
        {
            bool targetable = KelvoVision.Visible(foe, Owner.Team) && Def.CanTargetEnemy(foe.Invulnerable, foe.IsDebuffImmune);
            if (targetable && foe.LooksLikeHero && TargetFilter(foe))
                nearest.Offer(foe, Owner.DistanceTo(foe));
        }
        return nearest.Unit;
    }

    private bool Holds(Unit unit, bool primary)
    {
        if (!unit.IsAlive || Owner.DistanceTo(unit) > Owner.CastRangeOf(V("break_distance"), Def))
            return false;
        return !Owner.IsEnemy(unit) || (!unit.IsDebuffImmune && !unit.Invulnerable && (primary || KelvoVision.Visible(unit, Owner.Team)));
    }

    private void Transfer(Unit unit, float mana)
    {
        if (Owner.IsEnemy(unit))
        {
            Owner.GiveMana(unit.BurnMana(mana));
            return;
        }
        float gift = MathF.Min(mana * V("ally_pct") / 100, MathF.Min(Owner.Mana, unit.MaxMana - unit.Mana));
        if (gift > 0 && Owner.SpendMana(gift))
            unit.GiveMana(gift);
    }

    private void Link(Unit unit)
    {
        bool ally = !Owner.IsEnemy(unit);
        Apply(unit, new ManaDrainEffect { Ally = ally }, V("duration"));
        var beam = Fx.At(BeamFx, unit.Position).Bind(ally ? 1 : 0, unit, Attachments.HitLocation).Bind(ally ? 0 : 1, Owner, Mouth);
        links.Add((unit, beam.Bind(2, Owner)));
    }

    private void Unlink(int index)
    {
        var (unit, beam) = links[index];
        links.RemoveAt(index);
        SimFx.Release(beam);
        unit.Find<ManaDrainEffect>(Owner)?.Destroy();
    }

    private void Clear()
    {
        while (links.Count > 0)
            Unlink(links.Count - 1);
        Fx.Silence(ref sound);
        Own<ManaDrainShard>()?.Destroy();
    }
}

/// <summary>On a unit at the far end of the drain.</summary>
public sealed class ManaDrainEffect : Modifier, IBotDangerArea
{
    public bool Ally;

    public override bool IsDebuff => !Ally;
    public override bool Revealed => !Ally;

    public override float MoveSpeedPct => Ally
        ? V("movespeed") * V("ally_pct") / 100
        : -V("movespeed") - (Parent.Mana <= 0.5f ? V("movespeed_bonus_when_empty_pct") : 0);

    public Unit DangerSource => Caster ?? Parent;
    public int DangerZones => Ally ? 0 : 1;
    public bool DangerBlockedByMagicImmune => true;

    public Vector3 DangerCenter(int zone) => DangerSource.Position;
    public float DangerRadius(int zone) => (int)V("break_distance") + 100;
    public float DangerScore(HeroUnit hero) => 0.6f - 0.3f * Maths.Clamp01((hero.Mana - 500) / 700);
    public bool DangerAppliesTo(HeroUnit hero) => hero == Parent;
}

/// <summary>The shard's protection while draining.</summary>
public sealed class ManaDrainShard : Modifier
{
    public override string EffectName => "particles/items_fx/black_king_bar_avatar.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_avatar.qpcf";
    public override float DebuffImmunityResistPct => V("magic_resist");
    public override bool DebuffImmune => true;
}
