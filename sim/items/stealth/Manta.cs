namespace Kelvo.Sim;

/// <summary>The owner vanishes for a moment and returns, dispelled, among fresh illusions.</summary>
[ItemBehaviour("item_manta")]
public sealed class MantaLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        float duration = V("invuln_duration");
        KelvoVision.Reveal(Owner.Position, V("vision_radius"), duration, Owner.Team);
        Apply<MantaPhase>(Owner, duration);
        Owner.PlaySound("KELVO_Item.Manta.Activate");
    }
}

/// <summary>Marks the illusions that the next use replaces.</summary>
public sealed class MantaIllusion : ItemMarker;

/// <summary>The moment of absence; its end makes the illusions.</summary>
public sealed class MantaPhase : ItemMarker
{
    public override string EffectName => "particles/items2_fx/manta_phase.qpcf";
    public override bool PermanentAttribute => true;
    public override bool IsStunDebuff => false;
    public override bool Stunned => true;
    public override bool Invulnerable => true;
    public override bool KeepsActivity => true;
    public override bool Unselectable => true;
    public override bool OutOfGame => true;
    public override bool NoHealthBar => true;

    public override void OnCreated()
    {
        Projectiles.Dodge(Parent);

        // Not at the end: he is to do what he has been told meanwhile.
        Parent.Orders.Stop();
    }

    public override void OnDestroy()
    {
        if (Parent is not HeroUnit { IsAlive: true } hero)
            return;

        foreach (var old in Unit.All.OfType<IllusionUnit>().Where(unit => unit.Find<MantaIllusion>(hero) is not null).ToList())
            old.ForceKill();

        if (Whole("images_count") is > 0 and var count)
            Split(hero, count);

        hero.Dispel(DispelFlags.Debuffs);
    }

    /// <summary>The hero's own place and a ring around it, the first of which is drawn at random.</summary>
    private static Vector3[] Places(HeroUnit hero, int images)
    {
        float spacing = KelvoUnits.U(2 * (hero.HullRadius + hero.CollisionPadding));
        var places = new Vector3[images + 1];
        places[0] = hero.Position;
        for (int i = 1; i <= images; i++)
        {
            var (sin, cos) = MathF.SinCos((i - 1) * MathF.Tau / images + SimRandom.Value);
            places[i] = hero.Orders.SnapToGround(KelvoNav.NearestWalkable(hero.Position + new Vector3(cos, 0, sin) * spacing));
        }

        int own = SimRandom.Range(0, places.Length);
        (places[0], places[own]) = (places[own], places[0]);
        return places;
    }

    private void Split(HeroUnit hero, int images)
    {
        float outgoing = 100 + V(hero.IsMeleeNow ? "images_do_damage_percent_melee" : "images_do_damage_percent_ranged");
        float life = V("illusion_duration");
        var places = Places(hero, images);

        // First, or nobody else could stand where he vanished.
        hero.Position = places[0];
        hero.FindClearSpace();
        foreach (var place in places.AsSpan(1))
        {
            var illusion = IllusionUnit.Spawn(hero, place, hero.Object.Rotation, life, outgoing, 100 + V("images_take_damage_percent"));
            illusion.AddModifier(new MantaIllusion(), hero, Ability, life);
            illusion.FindClearSpace();
        }
    }
}
