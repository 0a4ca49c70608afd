namespace Kelvo.Sim;

/// <summary>A ring of spirits that nick creeps and burst on heroes. While it lasts two toggles draw it in or let it out.</summary>
[Ability("wisp_spirits")]
public sealed class WispSpirits : KitAbility
{
    public const string In = "wisp_spirits_in";
    public const string Out = "wisp_spirits_out";

    /// <summary>−1 while the ring is drawn in, 1 while it is let out.</summary>
    public int Dir => (Owner.Ability(Out)?.Toggled == true ? 1 : 0) - (Owner.Ability(In)?.Toggled == true ? 1 : 0);

    public override void OnSpellStart()
    {
        Own<WispSpiritsModifier>()?.Destroy();
        Apply<WispSpiritsModifier>(Owner, Owner.HasScepter ? -1 : V("AbilityDuration"));
    }

    public override void OnRemoved() => Own<WispSpiritsModifier>()?.Destroy();

    public void ShowToggles(bool shown)
    {
        Reset(Owner.Ability(In));
        Reset(Owner.Ability(Out));
        Slot.ShowCompanion(Owner.Ability(In), shown);
        // The second toggle comes behind the other buttons, so that none of them moves away under the thumb.
        Owner.Ability(Out)?.ShownOverride = shown ? true : null;
    }

    private void Reset(AbilitySlot? toggle)
    {
        toggle?.RaiseTo(Slot.ValueLevel);
        toggle?.SwitchOff();
    }
}

/// <summary>One of the two toggles; switching it on switches the other off.</summary>
[Ability(WispSpirits.In, -1)]
[Ability(WispSpirits.Out, 1)]
public sealed class WispSpiritsToggle(int dir) : KitAbility
{
    public override void OnToggle(bool on)
    {
        if (on)
            Owner.Ability(dir < 0 ? WispSpirits.Out : WispSpirits.In)?.SwitchOff();
    }
}

/// <summary>The ring. Each spirit keeps its place on it; with the scepter one that has burst comes back.</summary>
public sealed class WispSpiritsModifier : KitModifier
{
    private const string ExplodeFx = "particles/units/heroes/hero_wisp/wisp_guardian_explosion.qpcf";
    private const string CreepFx = "particles/units/heroes/hero_wisp/wisp_guardian_explosion_small.qpcf";
    private const float Height = 92;

    // Seconds for one turn; from two spirits on each makes it slower.
    private const float BaseRevolution = 1.85f;
    private const float PerSpirit = 0.17f;

    private const float CreepRehit = 2;

    private readonly List<Spirit> spirits = [];
    private float degrees;
    private float nextSpawn;

    private enum SpiritState
    {
        Waiting,
        Orbiting,
        Spent,
    }

    public float Radius { get; private set; }
    public override float ThinkInterval => SimTime.Dt;

    private bool Scepter => Parent is HeroUnit { HasScepter: true };

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated()
    {
        Radius = V("default_radius");
        for (int i = (int)V("spirit_amount"); i > 0; i--)
            spirits.Add(new Spirit());
        Logic<WispSpirits>().ShowToggles(true);
        Parent.PlaySound("Hero_Wisp.Spirits.Cast");
        LoopSound("Hero_Wisp.Spirits.Loop");
        OnThink();
    }

    public override void OnThink()
    {
        if (!Scepter && spirits.TrueForAll(static spirit => spirit.State == SpiritState.Spent))
        {
            Destroy();
            return;
        }
        int orbiting = ReleaseSpirits();
        degrees += 360 * SimTime.Dt / (orbiting < 2 ? BaseRevolution : BaseRevolution + PerSpirit * orbiting);
        float wanted = Radius + Logic<WispSpirits>().Dir * V("spirit_movement_rate") * SimTime.Dt;
        Radius = MathF.Max(V("min_range"), MathF.Min(wanted, V("max_range")));

        // A burst may come back and kill the hero, which ends the ring.
        for (int i = 0; i < spirits.Count && IsAttached; i++)
        {
            var ground = new Course(Parent.Position, Kit.Bearing(degrees - 360f * i / spirits.Count)).At(Radius);
            if (spirits[i].State == SpiritState.Orbiting)
                Fly(spirits[i], KelvoUnits.Above(KelvoHeight.Snap(ground), Height));
        }
    }

    public override void OnDestroy()
    {
        foreach (var spirit in spirits)
            spirit.Retire(atOnce: false);
        Logic<WispSpirits>().ShowToggles(false);
    }

    /// <summary>Starts the waiting spirits that are due, and counts those in orbit.</summary>
    private int ReleaseSpirits()
    {
        int orbiting = 0;
        foreach (var spirit in spirits)
        {
            if (spirit.State == SpiritState.Waiting && SimTime.Now >= nextSpawn)
            {
                spirit.State = SpiritState.Orbiting;
                nextSpawn = SimTime.Now + V("spirit_spawn_time");
            }
            if (spirit.State == SpiritState.Orbiting)
                orbiting++;
        }
        return orbiting;
    }

    private void Fly(Spirit spirit, Vector3 point)
    {
        spirit.Unit ??= WispSpiritUnit.Spawn(Ability!.Owner!, point);
        spirit.Unit?.Position = point;
        using var touched = Kit.FindableFoes(Parent, point, V("hero_hit_radius"));
        if (touched.Exists(static unit => unit is HeroUnit))
            Explode(spirit, point);
        else
            HitCreeps(spirit, point);
    }

    private void Explode(Spirit spirit, Vector3 point)
    {
        spirit.Retire(atOnce: true);
        spirit.State = Scepter ? SpiritState.Waiting : SpiritState.Spent;
        using var foes = Kit.FindableFoes(Parent, point, V("explode_radius"));
        foreach (var foe in foes)
        {
            if (Damage(foe, V("hero_damage"), DamageType.Magical) > 0 && foe.IsHero)
                foe.PlaySound("Hero_Wisp.Spirits.Target");
            if (V("scepter_slow_duration") is > 0 and var slow)
                Apply<WispSpiritsSlow>(foe, slow);
            Fx.On(WispFx.Hit, foe, Attachments.HitLocation);
        }
        Fx.Ring(ExplodeFx, point, V("explode_radius"));
    }

    private void HitCreeps(Spirit spirit, Vector3 point)
    {
        foreach (var (unit, time) in spirit.Nicked)
        {
            if (time < SimTime.Now - CreepRehit)
                spirit.Nicked.Remove(unit);
        }
        using var foes = Kit.FindableFoes(Parent, point, V("hit_radius"));
        foreach (var foe in foes)
        {
            if (foe is HeroUnit || !spirit.Nicked.TryAdd(foe, SimTime.Now))
                continue;
            Damage(foe, V("creep_damage"), DamageType.Magical);
            Fx.On(CreepFx, foe);
            foe.PlaySound("Hero_Wisp.Spirits.TargetCreep");
        }
    }

    private sealed class Spirit
    {
        public readonly Dictionary<Unit, float> Nicked = [];
        public SpiritState State;
        public WispSpiritUnit? Unit;

        public void Retire(bool atOnce)
        {
            Unit?.Vanish(atOnce);
            Unit = null;
            Nicked.Clear();
        }
    }
}

/// <summary>The slow of a burst, with the scepter.</summary>
public sealed class WispSpiritsSlow : KitDebuff
{
    public override string EffectName => WispFx.Slow;
    public override float MoveSpeedPct => -V("scepter_slow_pct");
}
