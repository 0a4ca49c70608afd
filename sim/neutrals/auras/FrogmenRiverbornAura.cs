namespace Kelvo.Sim;

/// <summary>While the creep stands in water, allies walk faster and deal more damage.</summary>
[CreepSpell("frogmen_riverborn_aura")]
public sealed class FrogmenRiverbornAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<FrogmenRiverbornAura.Bonus>(npc, def)
{
    private const float WaterInterval = 0.25f;

    private Pulse waterTest = new(WaterInterval);

    public bool InWater { get; private set; } = true;

    protected override Modifier CreateIntrinsic() => new WaterSource(this);

    public sealed class Bonus : NeutralAuraBuff
    {
        public override float MoveSpeedPct => GrantedWhole("bonus_movement_speed");
        public override float DamageOutgoingMultPct => GrantedWhole("bonus_outgoing_damage");
        public override string EffectName => KoboldSpeedAura.SpeedFx;
    }

    private sealed class WaterSource : Source
    {
        private readonly FrogmenRiverbornAura aura;

        public WaterSource(FrogmenRiverbornAura aura)
            : base(aura) => this.aura = aura;

        protected override bool AuraOn => base.AuraOn && aura.InWater;

        public override void OnThink()
        {
            if (aura.waterTest.IsDue())
                aura.InWater = MapWater.InWater(Parent.Position);
            base.OnThink();
        }
    }
}
