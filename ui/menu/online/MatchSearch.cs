namespace Kelvo.Ui;

/// <summary>The search behind the play button: asks the service for a room, joins it, and goes where the server then is.</summary>
internal sealed class MatchSearch(MenuUi menu)
{
    /// <summary>How often another room is asked for when one has started its match in the meantime.</summary>
    private const int Retries = 2;

    private Routine? request;
    private float startedAt;
    private int shownSecond;
    private int retries;
    private string status = "";
    private string name = "";

    public bool Running { get; private set; }

    public void Begin()
    {
        menu.Slides.ClosePlay();
        NetSession.Instance?.Leave();
        Running = true;
        name = OnlineMenu.NetName;
        startedAt = Time.Unscaled;
        shownSecond = -1;
        retries = 0;
        menu.Home.PlayButton.ShowSearch(on: true, error: null);
        RequestRoom(OnlineService.SigningIn);
    }

    public void Cancel()
    {
        if (!Running)
            return;

        request?.Stop();
        NetSession.Instance?.Leave();
        End();
    }

    public void Tick()
    {
        if (!Running)
            return;

        int second = (int)(Time.Unscaled - startedAt);
        if (second != shownSecond)
            menu.Home.PlayButton.Status.Text = $"{MenuTexts.Duration(second)} · {status}";
        shownSecond = second;
        if (request is { IsRunning: true })
            return;

        if (NetSession.Instance is { } session)
            Watch(session);
        else
            End();
    }

    private void RequestRoom(string firstStatus)
    {
        status = firstStatus;
        request = Routines.Start(menu, OnlineService.Play(name, text => status = text, Join));
    }

    private void Join(OnlineService.Result seat)
    {
        if (seat.Error is not null)
        {
            End(seat.Error);
            return;
        }

        status = OnlineMenu.JoiningText(seat);
        NetSession.JoinTicket(seat.Host, seat.Port, seat.Ticket, name);
    }

    private void Watch(NetSession session)
    {
        if (session.Connected)
        {
            Arrive(session);
        }
        else if (session.Client is { State: NetClientState.Rejected, RejectReason: NetRejectReason.Started } && retries++ < Retries)
        {
            session.Leave();
            RequestRoom("Ищем другую комнату…");
        }
        else if (OnlineMenu.FailureOf(session) is { } failure)
        {
            End(failure);
        }
    }

    private void Arrive(NetSession session)
    {
        if (session is { Rules: null, Start: null, LobbyVersion: 0 })
        {
            status = "Комната найдена…";
            return;
        }

        End();
        if (OnlineMenu.HasStarted(session))
            menu.Online.Follow(session);
        else
            menu.Go(SessionPage.Of(session));
    }

    private void End(string? error = null)
    {
        Running = false;
        menu.Home.PlayButton.ShowSearch(on: false, error);
    }
}
