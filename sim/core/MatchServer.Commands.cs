using System.Diagnostics;

namespace Kelvo.Sim;

public static partial class MatchServer
{
    public const int QueueLimit = 2048;

    private static readonly List<QueuedCommand> queue = [];

    [SurvivesWorld]
    private static readonly List<QueuedCommand> batch = [];

    /// <summary>The commands that threw since the process started.</summary>
    [SurvivesWorld]
    public static int CommandErrors { get; private set; }

    /// <summary>
    /// Queues a command for the next step. Commands that stop or restart time are answered at once: no step may follow. In a pause only
    /// those of the stick are taken, or whoever lets it go then would run on afterwards.
    /// </summary>
    public static void Submit(int playerId, GameCommand command)
    {
        if (HeroDemo.HandlesNow(command))
        {
            if (Find(playerId) is { Link: { } link } player)
                link.Feedback(command, HeroDemo.Handle(player, command));
        }
        else if (command.Type is CommandType.Pause or CommandType.Resume)
        {
            if (Find(playerId) is { Link: { } link } player)
                link.Feedback(command, PauseRules.Handle(player, command));
        }
        else if ((!PauseRules.Paused || command.Type == CommandType.MoveDir) && queue.Count < QueueLimit)
        {
            queue.Add(new QueuedCommand(playerId, command, Stopwatch.GetTimestamp()));
        }
    }

    /// <summary>Executes the queued commands in the order of their arrival.</summary>
    public static void Process()
    {
        batch.Clear();
        batch.AddRange(queue);
        queue.Clear();
        foreach (var (playerId, command, arrival) in batch)
        {
            if (Find(playerId) is { Link.IsNetwork: true })
                Hooks?.CommandWaited(Stopwatch.GetElapsedTime(arrival).TotalMilliseconds);

            try
            {
                Execute(playerId, command);
            }
            catch (Exception failure)
            {
                ReportFailure(playerId, command, failure);
            }
        }
    }

    public static void Execute(int playerId, GameCommand command)
    {
        if (Find(playerId) is not { } player)
            return;

        if (player.Link is { IsNetwork: true })
            Hooks?.CommandSeen(player, player.Link, command);

        switch (command.Type)
        {
            case CommandType.Ping:
                PingServer.Handle(player, command);
                break;
            case CommandType.ChatWheel:
                ChatWheelServer.Handle(player, command);
                break;
            case CommandType.Demo:
                NoteOrder(player);
                player.Link?.Feedback(command, HeroDemo.Handle(player, command));
                break;
            default:
                NoteOrder(player);
                ExecuteForHero(player, command);
                break;
        }
    }

    /// <summary>Whether the success of such a command goes without an answer.</summary>
    public static bool Quiet(CommandType type) => type is <= CommandType.UseItem
        or CommandType.Learn or CommandType.LearnTalent or CommandType.Glyph or CommandType.Pickup or CommandType.ChooseUpgrade
        or CommandType.Taunt or CommandType.CraftNeutral or CommandType.ChooseNeutral or CommandType.SquadFollow;

    private static void NoteOrder(Player player)
    {
        player.MaxIdle = player.IdleMax(SimTime.Now);
        player.LastOrderAt = SimTime.Now;
    }

    private static void ExecuteForHero(Player player, GameCommand command)
    {
        var (result, reason) = new CommandAnswer(CommandResult.Failed);
        if (Exists(player.Hero) && player.Hero.Object.Get<HeroController>() is { } controller)
        {
            (result, reason) = controller.Execute(command);
            SpeechFeed.Command(player.Hero, command, result, player.Id);
        }

        if (result == CommandResult.Ok && command.Type == CommandType.Buy)
            HeroDemo.OnBought(player, command.S);
        if (result != CommandResult.Ok || !Quiet(command.Type))
            player.Link?.Feedback(command with { S = reason ?? command.S }, result);
    }

    private static void ReportFailure(int playerId, GameCommand command, Exception failure)
    {
        CommandErrors++;
        if (SimLoop.FirstOnes(command.Type.ToString()))
            Log.Error($"[MatchServer] Команда {command.Type} игрока {playerId} упала: {failure}");

        // The link itself may be what threw; that must not cost the other players their commands.
        SimLoop.Guard(nameof(IClientLink.Feedback), () => Find(playerId)?.Link?.Feedback(command, CommandResult.Failed));
    }

    private readonly record struct QueuedCommand(int PlayerId, GameCommand Command, long Arrival);
}
