namespace Kelvo.Sim;

/// <summary>Every enemy hurt by a spell adds a stack of speed; all stacks share one timer.</summary>
[Ability("lina_fiery_soul")]
public sealed class LinaFierySoul : KitAbility
{
    /// <summary>The flat damage that the hero's spells gain from her stacks.</summary>
    public static float SpellDamageBonus(HeroUnit hero) =>
        hero.Find<FierySoulStacks>() is { IsBroken: false } soul ? soul.Stacks * (int)soul.V("bonus_spell_damage") : 0;

    /// <summary>Whether the damage comes from an active ability or item of the hero and hits an enemy.</summary>
    public static bool IsSpellHit(HeroUnit hero, Unit target, in DamageInfo d) =>
        d.Attacker == hero && !d.IsAttack && d.Ability is { Passive: false } slot && slot.Owner == hero && hero.IsEnemy(target);

    public void FillStacks() => AddStacks(Whole("fiery_soul_max_stacks"));

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    protected override void KeepPassives() => Keep<FierySoulStacks>();

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (IsSpellHit(Owner, target, d))
            AddStacks(1);
    }

    private void AddStacks(int count)
    {
        if (Level < 1 || !Owner.IsAlive || Keep<FierySoulStacks>() is not { } soul)
            return;
        soul.StartTime = SimTime.Now;
        soul.SetDuration(V("fiery_soul_stack_duration"));
        soul.Stacks = Math.Min(soul.Stacks + count, Whole("fiery_soul_max_stacks"));
        soul.UpdateFx();
    }
}

/// <summary>The stacks, together with those a supercharge lends. When its time is up it empties instead of expiring.</summary>
public sealed class FierySoulStacks : KitCounter
{
    private const string FlamesFx = "particles/units/heroes/hero_lina/lina_fiery_soul.qpcf";

    public override float ThinkInterval => SimTime.Dt;
    public override float AttackSpeed => V("fiery_soul_attack_speed_bonus") * Heat;
    public override float MoveSpeedPct => V("fiery_soul_move_speed_bonus") * Heat;
    public override float MagicResistPct => V("fiery_soul_magic_resist") * Heat;

    private float Heat => Stacks + (Parent.Find<LinaSupercharge>()?.Extra ?? 0);

    public override void OnCreated()
    {
        Effect = Fx.On(FlamesFx, Parent);
        UpdateFx();
    }

    public override void OnThink()
    {
        if (!Expired)
            return;
        Stacks = 0;
        SetDuration(-1);
        UpdateFx();
    }

    public void UpdateFx() => new Fx(Effect).Value(1, Heat);
}
