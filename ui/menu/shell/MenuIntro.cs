using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The start of the program: the logo dissolves while the home page rises out of black.</summary>
internal static class MenuIntro
{
    private const float Pause = 0.35f;
    private const float LogoSeconds = 2;
    private const float LogoSize = 512;
    private const float BlackSeconds = 2;
    private const float BlackDelay = Pause + 0.65f;
    private const float PageSeconds = 1.2f;
    private const float ColumnSeconds = 0.55f;
    private const float ColumnDrop = 48;

    public static void Play(MenuUi menu)
    {
        var black = Img(menu.Root, "IntroBlack", "white", Color.Black);
        MenuWidgets.Overhang(black.Rect).MoveToBack();
        MenuTween.Tint(black, Color.Clear, BlackSeconds, Curve.EaseInOut, BlackDelay, black.Object.Destroy);

        var layer = Fill(MobileUi.Rect(menu.Rect, "IntroLogo")).Object.Add(new OpacityGroup { BlocksPointers = false });
        var logo = Img(layer.Rect, "Logo", MenuPictures.Icon("startup_background_logo"));
        Center(logo.Rect, LogoSize, LogoSize);
        MenuTween.Fade(layer, 0, LogoSeconds, Curve.EaseInOut, Pause, layer.Object.Destroy);
        MenuTween.Scale(logo.Rect, 1.2f, LogoSeconds, Curve.EaseInOut, Pause);
        MenuTween.Tint(logo, new Color(0.15f, 0.15f, 0.15f), LogoSeconds, Curve.EaseInOut, Pause);

        var home = menu.Home.Root;
        home.SetScale(0.85f);
        MenuTween.Scale(home, 1, PageSeconds, Curve.Ease, Pause);
        FadeIn(home, PageSeconds, Curve.Ease);

        var column = menu.Home.PlayButton.Column;
        var place = column.Position;
        column.Position = place - Vector2.UnitY * ColumnDrop;
        MenuTween.Move(column, place, ColumnSeconds, Curve.EaseInOut, Pause);
        FadeIn(column, ColumnSeconds, Curve.EaseInOut);
    }

    private static void FadeIn(UiRect element, float seconds, Curve curve)
    {
        var group = element.Object.GetOrAdd<OpacityGroup>();
        group.Alpha = 0;
        MenuTween.Fade(group, 1, seconds, curve, Pause);
    }
}
