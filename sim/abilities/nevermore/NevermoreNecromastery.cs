namespace Kelvo.Sim;

/// <summary>Kills yield souls, and souls attack damage. A frenzy borrows more from the living; death sets a share free.</summary>
[Ability("nevermore_necromastery")]
public sealed class NevermoreNecromastery : KitAbility
{
    private const string SoulFx = "particles/units/heroes/hero_nevermore/nevermore_necro_souls.qpcf";
    private const string HeroSoulFx = "particles/units/heroes/hero_nevermore/nevermore_necro_souls_hero.qpcf";

    /// <summary>The souls kept for good.</summary>
    public int Souls;

    private readonly Dictionary<Unit, int> feast = [];
    private int feastTotal;

    /// <summary>Borrowed souls whose owners died during the frenzy, waiting to be kept.</summary>
    private int lingering;

    private float lingerEnd;

    public int TotalSouls => Souls + feastTotal + lingering;
    public int MaxSouls => Whole("necromastery_max_souls");
    public override int Counter => TotalSouls;

    public static int SoulsOf(HeroUnit hero) => hero.Logic<NevermoreNecromastery>()?.TotalSouls ?? 0;

    public void FeastCollect(Unit source, int souls)
    {
        if (!feast.TryAdd(source, souls))
            return;
        feastTotal += souls;
        FlySoul(SoulFx, source);
    }

    public void FeastEnd(float lingerTime)
    {
        foreach (var (source, souls) in feast)
        {
            if (!source.IsAlive)
                lingering += souls;
        }
        feast.Clear();
        feastTotal = 0;
        lingerEnd = SimTime.Now + lingerTime;
    }

    public override void Think()
    {
        if (lingering > 0 && SimTime.Now >= lingerEnd)
        {
            Gain(lingering);
            lingering = 0;
        }
        Keep<NecromasterySouls>()?.Show(TotalSouls);
    }

    public override void OnOwnerDied(DamageInfo killingBlow)
    {
        Souls = (int)(V("necromastery_soul_release") * Math.Min(TotalSouls, MaxSouls) + 0.001f);
        feast.Clear();
        feastTotal = 0;
        lingering = 0;
        Keep<NecromasterySouls>()?.Show(Souls);
    }

    protected override void Subscribe() => ListenDied(OnAnyDied);

    protected override void KeepPassives() => Keep<NecromasterySouls>();

    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (blow.Attacker != Owner || !Owner.IsAlive || !Kit.IsCreature(victim))
            return;
        Gain(victim.IsHero ? Whole("souls_per_hero_kill") : Whole("souls_per_kill"));
        FlySoul(victim.IsHero ? HeroSoulFx : SoulFx, victim);
    }

    private void Gain(int souls) => Souls = Math.Min(Souls + souls, MaxSouls);

    private void FlySoul(string particle, Unit from) => Fx.From(particle, from).Bind(1, Owner, Attachments.HitLocation);
}

/// <summary>The attack damage from souls. It owns the effect that shows them, so that ends with the ability.</summary>
public sealed class NecromasterySouls : KitCounter
{
    private const string SoulsFx = "particles/units/heroes/hero_nevermore/nevermore_souls.qpcf";

    public override float BonusDamage => V("necromastery_damage_per_soul") * Logic<NevermoreNecromastery>().TotalSouls;

    public void Show(int souls)
    {
        bool changed = Effect == 0 || souls != Stacks;
        Stacks = souls;
        if (!Parent.IsAlive)
            Fx.Release(ref Effect);
        else if (Effect == 0)
            Effect = Fx.From(SoulsFx, Parent).Bind(1, Parent);
        if (changed)
            new Fx(Effect).Value(4, souls, souls / 2);
    }
}
