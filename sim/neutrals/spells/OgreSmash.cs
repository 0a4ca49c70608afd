namespace Kelvo.Sim;

/// <summary>A wounded ogre winds up and stuns whoever still stands in front of it.</summary>
[CreepSpell("ogre_bruiser_ogre_smash")]
public sealed class OgreSmash(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int HpThreshold = 69;

    private const string Marker = "modifier_do_not_cast_smash";
    private const float AllyRadius = 300;
    private const float CheckInterval = 0.5f;
    private const int OneChanceIn = 4;

    private int chargeSound;
    private float lastCheck = float.NegativeInfinity;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.NoTarget;

    public Vector3 Center => Npc.Position + (NeutralChase.Fwd(Npc) * KelvoUnits.U(V("radius")));

    protected override void OnPhaseStart()
    {
        Apply<Swing>(Npc, -1);
        chargeSound = Npc.PlaySound("n_creep_OgreBruiser.Smash.Charge");
    }

    protected override void OnPhaseInterrupted()
    {
        Npc.RemoveModifier(Npc.Find<Swing>());
        SimFx.StopSound(chargeSound);
    }

    protected override void OnSpellStart()
    {
        Npc.RemoveModifier(Npc.Find<Swing>());
        var center = Center;
        using var victims = Victims();
        foreach (var victim in victims)
        {
            if (!victim.IsMagicImmune)
                Smash(victim);
        }

        Fx.Witnessed.At("particles/neutral_fx/ogre_bruiser_smash.qpcf", center).Point(0, center).Size(1, V("radius"));
    }

    protected override void Brain()
    {
        if (HasDoNotCast(Npc, Marker) || SimTime.Now - lastCheck <= CheckInterval)
            return;

        lastCheck = SimTime.Now;
        if (HpPct(Npc) > HpThreshold)
            return;

        using var victims = Victims();
        if (victims.Count > 0 && SimRandom.Range(0, OneChanceIn) == 0)
        {
            Want(null);
            DoNotCast(Marker, AllyRadius);
        }
    }

    private RentedList<Unit> Victims() => Enemies(Center, V("radius"), TargetType.Hero | TargetType.Basic, TargetFlags.NoInvis);

    private void Smash(Unit victim)
    {
        Stun(victim, V("hero_stun_duration"));
        float share = UnitFilter.IsAncient(victim) ? 0 : V("damage_pct") / 100;
        Damage(victim, V("damage") + (share * victim.Health), DamageType.Magical);
        SimFx.Alert(OverheadAlertType.BonusSpellDamage, victim, Whole("damage"));
        victim.PlaySound("n_creep_OgreBruiser.Smash.Stun");
    }

    /// <summary>Shows the wind-up.</summary>
    public sealed class Swing : Modifier
    {
        public override bool IsHidden => true;
        public override bool IsPurgable => false;
        public override string? EffectName => "particles/units/heroes/hero_bloodseeker/bloodseeker_bloodrage.qpcf";
        public override bool EffectOverhead => true;
        public override string? StatusEffect => "particles/status_fx/status_effect_bloodrage.qpcf";
    }
}
