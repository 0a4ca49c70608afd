namespace Kelvo.Ui;

/// <summary>The menu's ways online. The other pages reach search, lobbies and account through here only.</summary>
public sealed class OnlineMenu(MenuUi menu)
{
    /// <summary>Whether the address of an online service is set.</summary>
    public static bool HasService => false;

    public static string AccountName => Settings.GetString("kelvo.account.name");

    /// <summary>The hero whose icon stands for the player; empty when none is chosen.</summary>
    public static string AccountAvatar => Settings.GetString("kelvo.account.avatar");

    /// <summary>Whether a match is being searched for. No other can be started meanwhile.</summary>
    public bool Searching { get; private set; }

    /// <summary>The name and the avatar that stand for the player, also without an account.</summary>
    public (string Name, string Avatar) Identity =>
        (AccountName is { Length: > 0 } name ? name : "Игрок", AccountAvatar is { Length: > 0 } avatar ? avatar : menu.Choices.Hero);

    public void PlayPressed() => Refuse();

    public void CancelSearch()
    {
        Searching = false;
        menu.Home.PlayButton.ShowSearch(on: false, error: null);
    }

    /// <param name="byCode">Opens on joining a room rather than on creating one; null keeps the tab that was shown last.</param>
    public void OpenFriend(bool? byCode = null) => Refuse();

    public void OpenAccount() => Refuse();

    public void OpenOwnServer() => Refuse();

    private void Refuse()
    {
        menu.Go(MenuUi.Page.Home);
        menu.Home.PlayButton.ShowSearch(on: false, "Нет связи");
    }
}
