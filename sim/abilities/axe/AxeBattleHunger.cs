namespace Kelvo.Sim;

/// <summary>Hurts an enemy until it kills something, and slows it while it runs away.</summary>
[Ability("axe_battle_hunger")]
public sealed class AxeBattleHunger : UnitTargetAbility
{
    private const string CastFx = "particles/units/heroes/hero_axe/axe_battle_hunger_cast.qpcf";

    private Pulse pulse = new(0.25f);

    public override bool TargetFilter(Unit target) => !target.IsDebuffImmune;

    public override void OnPhaseStart() => Fx.On(CastFx, Owner).Bind(0, Owner, Attachments.Attack1);

    public void Afflict(Unit victim, Unit source)
    {
        if (Level < 1 || !victim.IsAlive || victim.IsDebuffImmune || victim is BuildingUnit)
            return;
        Apply(victim, new BattleHungerDebuff { Stack = V("should_stack") > 0 }, V("duration"), source);
        victim.PlaySound("Hero_Axe.Battle_Hunger");
    }

    public override void Think()
    {
        if (!pulse.IsDue() || V("speed_bonus") <= 0)
            return;
        int hungers = 0;
        foreach (var unit in Unit.All)
            hungers += unit.Count<BattleHungerDebuff>(Owner);
        Keep<AxeHungerSpeed>()?.Stacks = hungers;
    }

    protected override void CastOn(Unit target)
    {
        var (victim, source) = Reflect(target);
        Afflict(victim, source);
    }
}

/// <summary>The hunger on its victim.</summary>
public sealed class BattleHungerDebuff : KitDebuff
{
    public bool Stack;

    public override string EffectName => "particles/units/heroes/hero_axe/axe_battle_hunger.qpcf";
    public override bool EffectOverhead => true;
    public override string StatusEffect => "particles/status_fx/status_effect_battle_hunger.qpcf";
    public override int StatusEffectPriority => 16;
    public override bool AllowMultiple => Stack;
    public override float ThinkInterval => 0.5f;
    public override float MoveSpeedPct => FacesAway ? -V("slow") : 0;

    private bool FacesAway =>
        Caster is not null && Vector3.Dot(Kit.Direction(Caster.Position - Parent.Position, default), Parent.Object.Forward) < 0;

    public override void OnCreated()
    {
        ListenDied(OnAnyDied);
        OnThink();
    }

    public override void OnThink() => Damage(Parent, V("damage_per_second") * ThinkInterval, DamageType.Pure);

    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (blow.Attacker == Parent && victim != Parent)
            Destroy();
    }
}

/// <summary>Speed for every hunger that is running.</summary>
public sealed class AxeHungerSpeed : Modifier
{
    public override bool IsHidden => Stacks == 0;
    public override float MoveSpeedPct => V("speed_bonus") * Stacks;
}
