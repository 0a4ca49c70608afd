using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One seat of a private lobby. A tap on a free one asks the server for it.</summary>
internal sealed class FriendSeat
{
    private const float NameLeft = 92;
    private const float TagWidth = 200;
    private const float Margin = 26;

    private readonly int slot;
    private readonly Image row;
    private readonly Image avatar;
    private readonly Label letter;
    private readonly Label name;
    private readonly Label tag;

    public FriendSeat(UiRect parent, int slot)
    {
        this.slot = slot;
        row = Panel(parent, $"Slot{slot}", "m_row", raycast: true);
        OnClick(Rect, Take);
        avatar = Img(Rect, "Ava", "slot");
        letter = Txt(Pin(avatar.Rect, Anchor.ML, 52, 52, 20), "L", "", 30, Gold2, font: Heading);
        Fill(letter.Rect);
        name = FormWidgets.Plain(Txt(Rect, "Name", "", 26, Ink, TextAlign.MiddleLeft, Semi));
        name.Wrap = false;
        tag = Txt(Rect, "Tag", "", 20, Muted, TextAlign.MiddleRight, Semi);
        Fill(tag.Rect, right: Margin);
    }

    public UiRect Rect => row.Rect;

    public void Show(NetSession session)
    {
        int index = session.Lobby.Members.FindIndex(member => member.Connected && member.Slot == slot);
        avatar.SetActive(index >= 0);
        if (index >= 0)
            ShowMember(session.Lobby.Members[index], session);
        else
            ShowFree();
    }

    private static string StateOf(LobbyMember member, LobbyState lobby)
    {
        if (member.Member == lobby.HostMember)
            return Colored("♛ хозяин", Gold2);

        return member.Ready ? Colored("✓ готов", Radiant) : "не готов";
    }

    private void ShowMember(LobbyMember member, NetSession session)
    {
        bool own = member.Member == session.MemberId;
        row.Sprite = S(own ? "m_row_on" : "m_row");
        row.Color = Color.White;
        letter.Text = string.IsNullOrEmpty(member.Name) ? "?" : $"{member.Name.EnumerateRunes().First()}".ToUpperInvariant();
        name.Text = member.Name ?? "";
        name.Color = own ? Gold2 : Ink;
        name.Size = 26;
        Fill(name.Rect, left: NameLeft, right: TagWidth);
        tag.Text = StateOf(member, session.Lobby) + (own ? "   вы" : "");
    }

    private void ShowFree()
    {
        row.Sprite = S("m_dash");
        row.Color = A(Color.White, 0.3f);
        name.Text = "+   Свободно — нажмите, чтобы сесть сюда";
        name.Color = Muted;
        name.Size = 22;
        Fill(name.Rect, left: Margin, right: Margin);
        tag.Text = "";
    }

    private void Take()
    {
        if (NetSession.Instance is { Connected: true } session && !session.Lobby.Members.Exists(member => member.Slot == slot))
            session.SendLobby(LobbyCmdKind.SetSlot, slot);
    }
}
