namespace Kelvo.Sim;

/// <summary>A wave that widens as it runs and passes through everybody.</summary>
[CreepSpell("satyr_hellcaller_shockwave")]
public sealed class SatyrShockwave(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override void OnSpellStart()
    {
        var direction = Kit.Direction(CursorPosition - Npc.Position, NeutralChase.Fwd(Npc));
        float distance = V("distance");
        float speed = distance * V("speed") / MathF.Max(1, distance - V("radius_start"));
        NeutralLinearProjectile.Launch(
            this, "particles/neutral_fx/satyr_hellcaller.qpcf", Npc.Position, direction, speed, distance, V("radius_start"),
            V("radius_end"), TargetTeam.Enemy, NeutralFind.Fighters, 0, Hit);
        Npc.PlaySound("n_creep_SatyrHellcaller.Shockwave");
        Fx.From("particles/neutral_fx/satyr_hellcaller_cast.qpcf", Npc, Attachments.Attack1);
    }

    private bool Hit(Unit unit, Vector3 head)
    {
        if (TakesHold(unit))
        {
            Damage(unit, V("AbilityDamage"), DamageType.Magical);
            unit.PlaySound("n_creep_SatyrHellcaller.Shockwave.Damage");
        }

        return false;
    }
}
