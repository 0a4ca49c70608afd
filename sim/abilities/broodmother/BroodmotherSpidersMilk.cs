namespace Kelvo.Sim;

/// <summary>What the hero kills herself feeds her and all that is hers nearby.</summary>
[Ability("broodmother_spiders_milk")]
public sealed class BroodmotherSpidersMilk : KitAbility
{
    private const string HealFx = "particles/units/heroes/hero_broodmother/mothers_love_heal.qpcf";
    private const float DenyShare = 0.5f;

    protected override void Subscribe() => ListenDied(OnAnyDied);

    private void OnAnyDied(Unit victim, DamageInfo killingBlow)
    {
        if (Slot.IsBroken || killingBlow.Attacker != Owner || victim == Owner || victim is IllusionUnit || !Kit.IsCreature(victim))
            return;
        float heal = victim.MaxHealth * V("kill_heal_heroes") / 100;
        if (!victim.IsHero)
            heal *= 1 - V("kill_creeps_penalty") / 100;
        if (victim.Team == Owner.Team)
            heal *= DenyShare;
        if (heal <= 0)
            return;

        using var allies = Allies(victim.Position, V("kill_heal_aoe"));
        foreach (var ally in allies)
        {
            if (!Kit.IsCreature(ally) || Rewards.Credit(ally) != Owner)
                continue;
            Apply(ally, new BroodmotherMilkHeal(heal), V("kill_heal_duration"));
            Fx.From(HealFx, ally).Bind(1, victim, Attachments.HitLocation);
        }
    }
}

/// <summary>One meal: the whole amount on every tick.</summary>
public sealed class BroodmotherMilkHeal(float heal) : KitModifier
{
    public override bool AllowMultiple => true;
    public override float ThinkInterval => V("tick_rate");

    public override bool DispellableBy(bool strong) => false;

    public override void OnThink()
    {
        float before = Parent.Health;
        Parent.Heal(heal);
        if (Maths.RoundEven(Parent.Health - before) is > 0 and var gained && Exists(Caster))
            SimFx.Alert(OverheadAlertType.Heal, Parent, gained, Caster.Team);
    }
}
