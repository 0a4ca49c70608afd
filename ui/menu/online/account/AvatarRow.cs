using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A row of heroes' icons of which one is chosen.</summary>
internal sealed class AvatarRow(UiRect row, IReadOnlyList<string> heroes)
{
    private const int Offered = 11;
    private const float Gap = 12;
    private const float FrameWidth = 4;
    private const float ChosenScale = 1.08f;

    private readonly List<Image> frames = [];

    /// <summary>A hero's unit name.</summary>
    public string Chosen { get; private set; } = "";

    /// <summary>The present avatar comes first, and is chosen.</summary>
    public void Show(string current)
    {
        Clear(row);
        frames.Clear();
        float pitch = row.Width / Offered;
        foreach (string hero in heroes.Prepend(current).Distinct().Take(Offered))
        {
            var cell = Pos(MenuWidgets.TouchArea(row, hero), pitch * frames.Count, 0, pitch - Gap, pitch - Gap);
            MenuWidgets.Pressable(cell, () => Pick(hero));
            var frame = Img(cell, "Frame", "white");
            Fill(frame.Rect);
            Fill(Img(frame.Rect, "Icon", HeroIcon(hero)).Rect, FrameWidth, FrameWidth, FrameWidth, FrameWidth);
            frames.Add(frame);
        }
        Pick(current);
    }

    private void Pick(string hero)
    {
        Chosen = hero;
        foreach (var frame in frames)
        {
            bool chosen = frame.Rect.Parent!.Name == hero;
            frame.Color = chosen ? Gold2 : A(Ink, 0.12f);
            frame.Rect.SetScale(chosen ? ChosenScale : 1);
        }
    }
}
