using System.Collections;

namespace Marvessa;

/// <summary>
/// The match scene of an online match: shows what the session's server sends, waits for the own hero, and answers to the end of the
/// match and to the loss and return of the connection.
/// </summary>
internal sealed class RemoteMatch(GameBootstrap match, MatchSetup setup, NetSession session, MatchView view) : Component
{
    /// <summary>A little longer than the server waits for the other players to load.</summary>
    private const float HeroWait = NetConfig.LoadTimeout + 10;

    private bool entered;

    /// <summary>Null until the game is decided.</summary>
    private Team? winner;

    /// <summary>Leaves the match before its end; the menu says why, unless the player wanted it.</summary>
    public static void Abandon(string? why)
    {
        MenuUi.PendingError = why;
        Leave();
    }

    protected override void OnCreate()
    {
        var spawn = MapData.SpawnPoints.GetValueOrDefault(setup.Team)?.FirstOrDefault() ?? default;
        view.Rig.SnapTo(KelvoCameraRig.FocusFor(spawn, setup.Team));
        MobileHud.OnReturnToMenu = Leave;
        NetSession.MatchEnded += OnMatchEnded;
        NetSession.Lost += OnLost;
        NetSession.Rejoined += OnRejoined;
        GameClient.MatchEvent += OnMatchEvent;
        view.World.Object.Add<ClientNav>();
        RemoteGame.Attach(session.Pipeline!);
        view.Attach(setup.LocalPlayer, session.Pipeline);
        KelvoWarmup.BeginLoading(session.Start!.Players.Select(player => player.Hero), ready: null);
        Routines.Start(this, Enter());
    }

    protected override void OnDestroy()
    {
        NetSession.MatchEnded -= OnMatchEnded;
        NetSession.Lost -= OnLost;
        NetSession.Rejoined -= OnRejoined;
        GameClient.MatchEvent -= OnMatchEvent;
    }

    private static void Leave()
    {
        NetSession.Instance?.Leave();
        AppFlow.ReturnToMenu();
    }

    private IEnumerator Enter()
    {
        var banner = NetLoadingBanner.Create();
        while (KelvoWarmup.LoadingBusy && session.InMatch)
            yield return null;

        if (session.InMatch)
        {
            session.SendMapLoaded();
            if (session.Start is { InProgress: false })
                banner.AwaitOthers();
            Log.Info($"[Net] Карта загружена: игрок {setup.LocalPlayer}, {setup.Hero}, сторона {setup.Team}, "
                + $"сервер {session.Host}:{session.Port}");
        }

        yield return AwaitHero(HeroWait);
        banner.Object.Destroy();
        if (NetSession.Instance != session)
            yield break;

        if (ClientWorld.Me is { View: not null })
            match.Hud = MobileHud.Create(GameClient.Hero, view.Rig);
        if (session.Ended || winner is not null)
            ShowEnd();
        else if (match.Hud is null)
            GiveUpWaiting();
        entered = true;
    }

    /// <summary>Ends with the camera on the own hero, or without it when the time is up or the match is over.</summary>
    private IEnumerator AwaitHero(float seconds)
    {
        while (ClientWorld.Me is not { View: not null } && session.InMatch && seconds >= 0)
        {
            yield return null;
            if (!session.Reconnecting)
                seconds -= Time.UnscaledDelta;
        }

        view.FollowOwnHero();
    }

    private void GiveUpWaiting()
    {
        Log.Error("[Net] Не дождались своего героя");
        Abandon("Сервер не прислал героя");
    }

    private void ShowEnd()
    {
        winner ??= (Team)session.EndWinner;
        if (!GameClient.Hero.Ready)
            GameClient.Introduce(session.Start!);
        match.KeepResult(winner.Value);
        session.ForgetSeat();
        if (match.Hud is null)
            Leave();
        else
            match.Hud.ShowGameOver(winner.Value);
    }

    private void OnMatchEvent(GameEvent happened)
    {
        if (happened.Kind != GameEventKind.GameOver)
            return;

        winner = happened.Team;
        session.ForgetSeat();
    }

    private void OnMatchEnded(NetSession ended)
    {
        if (entered)
            ShowEnd();
    }

    private void OnRejoined(NetSession rejoined)
    {
        if (entered)
            Routines.Start(this, AwaitHero(NetConfig.LoadTimeout));
    }

    private void OnLost(NetSession lost)
    {
        if (winner is not null)
            lost.Leave();
        else
            Abandon(lost.WhyLost);
    }
}
