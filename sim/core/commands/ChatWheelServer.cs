namespace Kelvo.Sim;

/// <summary>Turns chat-wheel phrases into game events; phrases with a sound are limited more strictly than plain text.</summary>
public static class ChatWheelServer
{
    public const float AudioWindow = 30;
    public const float AllChatAudioWindow = 60;
    public const int PerWindow = 2;
    public const float TextBurst = 5;
    public const float TextRate = 1;

    private static readonly Dictionary<int, Limits> limitsByPlayer = [];

    public static CommandResult Handle(MatchServer.Player? player, GameCommand command)
    {
        if (player is null || !Exists(player.Hero) || ChatWheelDef.Get(command.A) is not { } phrase)
            return CommandResult.Failed;
        if (!string.IsNullOrEmpty(phrase.Hero) && phrase.Hero != player.Hero.Def.Name)
            return CommandResult.Failed;
        if (!limitsByPlayer.TryGetValue(player.Id, out var limits))
            limitsByPlayer[player.Id] = limits = new Limits();

        bool audible = !string.IsNullOrEmpty(phrase.Sound);
        float wait = audible ? limits.AudioWait(phrase.All) : 0;
        if (wait > 0)
        {
            GameEvents.Emit(new GameEvent { Kind = GameEventKind.ChatWheelCooldown, Value = command.A, Amount = wait, Player = player.Id });
            return CommandResult.ChatCooldown;
        }

        if (!limits.Text.Take(TextRate, TextBurst, SimTime.Now))
            return CommandResult.ChatCooldown;
        if (audible)
            limits.RecordAudio(phrase.All);

        var said = GameEventFeed.About(GameEventKind.ChatWheel, player.Hero);
        GameEvents.Emit(said with { Value = command.A, Flag = phrase.All, Audience = phrase.All ? Team.None : said.Team });
        return CommandResult.Ok;
    }

    [ClearAtWorldStart]
    public static void Reset() => limitsByPlayer.Clear();

    private sealed class Limits
    {
        public TokenBucket Text;

        private readonly Queue<float> audio = [];
        private readonly Queue<float> allChatAudio = [];

        public float AudioWait(bool toAll) => MathF.Max(Wait(audio, AudioWindow), toAll ? Wait(allChatAudio, AllChatAudioWindow) : 0);

        public void RecordAudio(bool toAll)
        {
            audio.Enqueue(SimTime.Now);
            if (toAll)
                allChatAudio.Enqueue(SimTime.Now);
        }

        private static float Wait(Queue<float> times, float window)
        {
            while (times.TryPeek(out float oldest) && SimTime.Now - oldest >= window)
                times.Dequeue();
            return times.Count < PerWindow ? 0 : times.Peek() + window - SimTime.Now;
        }
    }
}
