namespace Kelvo.Sim;

/// <summary>An aura that lowers the armour of enemies.</summary>
[Ability("nevermore_dark_lord")]
public sealed class NevermoreDarkLord : KitAbility
{
    private const float Linger = 0.5f;

    private Pulse pulse = new(0.2f);

    public override void Think()
    {
        if (!pulse.IsDue())
            return;
        using var foes = Foes(Owner.Position, V("presence_radius"));
        foreach (var foe in foes)
            Apply<DarkLordDebuff>(foe, Linger);
    }
}

/// <summary>The aura's armour loss.</summary>
public sealed class DarkLordDebuff : KitDebuff
{
    public override bool PiercesDebuffImmunity => true;
    public override float Armor => V("presence_armor_reduction");

    public override bool DispellableBy(bool strong) => false;
}
