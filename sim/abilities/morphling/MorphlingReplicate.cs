namespace Kelvo.Sim;

/// <summary>For a while the hero may wear the form and the basic abilities of an enemy hero, and switch back and forth.</summary>
[Ability("morphling_replicate")]
public sealed class MorphlingReplicate : UnitTargetAbility
{
    private AbilitySlot? Toggle => Owner.Logic<MorphlingMorphReplicate>()?.Slot;

    public override bool TargetFilter(Unit target) => Resolve(target) is { IsAlive: true } hero && Owner.IsEnemy(hero);

    public void ShowToggle(bool shown) => Slot.ShowCompanion(Toggle, shown);

    protected override void CastOn(Unit target)
    {
        if (Resolve(target) is not { } hero || hero == Owner)
            return;
        Own<MorphlingReplicateManager>()?.Destroy();
        Apply(Owner, new MorphlingReplicateManager(Owner, hero), V("duration"));
    }

    protected override void OnLevelChanged() => Toggle?.RaiseTo(Level);

    private static HeroUnit? Resolve(Unit unit) => unit is IllusionUnit illusion ? illusion.Source : unit as HeroUnit;
}

/// <summary>Switches between the own form and the borrowed one.</summary>
[Ability("morphling_morph_replicate")]
public sealed class MorphlingMorphReplicate : KitAbility
{
    public override void OnSpellStart() => Own<MorphlingReplicateManager>()?.Switch();
}

/// <summary>The time of one cast, through which the copies remember their cooldowns and charges.</summary>
public sealed class MorphlingReplicateManager(HeroUnit morphling, HeroUnit target) : KitModifier
{
    private const string BuffFx = "particles/units/heroes/hero_morphling/morphling_replicate_buff.qpcf";

    private readonly Dictionary<string, AbilitySlot> copies = [];

    public override string StatusEffect => "particles/status_fx/status_effect_morphling_morph_target.qpcf";
    public override int StatusEffectPriority => 300;

    public override bool DispellableBy(bool strong) => false;

    public void Switch()
    {
        if (morphling.Find<MorphlingReplicateForm>() is { } form)
            form.Destroy();
        else if (Exists(target))
            Apply(morphling, new MorphlingReplicateForm(morphling, target, copies), -1);
    }

    public override void OnCreated()
    {
        Effect = Fx.From(BuffFx, morphling).Bind(1, morphling);
        Logic<MorphlingReplicate>().ShowToggle(true);
        Switch();
    }

    public override void OnDestroy()
    {
        morphling.Find<MorphlingReplicateForm>()?.Destroy();
        Logic<MorphlingReplicate>().ShowToggle(false);
    }
}
