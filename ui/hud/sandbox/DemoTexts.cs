using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

/// <summary>What the sandbox panel says to the answers to its commands.</summary>
internal static class DemoTexts
{
    /// <summary>Null when there is nothing to say.</summary>
    /// <param name="before">The switches as they were when the command was given.</param>
    public static string? For(DemoAction action, bool done, DemoFlags before) => (action, done) switch
    {
        (DemoAction.SpawnAlly, true) => Localize("SpawnAlly_Msg", "Союзник создан"),
        (DemoAction.SpawnAlly, false) => Localize("MaxAllies_Msg", "Невозможно добавить больше союзников"),
        (DemoAction.SpawnEnemy, true) => Localize("SpawnEnemy_Msg", "Враг создан"),
        (DemoAction.SpawnEnemy, false) => Localize("MaxEnemies_Msg", "Невозможно добавить больше врагов"),
        (DemoAction.FreeSpells, true) => Switched("FreeSpells", "Бесконечная мана", before.HasFlag(DemoFlags.FreeSpells)),
        (DemoAction.LaneCreeps, true) => Switched("SpawnCreeps", "Волны крипов", before.HasFlag(DemoFlags.LaneCreeps)),
        (DemoAction.Towers, true) => Switched("TowersEnabled", "Башни", before.HasFlag(DemoFlags.Towers)),
        _ => null,
    };

    private static string Switched(string key, string subject, bool wasOn) =>
        wasOn ? Localize(key + "Off_Msg", subject + ": выкл.") : Localize(key + "On_Msg", subject + ": вкл.");
}
