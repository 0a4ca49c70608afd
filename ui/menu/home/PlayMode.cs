using HomeMode = Kelvo.Ui.MenuUi.HomeMode;

namespace Kelvo.Ui;

/// <summary>How a way to play is presented. Its art is the icon and the place of a hero.</summary>
internal sealed record PlayMode(string Title, string Subtitle, string Description, string ArtHero)
{
    public static PlayMode Of(HomeMode mode) => mode switch
    {
        HomeMode.Bots => new(
            "С БОТАМИ",
            $"{MenuTexts.DifficultyName(PlayChoices.Difficulty)} боты · без сети",
            "Тренировка без сети. Сложность и сторона — здесь.",
            "npc_kelvo_hero_lion"),
        HomeMode.Custom => new(
            "СВОЯ ИГРА",
            "Закрытая комната по коду",
            "Закрытая комната по коду. Двое на разных сторонах — дуэль на миду.",
            "npc_kelvo_hero_nevermore"),
        HomeMode.Sandbox => new(
            "ПЕСОЧНИЦА",
            "Любой герой, уровни и предметы",
            "Любой герой, уровни, предметы и манекены. Опробовать связки.",
            "npc_kelvo_hero_invoker"),
        _ => new(
            "ОНЛАЙН 5 × 5",
            "Пустые места займут боты",
            "Матч с живыми игроками. Через 60\u00a0с пустые места займут боты.",
            "npc_kelvo_hero_juggernaut"),
    };
}
