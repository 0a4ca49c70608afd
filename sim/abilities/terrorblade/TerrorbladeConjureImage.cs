namespace Kelvo.Sim;

/// <summary>For a share of his health the hero sets an illusion of himself at his side.</summary>
[Ability("terrorblade_conjure_image")]
public sealed class TerrorbladeConjureImage : KitAbility
{
    public override float HealthCost => MathF.Floor(Owner.Health * V("hp_cost_perc") / 100);

    public override void OnSpellStart()
    {
        float side = SimRandom.Value < 0.5f ? 1 : -1;
        var point = Owner.Position + new Course(Owner.Position, Facing).Left * KelvoUnits.U(side * 2 * Owner.HullRadius);
        float duration = V("illusion_duration");
        var image = IllusionUnit.Spawn(
            Owner, point, Owner.Object.Rotation, duration, 100 + V("illusion_outgoing_damage"), 100 + V("illusion_incoming_damage"));
        bool demon = image.Find<TerrorbladeMetamorphosisModifier>() is not null;
        image.PlayGesture(demon ? TerrorbladeMetamorphosis.TurnGesture : TerrorbladeMetamorphosis.TurnBackGesture);
        Apply(image, new TerrorbladeConjureImageModifier(V("show_particle_effect") > 0), duration);
        if (V("illusions_spawn_with_full_hp") > 0)
            image.RestoreFull();
        image.PlaySound("Hero_Terrorblade.ConjureImage");
    }
}

/// <summary>Lets everybody tell the image from the hero.</summary>
public sealed class TerrorbladeConjureImageModifier(bool showParticle) : KitFixture
{
    public override string? StatusEffect => showParticle ? TerrorbladeReflection.MirrorStatusFx : null;
    public override int StatusEffectPriority => 10_010;
}
