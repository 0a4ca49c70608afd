namespace Kelvo.Sim;

/// <summary>The harpy flies for as long as its mana lasts.</summary>
[CreepSpell("harpy_scout_take_off")]
public sealed class HarpyTakeOff(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override void OnToggle(bool on)
    {
        Npc.PlayGesture("ACT_KELVO_CAST_ABILITY_1");
        if (on)
        {
            Apply(Npc, new Flying(this), -1);
            return;
        }

        Npc.Find<Flying>()?.Destroy();
        StartCooldownKV();
    }

    public sealed class Flying(HarpyTakeOff spell) : Modifier
    {
        public override bool IsPurgable => false;
        public override bool Disarmed => true;
        public override bool FlyingPathing => true;
        public override bool NoUnitCollision => true;
        public override float MoveSpeedPct => -Floored("move_speed_penalty");
        public override float ThinkInterval => 1;

        public override void OnThink()
        {
            if (Parent.SpendMana(Parent.MaxMana * V("cost_per_second") / 100))
                return;

            Parent.BurnMana(Parent.Mana);
            spell.ForceToggle(false);
        }
    }
}
