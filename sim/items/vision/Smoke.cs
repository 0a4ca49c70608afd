namespace Kelvo.Sim;

/// <summary>Hides the allied heroes around the user until they attack or meet the enemy.</summary>
[ItemBehaviour("item_smoke_of_deceit")]
public sealed class SmokeLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        using var allies = Area.Find(Owner, Owner.Position, V("application_radius"), TargetTeam.Friendly, TargetType.Hero);
        foreach (var ally in allies)
            Apply<SmokeOfDeceit>(ally, V("duration"));

        Fx.At("particles/items2_fx/smoke_of_deceit.qpcf", Owner.Position);
        Owner.PlaySound("KELVO_Item.SmokeOfDeceit.Activate");
        SpendCharge();
    }
}

/// <summary>Invisibility that true sight does not pierce; the user's own smoke spreads to allies who join later.</summary>
public sealed class SmokeOfDeceit : UndispellableModifier
{
    private const TargetFlags RealHeroes = Area.Unsparing | TargetFlags.NotIllusions;

    public override string EffectName => "particles/items2_fx/smoke_of_deceit_buff.qpcf";
    public override bool Invisible => true;
    public override bool TruesightImmune => true;
    public override float MoveSpeedPct => V("bonus_movement_speed");
    public override float ThinkInterval => 0.1f;

    public override void OnThink()
    {
        if (Detected())
        {
            Destroy();
        }
        else if (Caster == Parent && V("secondary_application_radius") is > 0 and var radius)
        {
            Spread(radius);
        }
    }

    public override void OnAttackStart(AttackRecord r) => Destroy();

    public override void OnDestroy() => Parent.PlaySound("KELVO_Item.SmokeOfDeceit.End");

    private bool Detected()
    {
        float radius = V("visibility_radius");
        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building is { IsAlive: true, Kind: BuildingKind.Tower or BuildingKind.Fountain }
                && Parent.IsEnemy(building) && Parent.DistanceTo(building) <= radius)
            {
                return true;
            }
        }

        using var heroes = Area.Find(Parent, Parent.Position, radius, TargetTeam.Enemy, TargetType.Hero, RealHeroes);
        return heroes.Count > 0;
    }

    private void Spread(float radius)
    {
        using var allies = Area.Find(Parent, Parent.Position, radius, TargetTeam.Friendly, TargetType.Hero);
        foreach (var ally in allies)
        {
            if (ally.Find<SmokeOfDeceit>() is null && ally.Find<SmokeSecondaryCooldown>() is null)
            {
                ally.AddModifier(new SmokeOfDeceit(), Caster, Ability, Remaining);
                ally.AddModifier(new SmokeSecondaryCooldown(), Caster, Ability, V("second_cast_cooldown"));
                ally.PlaySound("KELVO_Item.SmokeOfDeceit.Secondary");
            }
        }
    }
}

/// <summary>Smoke has spread to this hero lately.</summary>
public sealed class SmokeSecondaryCooldown : ItemMarker;
