namespace Kelvo.Sim;

/// <summary>Throws a hook that drags back the first unit or rune in its way.</summary>
[Ability("pudge_meat_hook")]
public sealed class PudgeMeatHook : KitAbility
{
    private const string ImpactFx = "particles/units/heroes/hero_pudge/pudge_meathook_impact.qpcf";

    /// <summary>What the hero's line after a throw is about.</summary>
    public enum Catch
    {
        AlliedHero = -1,
        Nothing = 0,
        EnemyHero = 1,
        OtherUnit = 2,
        Rune = 4,
    }

    public override AimShape Aim => new(AimKind.Direction, CastRange, V("hook_width"));
    public override float TapRange => CastRange;
    public override string CastActivity => "ACT_KELVO_OVERRIDE_ABILITY_1";
    public override float HoldSeconds => CastRangeFor(null) / V("hook_speed") * V("self_stun_duration_percent") / 100;

    public override void OnSpellStart() =>
        Leave(new MeatHookChain(this, new Course(Owner.Position, Kit.Direction(AimVector, Facing))), Owner.Position);

    public void Hit(Unit unit)
    {
        SimFx.Sound(PersonaSwap.Sound(Owner, "Hero_Pudge.AttackHookImpact"), unit.Position);
        SimFx.Sound(PersonaSwap.Sound(Owner, "Hero_Pudge.Hook.Landed"), Owner.Position);
        if (Owner.IsEnemy(unit))
            Wound(unit);
        else if (Owner.HasShard)
            Slot.ReduceCooldown(Slot.CooldownLeft * V("cooldown_reduction_pct_allied_hook") / 100);
        SpeakHooked(CatchOf(unit));
    }

    public void SpeakHooked(Catch what) => Announce("hookedtarget", (int)what);

    private Catch CatchOf(Unit unit)
    {
        if (!unit.LooksLikeHero)
            return Catch.OtherUnit;
        return unit.Team == Owner.Team ? Catch.AlliedHero : Catch.EnemyHero;
    }

    private void Wound(Unit enemy)
    {
        Fx.From(ImpactFx, enemy);
        KelvoVision.Reveal(enemy.Position, V("vision_radius"), V("vision_duration"), Owner.Team);
        enemy.Orders.BreakChannel();
        enemy.TakeDamage(enemy.IsHero ? new DamageInfo(Owner, Slot, V("damage"), DamageType.Pure) : DamageInfo.Fatal(Owner, Slot));
    }
}

/// <summary>Holds the thrower still for part of the hook's way out.</summary>
public sealed class HookFollowthrough : Modifier
{
    public override bool IsHidden => true;
    public override bool Stunned => true;
    public override bool KeepsActivity => true;
}

/// <summary>On a unit that is being dragged.</summary>
public sealed class HookedModifier : KitDebuff
{
    public override bool Stunned => true;
    public override bool PiercesDebuffImmunity => true;
}
