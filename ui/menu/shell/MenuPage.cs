using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A page of the menu. It builds its elements in its constructor and refills them in <see cref="Enter"/>.</summary>
public abstract class MenuPage
{
    private const float HiddenScale = 0.98f;
    private const float HiddenAlpha = 0.01f;
    private const float InSeconds = 0.15f;
    private const float OutSeconds = 0.35f;
    private const float OutDelay = 0.1f;

    /// <summary>The time after which hardly anything is left to see of a page that fades out.</summary>
    internal const float FadedSeconds = OutDelay + OutSeconds / 2;

    private readonly OpacityGroup group;

    /// <param name="menu">The shell.</param>
    /// <param name="name">The name of the root, which is that of the page in <see cref="MenuUi.Page"/>.</param>
    /// <param name="hasTopBar">A page without the bar gets the whole screen.</param>
    protected MenuPage(MenuUi menu, string name, bool hasTopBar = true)
    {
        Menu = menu;
        HasTopBar = hasTopBar;
        Root = Fill(MobileUi.Rect(hasTopBar ? menu.Pages : menu.Root, name));
        if (!hasTopBar)
            Root.Object.SiblingIndex = menu.Pages.Object.SiblingIndex + 1;
        group = Root.Add<OpacityGroup>();
        Root.SetActive(false);
    }

    public UiRect Root { get; }

    public bool HasTopBar { get; }

    public virtual bool HasBackButton => false;

    /// <summary>Whether the stage's hero is seen behind this page.</summary>
    public virtual bool HasStage => false;

    /// <summary>How far below the top the back button's centre is.</summary>
    internal virtual float BackButtonY => 166;

    protected MenuUi Menu { get; }

    /// <summary>Runs each time the page is gone to, once it is shown.</summary>
    public virtual void Enter(bool animate)
    {
    }

    public virtual void Leave(MenuUi.Page next)
    {
    }

    /// <summary>Runs in every frame while this is the current page.</summary>
    public virtual void Tick()
    {
    }

    /// <summary>What the back button and Escape do while nothing lies over the page.</summary>
    public virtual void Back() => Menu.GoToPrevious();

    internal void Show(bool animate)
    {
        if (!Root.ActiveSelf || group.Alpha < HiddenAlpha)
        {
            group.Alpha = 0;
            Root.SetScale(HiddenScale);
        }

        Root.SetActive(true);
        TakePointers(true);
        MenuTween.Fade(group, 1, animate ? InSeconds : 0, Curve.EaseIn);
        MenuTween.Scale(Root, 1, animate ? InSeconds : 0, Curve.EaseIn);
    }

    // Showing the page again replaces the fade, and with it the step that would switch the page off.
    internal void Hide(bool animate)
    {
        float seconds = animate ? OutSeconds : 0;
        float delay = animate ? OutDelay : 0;
        TakePointers(false);
        MenuTween.Scale(Root, HiddenScale, seconds, Curve.PageOut, delay);
        MenuTween.Fade(group, 0, seconds, Curve.PageOut, delay, () => Root.SetActive(false));
    }

    private void TakePointers(bool on)
    {
        group.BlocksPointers = on;
        group.Interactable = on;
    }
}
