namespace Kelvo.Sim;

/// <summary>The hero turns invisible until he acts, and chills the enemies around him.</summary>
[Ability("invoker_ghost_walk")]
public sealed class InvokerGhostWalk : InvokerSpell
{
    private const string FadeFx = "particles/units/heroes/hero_invoker/invoker_ghost_walk.qpcf";

    public override string CastActivity => "ACT_KELVO_CAST_GHOST_WALK";

    public override void OnSpellStart()
    {
        Fx.On(FadeFx, Owner);
        Owner.PlaySound("Hero_Invoker.GhostWalk");
        Apply<InvokerGhostWalkBuff>(Owner, V("duration"));
    }
}

/// <summary>The invisibility. The slows of its aura end with it.</summary>
public sealed class InvokerGhostWalkBuff : KitModifier
{
    private readonly HashSet<Unit> touched = [];

    public override float ThinkInterval => 0.1f;
    public override bool Invisible => true;
    public override float MoveSpeedPct => V("self_slow");
    public override float HealthRegen => V("health_regen");
    public override float ManaRegen => V("mana_regen");

    public override void OnCreated() => OnThink();

    public override void OnOwnerAction() => Destroy();

    public override void OnThink()
    {
        float fade = V("aura_fade_time");
        using var foes = Foes(Parent.Position, V("area_of_effect"));
        foreach (var foe in foes)
        {
            if (foe.Untargetable || foe.Invulnerable)
                continue;
            if (foe.Find<InvokerGhostWalkSlow>(Caster) is { } slow)
                slow.Refresh(fade);
            else if (foe.IsDebuffImmune || !IsAttached)
                continue;
            else
                Apply<InvokerGhostWalkSlow>(foe, fade);
            touched.Add(foe);
            if (foe.LooksLikeHero && V("apply_ice_wall_debuff") > 0)
                Apply<InvokerGhostWalkFrost>(foe, fade);
        }
    }

    public override void OnDestroy()
    {
        foreach (var unit in touched)
        {
            unit.Find<InvokerGhostWalkSlow>(Caster)?.Destroy();
            unit.Find<InvokerGhostWalkFrost>(Caster)?.Destroy();
        }
    }
}

/// <summary>The chill near an unseen walker.</summary>
public sealed class InvokerGhostWalkSlow : FrostDebuff
{
    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_ghost_walk_debuff.qpcf";
    public override float MoveSpeedPct => Parent.IsDebuffImmune ? 0 : V("enemy_slow");
}

/// <summary>The ice wall's damage around the walker; it does not add to that of a real wall.</summary>
public sealed class InvokerGhostWalkFrost : InvokerIceWallDamage
{
    public override string? Icon => IceWall?.Def.Texture ?? base.Icon;

    public override bool Inside =>
        Exists(Caster) && Parent.WithinRadius(Caster.Position, V("area_of_effect"))
        && Parent.Find<InvokerIceWallSlow>(Caster) is not { Inside: true };
}
