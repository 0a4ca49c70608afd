namespace Kelvo.Sim;

/// <summary>The tornado's own ability: it slows and hurts the enemies around it, more near its middle, and may follow one.</summary>
[CreepSpell(Name)]
public sealed class TornadoTempest(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const string Name = "tornado_tempest";

    public Unit? Follow { get; set; }

    protected override Modifier CreateIntrinsic() => new Source(this);

    public sealed class Source(TornadoTempest spell) : NeutralAuraSource<Debuff>
    {
        private const float FollowInterval = 0.25f;

        private Pulse following = new(FollowInterval);
        private float nextTick;

        public override bool Invulnerable => true;
        public override bool AttackImmune => true;
        public override bool NoHealthBar => true;
        public override string EffectName => "particles/neutral_fx/tornado_ambient.qpcf";

        protected override TargetTeam TeamFilter => TargetTeam.Enemy;
        protected override TargetType TypeFilter => Area.Creatures;
        protected override float Radius => V("far_radius");

        private float TickRate => IntervalOf("tick_rate");

        public override void OnCreated()
        {
            nextTick = SimTime.Now + TickRate;
            Parent.PlaySound(WildkinTornado.SummonSound);
            LoopSound(WildkinTornado.WindSound);
        }

        public override void OnThink()
        {
            base.OnThink();
            if (spell.Follow is { IsAlive: true } prey && following.IsDue())
                Parent.Orders.MoveTo(prey.Position);
            if (SimTime.Now < nextTick)
                return;

            nextTick += TickRate;
            using var victims = spell.Enemies(Parent.Position, Radius, Area.Creatures);
            foreach (var victim in victims)
            {
                bool near = Parent.DistanceTo(victim) < V("near_radius");
                Damage(victim, V(near ? "near_damage" : "far_damage") * TickRate, DamageType.Magical);
            }
        }
    }

    public sealed class Debuff : NeutralAuraBuff
    {
        public override bool IsDebuff => true;
        public override float MoveSpeedPct => Floored("movespeed_slow");
        public override float AttackSpeed => Floored("attackspeed_slow");
    }
}
