namespace Kelvo.Sim;

/// <summary>A blow on the ground whose echo leaps from every enemy around to every other; heroes echo twice.</summary>
[Ability("earthshaker_echo_slam")]
public sealed class EarthshakerEchoSlam : KitAbility
{
    private const string SlamFx = "particles/units/heroes/hero_earthshaker/earthshaker_echoslam_start.qpcf";
    private const string StruckFx = "particles/units/heroes/hero_earthshaker/earthshaker_echoslam_tgt.qpcf";
    private const string EchoFx = "particles/units/heroes/hero_earthshaker/earthshaker_echoslam.qpcf";
    private const string EchoHitFx = "particles/units/heroes/hero_earthshaker/earthshaker_echoslam_bounce_tgt.qpcf";
    private const float EchoSpeed = 650;
    private const float EchoSpeechDelay = 0.5f;

    // How much each victim adds to the size of the effect.
    private const float UnitWeight = 0.5f;
    private const float HeroWeight = 3;
    private const float MaxWeight = 20;

    public override AimShape Aim => new(AimKind.Area, 0, V("echo_slam_echo_search_range"));

    public override void OnSpellStart()
    {
        using var struck = Reached(Owner.Position, V("echo_slam_echo_search_range"));
        int heroes = struck.Select(static unit => unit is IllusionUnit copy ? copy.Owner : unit).OfType<HeroUnit>().Distinct().Count();
        var force = new Vector3(heroes * 0.5f + 3, 1, 1);
        float weight = UnitWeight * struck.Count;
        foreach (var unit in struck)
        {
            if (unit.LooksLikeHero)
            {
                unit.PlaySound("Hero_EarthShaker.EchoSlamEcho");
                Fx.From(StruckFx, unit, null).Bind(1, Owner).Value(10, force);
                weight += HeroWeight;
            }
            EchoFrom(unit);
        }
        foreach (var unit in struck)
            Damage(unit, V("echo_slam_initial_damage"), DamageType.Magical);

        Fx.At(SlamFx, Owner.Position).Value(1, MathF.Min(weight, MaxWeight)).Value(2, V("echo_slam_echo_search_range"))
            .Value(10, force).Value(11, heroes >= 2 ? 1 : 0, heroes >= 3 ? 1 : 0);
        Owner.PlaySound(heroes switch
        {
            0 => "Hero_EarthShaker.EchoSlamSmall",
            1 => "Hero_EarthShaker.EchoSlam.Single",
            _ => "Hero_EarthShaker.EchoSlam",
        });
        SpeakCustom(Talker.Query().Set("echoslam_count", heroes), SpeechTo.Nearby, EchoSpeechDelay);
    }

    private RentedList<Unit> Reached(Vector3 center, float radius)
    {
        var foes = Foes(center, radius);
        foes.RemoveAll(static foe => foe.Untargetable || foe.Invulnerable);
        return foes;
    }

    private void EchoFrom(Unit source)
    {
        float damage = V("echo_slam_echo_damage");
        using var neighbours = Reached(source.Position, V("echo_slam_echo_range"));
        neighbours.Remove(source);
        for (int echo = source is HeroUnit ? 2 : 1; echo > 0; echo--)
        {
            foreach (var neighbour in neighbours)
                Kit.Throw(source, neighbour, EchoSpeed, EchoFx, () => EchoHit(neighbour, damage));
        }
    }

    private void EchoHit(Unit target, float damage)
    {
        if (!HasCaster || target.Invulnerable || target.IsMagicImmune)
            return;
        Damage(target, damage, DamageType.Magical);
        if (target is HeroUnit)
            Fx.From(EchoHitFx, target, null).Bind(1, Owner);
    }
}
