namespace Kelvo.Sim;

/// <summary>Agility and speed build up while the hero goes unhurt, and are lost shortly after a hit.</summary>
[Ability("juggernaut_bladeform")]
public sealed class JuggernautBladeform : KitAbility
{
    private float nextStack;
    private float? dropAt;

    public override void Think()
    {
        if (Keep<BladeformStacks>() is not { } form)
            return;
        if (SimTime.Now >= dropAt)
        {
            dropAt = null;
            form.Stacks = 0;
        }
        if (dropAt is null && SimTime.Now >= nextStack)
        {
            nextStack = SimTime.Now + V("stack_gain_time");
            if (form.Stacks < V("max_stacks"))
                form.Stacks++;
        }
        form.Show(form.Stacks);
    }

    public override void OnOwnerDied(DamageInfo killingBlow) => Own<BladeformStacks>()?.Show(0);

    protected override void Subscribe()
    {
        // Not through ListenDamaged: a hit costs the stacks also in a break.
        Unit.AnyDamaged += OnAnyDamaged;
        AtRemoval(() => Unit.AnyDamaged -= OnAnyDamaged);
    }

    protected override void KeepPassives() => Keep<BladeformStacks>();

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (target != Owner || amount <= 0 || d.Attacker == Owner)
            return;
        nextStack = SimTime.Now + V("stack_gain_time");
        if (Own<BladeformStacks>() is { Stacks: > 0 })
            dropAt = SimTime.Now + V("linger_duration");
    }
}

/// <summary>The stacks and their glow.</summary>
public sealed class BladeformStacks : KitCounter
{
    private const string BoostFx = "particles/units/heroes/hero_juggernaut/jugg_agility_boost.qpcf";

    private int shown;

    public override bool IsHidden => Stacks == 0;
    public override float MoveSpeedPct => V("movement_speed_pct_per_stack") * Stacks;
    public override float Agi => Parent is HeroUnit hero ? MathF.Floor(hero.BaseAgi * V("agi_bonus_pct_per_stack") * Stacks / 100) : 0;

    public void Show(int stacks)
    {
        if (stacks == shown)
            return;
        shown = stacks;
        if (stacks == 0)
            Fx.Release(ref Effect);
        else if (Effect == 0)
            Effect = Fx.On(BoostFx, Parent, Attachments.HitLocation);
        new Fx(Effect).Value(1, stacks / MathF.Max(1, V("max_stacks")));
    }
}
