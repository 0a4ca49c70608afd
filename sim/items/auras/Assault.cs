namespace Kelvo.Sim;

/// <summary>Attack speed and armour for allies, less armour for enemies; buildings count on both sides.</summary>
[PassiveItem("item_assault")]
public sealed class AssaultAura : PlainAura<AssaultAura, AssaultPositive>
{
    private readonly ItemAura negative = new()
    {
        TeamFilter = TargetTeam.Enemy,
        TypeFilter = Area.WithBuildings,
        CreateBuff = static () => new AssaultNegative(),
    };

    public override void OnCreated()
    {
        base.OnCreated();
        Aura.TypeFilter = Area.WithBuildings;
    }

    public override void OnThink()
    {
        base.OnThink();
        negative.Radius = Aura.Radius;
        negative.Tick(Parent, Ability);
    }
}

/// <summary>The allies' side of the aura.</summary>
public sealed class AssaultPositive : ItemAuraBuff
{
    public override float AttackSpeed => V("aura_attack_speed");
    public override float Armor => V("aura_positive_armor");
}

/// <summary>The enemies' side of the aura.</summary>
public sealed class AssaultNegative : ItemAuraBuff
{
    public override bool IsDebuff => true;
    public override float Armor => V("aura_negative_armor");
}
