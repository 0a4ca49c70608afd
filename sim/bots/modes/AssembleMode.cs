namespace Kelvo.Sim;

/// <summary>Joining the others when there is nothing to do.</summary>
internal sealed class AssembleMode(BotBrain brain) : ModeLogic(brain, BotMode.Assemble, BotDifficulty.Passive)
{
    private const float AssembleRadius = 400;

    private Vector3 assembleAt;

    public override void Think() => Brain.MoveTo(assembleAt, AssembleRadius);

    protected override float Desire()
    {
        if (Brain.LaningPhase)
            return 0;

        Nearest<HeroUnit> working = new();
        Nearest<HeroUnit> anybody = new();
        foreach (var other in Team.Bots)
        {
            if (Brain.IsLivingAlly(other.Hero) && other.Mode is not (BotMode.Assemble or BotMode.Retreat))
            {
                anybody.Offer(other.Hero, Me.DistanceTo(other.Hero));
                if (other.Mode.IsSiege() || other.Mode == BotMode.Farm)
                    working.Offer(other.Hero, Me.DistanceTo(other.Hero));
            }
        }

        assembleAt = (working.Found ?? anybody.Found)?.Position ?? Brain.Lane?.OwnFrontLocation ?? Team.HomePoint;
        return Brain.DesireLevel(2, assembleAt);
    }
}
