namespace Kelvo.Ui;

/// <summary>How many people sit on each side of a private lobby, and what game that makes. The server has the last word.</summary>
public readonly record struct LobbySeating(int Radiant, int Dire)
{
    public const int PerSide = 5;

    private static readonly ModeTexts Waiting = new(
        "Ждём игроков",
        "На каждой стороне — хотя бы один игрок",
        "Нужен хотя бы один игрок на каждой стороне. Отправьте друзьям код лобби.",
        ["Вдвоём на разных сторонах — «1 на 1 · мид».", "Трое и больше — обычная игра на всей карте.", "До 10 человек, ботов нет."]);

    public bool BothSides => Radiant > 0 && Dire > 0;

    public ModeTexts Mode => this switch
    {
        { BothSides: false } => Waiting,
        (1, 1) => Duel,
        _ => Ordinary,
    };

    private static ModeTexts Duel => new(
        "1 на 1 · мид",
        "Правила игры 1 на 1",
        MenuWidgets.L(
            "kelvo_play_1v1_desc", "Сразитесь с другим игроком на центральной линии. Игра идёт до двух смертей или разрушения башни."),
        [
            "До двух смертей или потери башни.",
            "Можно взять того же героя, что и соперник.",
            "Его героя не видно, пока не выберете своего.",
            "Крипы только на миду, боковые башни неуязвимы.",
            "Нет первых рун: богатства в 0:00 и водяных в 2:00.",
        ]);

    private ModeTexts Ordinary => new(
        $"Обычная игра · {Radiant} на {Dire}",
        Radiant == Dire ? "Стороны ровные, вся карта" : "Стороны неровные — так тоже можно",
        "Вся карта, обычные правила. Ботов нет — играют только те, кто зашёл.",
        [
            "Обычные правила Кельво, вся карта.",
            "Стороны могут быть неровными — ботов нет.",
            "Перейти на другую сторону — нажмите на свободное место.",
        ]);

    public static LobbySeating Of(LobbyState lobby) => new(
        lobby.Members.Count(member => member is { Connected: true, Slot: < PerSide }),
        lobby.Members.Count(member => member is { Connected: true, Slot: >= PerSide and < 2 * PerSide }));

    /// <summary>The seated members who are ready; the host always is.</summary>
    public static int CountReady(LobbyState lobby) =>
        lobby.Members.Count(member => member is { Connected: true, Slot: < 2 * PerSide } && !IsAwaited(lobby, member));

    /// <summary>Null when the host may start.</summary>
    public static string? WhyNoStart(LobbyState lobby)
    {
        if (!Of(lobby).BothSides)
            return "Нужен игрок на каждой стороне";

        var awaited = lobby.Members.FindAll(member => IsAwaited(lobby, member));
        return awaited.Count == 0 ? null : $"Ждём готовности: {string.Join(", ", awaited.Select(member => member.Name))}";
    }

    private static bool IsAwaited(LobbyState lobby, LobbyMember member) =>
        member is { Connected: true, Ready: false } && member.Member != lobby.HostMember;

    public sealed record ModeTexts(string Name, string Sub, string Description, string[] Rules);
}
