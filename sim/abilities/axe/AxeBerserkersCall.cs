namespace Kelvo.Sim;

/// <summary>Forces the enemies around to attack the hero, who gains armour meanwhile.</summary>
[Ability("axe_berserkers_call")]
public sealed class AxeBerserkersCall : KitAbility
{
    private const string ShoutFx = "particles/units/heroes/hero_axe/axe_beserkers_call_owner.qpcf";

    public override AimShape Aim => new(AimKind.Area, 0, V("radius"));

    public override void OnPhaseStart() => Owner.PlaySound("Hero_Axe.BerserkersCall.Start");

    public override void OnSpellStart()
    {
        float radius = V("radius");
        Fx.On(ShoutFx, Owner).Bind(1, Owner, "attach_mouth").Size(2, radius);
        Owner.PlaySound("Hero_Axe.Berserkers_Call");
        Apply<BerserkersCallArmor>(Owner, V("duration"));

        var hunger = V("applies_battle_hunger") > 0 ? Owner.Logic<AxeBattleHunger>() : null;
        using var foes = Foes(Owner.Position, radius);
        foes.RemoveAll(static foe => foe.Untargetable || foe.Invulnerable);
        foreach (var foe in foes)
        {
            Apply<BerserkersCallTaunt>(foe, V("duration"));
            hunger?.Afflict(foe, Owner);
        }
        Announce("berserker_targets", foes.Count);
    }
}

/// <summary>The caller's armour.</summary>
public sealed class BerserkersCallArmor : Modifier
{
    public override string EffectName => "particles/units/heroes/hero_axe/axe_beserkers_call_hero_effect.qpcf";
    public override float Armor => V("bonus_armor");
}

/// <summary>Binds an enemy to the caller while he lives.</summary>
public sealed class BerserkersCallTaunt : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_axe/axe_beserkers_call.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_beserkers_call.qpcf";
    public override int StatusEffectPriority => 15;
    public override bool PiercesDebuffImmunity => true;
    public override float ThinkInterval => 0.1f;
    public override Unit? TauntTarget => Caster is { IsAlive: true } ? Caster : null;

    public override void OnThink()
    {
        if (TauntTarget is null)
            Destroy();
    }
}
