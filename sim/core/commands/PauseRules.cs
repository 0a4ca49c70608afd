namespace Kelvo.Sim;

/// <summary>The pause as one player is told of it.</summary>
public record struct PauseInfo(bool Paused, int ByPlayer, Team Team, float ResumeIn, byte PausesLeft);

/// <summary>Lets human players pause and resume the match within limits. All its times are real seconds.</summary>
public static class PauseRules
{
    /// <summary>Pauses per player and match.</summary>
    public const int Count = 3;

    public const float Cooldown = 300;
    public const float MinPaused = 1;

    /// <summary>For this long only the pausing team may resume.</summary>
    public const float SameTeamResume = 5;

    public const float SameTeamResumeDisconnected = 30;
    public const float Countdown = 3;
    public const float ForceUnpause = 300;

    private static readonly Dictionary<int, (int Uses, double Last)> used = [];

    [SurvivesWorld]
    private static double clock;

    [SurvivesWorld]
    private static double pausedAt;

    private static float countLeft;

    public static event Action? Changed;

    /// <summary>True from a pause until the end of the resume countdown.</summary>
    public static bool Paused { get; private set; }

    public static int ByPlayer { get; private set; }

    public static Team ByTeam { get; private set; }

    private static bool Counting => countLeft > 0;

    private static bool AnyHumanOffline => MatchServer.Players.Exists(player => !player.Bot && Exists(player.Hero) && player.Link is null);

    public static CommandResult Handle(MatchServer.Player? player, GameCommand command)
    {
        if (player is null || player.Bot || !Exists(player.Hero) || MatchServer.Mode == MatchMode.Demo)
            return CommandResult.Failed;
        if (GameWorld.Instance is not { Hold: false })
            return CommandResult.NotYet;

        return command.Type switch
        {
            CommandType.Pause => Pause(player.Id, player.Hero.Team),
            CommandType.Resume => Resume(player.Hero.Team),
            _ => CommandResult.Failed,
        };
    }

    public static void Tick(float realDt)
    {
        if (realDt <= 0)
            return;

        clock += realDt;
        if (Counting)
        {
            countLeft = MathF.Max(0, countLeft - realDt);
            Paused = Counting;
            if (!Paused)
                Changed?.Invoke();
        }
        else if (Paused && clock - pausedAt >= ForceUnpause)
        {
            StartCountdown();
        }
    }

    public static int PausesLeft(int playerId) => Count - used.GetValueOrDefault(playerId).Uses;

    public static PauseInfo Info(int playerId) => new(Paused, ByPlayer, ByTeam, countLeft, (byte)PausesLeft(playerId));

    [ClearAtWorldStart]
    public static void Reset()
    {
        bool wasPaused = Paused;
        Paused = false;
        countLeft = 0;
        ByPlayer = 0;
        ByTeam = Team.None;
        used.Clear();
        if (wasPaused)
            Changed?.Invoke();
    }

    private static CommandResult Pause(int playerId, Team team)
    {
        var (uses, last) = used.GetValueOrDefault(playerId);
        if ((Paused && !Counting) || uses >= Count)
            return CommandResult.Failed;
        if (uses > 0 && clock - last < Cooldown)
            return CommandResult.Cooldown;

        used[playerId] = (uses + 1, clock);
        Paused = true;
        countLeft = 0;
        pausedAt = clock;
        ByPlayer = playerId;
        ByTeam = team;
        Changed?.Invoke();
        return CommandResult.Ok;
    }

    private static CommandResult Resume(Team team)
    {
        if (!Paused || Counting)
            return CommandResult.Failed;

        float otherTeamWait = AnyHumanOffline ? SameTeamResumeDisconnected : SameTeamResume;
        if (clock - pausedAt < (team == ByTeam ? MinPaused : otherTeamWait))
            return CommandResult.NotYet;

        StartCountdown();
        return CommandResult.Ok;
    }

    private static void StartCountdown()
    {
        countLeft = Countdown;
        Changed?.Invoke();
    }
}
