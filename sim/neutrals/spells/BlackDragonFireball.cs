namespace Kelvo.Sim;

/// <summary>Sets a patch of ground on fire.</summary>
[CreepSpell("black_dragon_fireball")]
public sealed class BlackDragonFireball(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override void OnSpellStart()
    {
        var point = Npc.Orders.SnapToGround(CursorPosition);
        Leave(new Burn(this), point, V("duration"));
        Fx.From("particles/neutral_fx/black_dragon_fireball_cast.qpcf", Npc, Attachments.Attack1).Bind(1, Npc);
        Npc.PlaySound("n_black_dragon.Fireball.Cast");
        Fx.Witnessed.Sound("n_black_dragon.Fireball.Target", point);
    }

    public sealed class Burn(BlackDragonFireball spell) : ThinkerLogic
    {
        public override float ThinkInterval => IntervalOf("burn_interval");

        public override void OnCreated() => Effect = Fx.Witnessed.At("particles/neutral_fx/black_dragon_fireball.qpcf", Position)
            .Point(0, Position)
            .Point(1, Position)
            .Value(2, V("duration"));

        public override void OnThink()
        {
            if (!Exists(Caster))
                return;

            using var victims = spell.Enemies(Position, V("radius"), Area.Creatures);
            foreach (var victim in victims)
            {
                if (Damage(victim, V("damage") * ThinkInterval, DamageType.Magical) is > 0 and var dealt)
                    SimFx.Alert(OverheadAlertType.BonusSpellDamage, victim, Maths.RoundEven(dealt));
            }
        }
    }
}
