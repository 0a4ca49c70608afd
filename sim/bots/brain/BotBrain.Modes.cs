namespace Kelvo.Sim;

// Weighing the modes and running the chosen one. Bosses, map objects and wards have no desire yet.
public sealed partial class BotBrain
{
    private const int CoreLaningLevel = 6;
    private const int SupportLaningLevel = 5;
    private const float NearnessBonus = 0.05f;
    private const float NearnessRange = 25000;

    /// <summary>By how much another desire must beat the current one; without it bots pace between two errands of the same level.</summary>
    private const float Persistence = 0.01f;

    private readonly float[] desire = new float[(int)BotMode.Count];

    public BotMode Mode { get; private set; }
    public float ModeDesire { get; private set; }

    /// <summary>The bot is young and both outer towers of its lane still stand.</summary>
    public bool LaningPhase { get; private set; }

    public float DesireOf(BotMode mode) => desire[(int)mode];

    /// <summary>The desire of a level of urgency for something at a point. Nearness breaks ties but never reaches the next level.</summary>
    public float DesireLevel(int level, Vector3 point)
    {
        var reference = LaningPhase ? me.Position : team.TeamfightState != 0 ? team.TeamfightLocation : team.HomePoint;
        float way = me.DistanceFrom(point) + KelvoUnits.Flat(point, reference);
        return BotConst.TrialLevel[level] + (NearnessBonus * Maths.Clamp01(1 - (way / NearnessRange)));
    }

    private void UpdateMode()
    {
        LaningPhase = Lane is not null && me.Level <= (Core ? CoreLaningLevel : SupportLaningLevel)
            && Lane.Outermost?.Tier == 1 && team.Opposite(Lane).Outermost?.Tier == 1;
        WeighDesires();
        var choice = Mode;
        float best = DesireOf(Mode) + Persistence;
        for (var mode = BotMode.Laning; mode < BotMode.Count; mode++)
            (choice, best) = DesireOf(mode) > best ? (mode, DesireOf(mode)) : (choice, best);

        Mode = choice;
        ModeDesire = DesireOf(choice);
    }

    /// <summary>Desires are overwritten one by one, so the attack desire still reads the push desires of the last round.</summary>
    private void WeighDesires()
    {
        bool passive = Diff == BotDifficulty.Passive;
        desire[(int)BotMode.Laning] = LaningDesire();
        desire[(int)BotMode.Retreat] = RetreatDesire();
        desire[(int)BotMode.Farm] = FarmDesire();
        desire[(int)BotMode.Rune] = passive ? 0 : RuneDesire();
        desire[(int)BotMode.Attack] = passive ? 0 : AttackDesire();
        foreach (var lane in team.Lanes)
        {
            desire[(int)BotModes.Push(lane.Number)] = passive ? 0 : PushDesire(lane);
            desire[(int)BotModes.Defend(lane.Number)] = passive ? 0 : DefendDesire(lane);
        }

        desire[(int)BotMode.Assemble] = AssembleDesire();
        desire[(int)BotMode.Evasive] = EvadeDesire();
        desire[(int)BotMode.DefendAlly] = DefendAllyDesire();
    }

    private void ModeThink()
    {
        switch (Mode)
        {
            case BotMode.Attack when Prey is { IsAlive: true }:
                AttackThink(Prey);
                break;
            case BotMode.Retreat:
                RetreatThink();
                break;
            case BotMode.Rune:
                RuneThink();
                break;
            case var _ when Mode.IsPush():
                PushThink(team.Lane(Mode.Lane()));
                break;
            case var _ when Mode.IsDefend():
                DefendThink(team.Lane(Mode.Lane()));
                break;
            case BotMode.Assemble:
                MoveTo(assembleAt, AssembleRadius);
                break;
            case BotMode.Farm:
                FarmThink();
                break;
            case BotMode.DefendAlly when DefendEnemy is { IsAlive: true }:
                Fight(DefendEnemy);
                break;
            case BotMode.Evasive:
                MoveTo(evadePoint, 10);
                break;
            default:
                LaningThink(Lane);
                break;
        }
    }
}
