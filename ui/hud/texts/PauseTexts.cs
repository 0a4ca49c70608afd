using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

/// <summary>The answers to a wish to pause or to go on.</summary>
public static class PauseTexts
{
    /// <summary>Null when there is nothing to say.</summary>
    /// <param name="pausesLeft">How often the player may still pause; null offline.</param>
    public static string? For(CommandType wish, CommandResult result, int? pausesLeft) => (wish, result) switch
    {
        (CommandType.Resume, CommandResult.NotYet) =>
            Localize("KELVO_Chat_CantUnpauseTeam", "Вы ещё не можете возобновить игру, находясь в этой команде."),
        (CommandType.Resume, _) => null,
        (_, CommandResult.Ok) => Paused(pausesLeft ?? 0),
        (_, CommandResult.Failed) when pausesLeft == 0 => Localize("KELVO_Chat_NoPausesLeft", "Вы больше не можете приостанавливать игру."),
        (_, CommandResult.Cooldown or CommandResult.NotYet) =>
            Localize("KELVO_Chat_PauseTooEarly", "Вы пока что не можете приостановить игру."),
        _ => Localize("KELVO_Chat_CantPause", "Вы не можете приостановить игру."),
    };

    private static string Paused(int pausesLeft)
    {
        string line = Localize("KELVO_Chat_YouPaused", "Вы приостановили игру; вы можете приостановить игру ещё %s1 раз(а).");
        return ChatText.Chat(line, HudWidgets.Digits(pausesLeft)).ToString();
    }
}
