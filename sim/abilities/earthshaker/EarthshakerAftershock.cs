namespace Kelvo.Sim;

/// <summary>Every spell of the hero shakes the ground around him, before its own effect.</summary>
[Ability("earthshaker_aftershock")]
public sealed class EarthshakerAftershock : KitAbility
{
    private const string ShockFx = "particles/units/heroes/hero_earthshaker/earthshaker_aftershock.qpcf";

    public bool IsActive => Level > 0 && !Slot.IsBroken;
    public float Range => Level > 0 ? V("aftershock_range") : 0;

    public void AftershockAround()
    {
        if (!IsActive)
            return;
        Shake(Owner.Position, 1, null);
        Fx.On(ShockFx, Owner).Size(1, Range);
    }

    /// <summary>An aftershock away from the hero, which spares those already shaken.</summary>
    public void ShakeGround(Vector3 center, float stunShare, HashSet<Unit> shaken)
    {
        Fx.At(ShockFx, center).Point(0, center).Size(1, Range).Value(2, 1);
        Shake(center, stunShare, shaken);
    }

    protected override void KeepPassives() => Keep<EarthshakerAftershockPassive>();

    private void Shake(Vector3 center, float stunShare, HashSet<Unit>? shaken)
    {
        float stun = V("AbilityDuration") * stunShare;
        using var foes = Kit.FindableFoes(Owner, center, Range);
        foreach (var foe in foes)
        {
            if (shaken?.Add(foe) == false)
                continue;
            if (stun > 0)
                Stun(foe, stun);
            Damage(foe, V("aftershock_damage"), DamageType.Magical);
        }
    }
}

/// <summary>Listens for the hero's spells. With the scepter the totem makes its own aftershock.</summary>
public sealed class EarthshakerAftershockPassive : KitPassive
{
    public override bool PermanentAttribute => true;

    public override void OnAbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target)
    {
        if (caster != Parent || ability is null || !MagicStickCharger.ProcsMagicStick(ability) || ability.Def.Is(AbilityBehavior.Toggle))
            return;
        if (ability.Logic is not EarthshakerEnchantTotem { Owner.HasScepter: true })
            Logic<EarthshakerAftershock>().AftershockAround();
    }
}
