namespace Kelvo.Sim;

/// <summary>Wires an allied hero, or the hero himself: it runs faster, disarms its attackers, and the charge bursts when it ends.</summary>
[Ability("techies_reactive_tazer")]
public sealed class TechiesReactiveTazer : UnitTargetAbility
{
    private const string LinkFx = "particles/units/heroes/hero_techies/techies_tazer_link.qpcf";

    public override bool AllowSelfTarget => true;
    public override bool CanTargetAllies => true;

    private AbilitySlot? Stop => Owner.Logic<TechiesReactiveTazerStop>()?.Slot;

    public override bool TargetFilter(Unit target) => target is HeroUnit && !Owner.IsEnemy(target);

    /// <summary>Shows the stop button for as long as anybody carries a charge of this hero.</summary>
    public void UpdatePanel() => Slot.ShowCompanion(Stop, Unit.All.Exists(unit => unit.Find<TechiesTazer>(Owner) is not null));

    protected override void CastOn(Unit target)
    {
        target.Find<TechiesTazer>()?.Destroy();
        Apply<TechiesTazer>(target, V("duration"));
        Fx.Between(LinkFx, Owner, target);
        UpdatePanel();
    }

    protected override void OnLevelChanged() => Stop?.RaiseTo(1);
}

/// <summary>Bursts all of the hero's charges at once.</summary>
[Ability("techies_reactive_tazer_stop")]
public sealed class TechiesReactiveTazerStop : KitAbility
{
    public override void OnSpellStart()
    {
        using var units = RentedList<Unit>.CopyOf(Unit.All);
        foreach (var unit in units)
            unit.Find<TechiesTazer>(Owner)?.Destroy();
    }
}

/// <summary>The charge.</summary>
public sealed class TechiesTazer : KitModifier
{
    private const string ExplodeFx = "particles/units/heroes/hero_techies/techies_tazer_explode.qpcf";

    public override string EffectName => "particles/units/heroes/hero_techies/techies_tazer.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_techies_tazer.qpcf";
    public override float MoveSpeedPct => V("bonus_ms");

    public override void OnCreated()
    {
        Parent.PlaySound("Hero_Techies.ReactiveTazer.Cast");
        LoopSound("Hero_Techies.ReactiveTazer.Loop");
        ListenDamaged(OnDamaged);
    }

    public override void OnDestroy()
    {
        Fx.From(ExplodeFx, Parent, null).Size(1, V("explosion_radius"));
        Parent.PlaySound("Hero_Techies.ReactiveTazer.Detonate");
        if (!Exists(Caster))
            return;
        using var foes = Kit.FindableFoes(Caster, Parent.Position, V("explosion_radius"));
        foreach (var foe in foes)
        {
            Apply<TechiesTazerDisarm>(foe, V("disarm_duration"));
            Damage(foe, V("damage"), DamageType.Magical);
        }
        Logic<TechiesReactiveTazer>().UpdatePanel();
    }

    private void OnDamaged(Unit victim, DamageInfo d, float amount)
    {
        if (victim == Parent && d.IsAttack && Parent.IsEnemy(d.Attacker))
            Apply<TechiesTazerDisarm>(d.Attacker, V("disarm_duration"));
    }
}

/// <summary>Numb hands.</summary>
public sealed class TechiesTazerDisarm : KitDebuff
{
    private const string ShockFx = "particles/units/heroes/hero_techies/techies_tazer_target.qpcf";

    public override bool Disarmed => true;

    public override void OnCreated() => Effect = Fx.On(ShockFx, Parent, Attachments.HitLocation);
}
