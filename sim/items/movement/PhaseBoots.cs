/*
 * Casting puts a PhaseModifier on the owner, which for its duration adds speed and turns off unit
 * collision.
 */
namespace Kelvo.Sim;

/// <summary>A short burst of speed through other units.</summary>
[ItemBehaviour("item_phase_boots")]
public sealed class PhaseLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        // The speed is read once, by the owner's attack kind at the cast, and stays fixed in the
        // modifier even if that kind changes.
        Apply(Owner, new PhaseModifier(V(Owner.IsMeleeNow ? "phase_movement_speed" : "phase_movement_speed_range")), V("phase_duration"));
        Sound("KELVO_Item.PhaseBoots.Activate", Owner.Position);
    }
}

/// <summary>Speed, and no collisions.</summary>
public sealed class PhaseModifier(float speedPct) : UndispellableModifier
{
    public override string EffectName => "particles/items2_fx/phase_boots.qpcf";
    public override float MoveSpeedPct => speedPct;
    public override bool NoUnitCollision => true;
}
