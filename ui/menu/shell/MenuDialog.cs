using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Something that fades in over the whole menu, on a veil that swallows touches. The back action goes to the topmost.</summary>
public abstract class MenuDialog
{
    protected const float OpenSeconds = 0.2f;
    protected const float CloseSize = 76;

    private const float CloseSeconds = 0.15f;

    private readonly OpacityGroup group;

    protected MenuDialog(MenuUi menu, string name, Color veil)
    {
        Menu = menu;
        Root = MenuWidgets.Overhang(Img(menu.Root, name, "white", veil, raycast: true).Rect);
        group = Root.Add<OpacityGroup>();
        Root.SetActive(false);
    }

    /// <summary>The veil, which reaches past the safe area.</summary>
    public UiRect Root { get; }

    /// <summary>False from the moment it begins to close.</summary>
    public bool IsOpen => Root.ActiveSelf && group.BlocksPointers;

    protected MenuUi Menu { get; }

    public virtual void Open()
    {
        Menu.PutOnTop(this);
        Root.SetActive(true);
        group.BlocksPointers = true;
        group.Alpha = 0;
        MenuTween.Fade(group, 1, OpenSeconds, Curve.EaseOut);
    }

    public void Close()
    {
        if (!IsOpen)
            return;

        group.BlocksPointers = false;
        MenuTween.Fade(group, 0, CloseSeconds, Curve.EaseIn, done: () => Root.SetActive(false));
    }

    public virtual void Back() => Close();
}
