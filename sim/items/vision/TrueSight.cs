namespace Kelvo.Sim;

/// <summary>An aura that stays at a point and reaches enemies, even immune ones.</summary>
public sealed class RevealingThinker(float radius, TargetType types, float linger, Func<Modifier> createBuff) : ThinkerLogic
{
    private readonly ItemAura aura = new()
    {
        Radius = radius,
        TeamFilter = TargetTeam.Enemy,
        TypeFilter = types,
        FlagFilter = TargetFlags.MagicImmuneEnemies,
        Linger = linger,
        CreateBuff = createBuff,
    };

    public override float ThinkInterval => ItemAura.Interval;

    public override void OnCreated() => OnThink();

    public override void OnThink() => aura.Tick(Caster, Position, Team, Ability);
}

/// <summary>Leaves a cloud that reveals and slows enemies.</summary>
[ItemBehaviour("item_dust")]
public sealed class DustLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        float radius = V("radius");
        Fx.Ring("particles/items_fx/dust_of_appearance.qpcf", Owner.Position, radius).Release();
        Owner.PlaySound("KELVO_Item.DustOfAppearance.Activate");
        var cloud = new RevealingThinker(radius, TargetType.Hero | TargetType.Creep, V("linger_duration"), static () => new DustReveal());
        Leave(cloud, Owner.Position, V("duration"));
        SpendCharge();
    }
}

/// <summary>Revealed and slowed.</summary>
public sealed class DustReveal : ItemDebuff
{
    public override string EffectName => "particles/items_fx/dust_of_appearance_debuff.qpcf";
    public override bool Revealed => true;
    public override float MoveSpeedPct => V("movespeed");
}

/// <summary>Shows every enemy unit and ward in an area for a while.</summary>
[ItemBehaviour(ItemNames.Gem)]
public sealed class GemLogic : ItemLogic
{
    private const TargetType Seen = TargetType.Hero | TargetType.Creep | TargetType.Other;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("active_radius"));

    public override void OnSpellStart()
    {
        var point = CastPoint;
        float radius = V("active_radius");
        var sight = new RevealingThinker(radius, Seen, ItemAura.DefaultLinger, static () => new TrueSightFow());
        Leave(sight, point, V("duration"));
        Fx.At("particles/items4_fx/seer_stone.qpcf", point, onlyTeam: Owner.Team)
            .Point(0, point)
            .Value(1, V("duration"), radius)
            .Release();
        Fx.Witnessed.Sound("Item.SeerStone", point);
    }
}

/// <summary>Revealed, and shown to the caster's team through the fog.</summary>
public sealed class TrueSightFow : ItemMarker
{
    public override bool Revealed => true;

    public override bool ProvidesFowPositionTo(Team viewer) => viewer == Caster?.Team;
}
