namespace Kelvo.Sim;

/// <summary>The stun, unless its mana is needed for the second life.</summary>
[BotUsage("skeleton_king_hellfire_blast")]
public sealed class SkeletonKingHellfireBlastUsage : DisableUsage
{
    private const float SecondLifeSoon = 15;

    protected override float ClaimSeconds => V("blast_stun_duration");

    protected override int Score() =>
        Me.Ability("skeleton_king_reincarnation") is { Level: > 0, CooldownLeft: < SecondLifeSoon } life
            && Me.Mana < Slot.ManaCost + life.ManaCost
            ? 0
            : base.Score();
}

/// <summary>Calls the stored skeletons near a hero, a camp or a tower.</summary>
[BotUsage("skeleton_king_bone_guard")]
public sealed class SkeletonKingBoneGuardUsage : Usage
{
    private const float Reach = 700;

    protected override int Score()
    {
        if (Slot.Logic?.Counter <= 1)
            return 0;

        using var enemies =
            Brain.EnemiesInRadius(Me.Position, Reach, TargetType.Hero | TargetType.Creep | TargetType.Building);
        return If(
            enemies.Exists(static enemy =>
                enemy is HeroUnit or IllusionUnit or BuildingUnit || (enemy.Team == Team.Neutral && enemy.Orders.Target is not null)),
            Strong);
    }
}
