namespace Kelvo.Sim;

/// <summary>Speed for the allies around. The boots' version cannot be slowed and replaces the drum's.</summary>
[ItemBehaviour("item_ancient_janggo", false)]
[ItemBehaviour("item_boots_of_bearing", true)]
public sealed class DrumLogic(bool bearing) : TeamActiveLogic("radius", "KELVO_Item.DoE.Activate", null)
{
    protected override TargetType Types => bearing ? base.Types : TargetType.Hero | TargetType.Creep;

    protected override TargetFlags Flags => bearing ? base.Flags : TargetFlags.Invulnerable;

    public override Modifier CreateIntrinsic() => bearing ? new BearingAura() : new DrumAura();

    protected override void Help(Unit ally)
    {
        if (bearing)
        {
            while (ally.Find<DrumActive>() is { } weaker)
                weaker.Destroy();

            Apply<BearingActive>(ally, V("duration"));
        }
        else if (ally.Find<BearingActive>() is null)
        {
            Apply<DrumActive>(ally, V("duration"));
        }
    }
}

/// <summary>What both beats give.</summary>
public abstract class DrumBeat : ItemModifier
{
    public override string EffectName => "particles/items_fx/drum_of_endurance_buff.qpcf";
    public override bool IsPurgable => true;
    public override float AttackSpeed => V("bonus_attack_speed_pct");
    public override float MoveSpeedPct => V("bonus_movement_speed_pct");
}

/// <summary>The drum's beat.</summary>
public sealed class DrumActive : DrumBeat;

/// <summary>The boots' beat.</summary>
public sealed class BearingActive : DrumBeat
{
    public override bool Unslowable => true;
}

/// <summary>The boots' aura.</summary>
public sealed class BearingAura() : PlainAura<BearingAura, BearingAuraBuff>("radius");

/// <summary>The drum's aura; it leaves out those who have the boots'.</summary>
public sealed class DrumAura() : PlainAura<DrumAura, DrumAuraBuff>("radius")
{
    public override void OnCreated()
    {
        base.OnCreated();
        Aura.Reject = static unit => unit.Find<BearingAuraBuff>() is not null;
    }
}

/// <summary>Speed and regeneration.</summary>
public class DrumAuraBuff : HealthRegenAuraBuff
{
    public override float MoveSpeedFlat => MathF.Floor(V("aura_movement_speed"));
}

/// <summary>The boots' own speed and regeneration.</summary>
public sealed class BearingAuraBuff : DrumAuraBuff;
