namespace Kelvo.Ui;

/// <summary>Hands the match's events and the answers to the player's commands to whatever shows or plays them.</summary>
internal sealed class HudFeed(MobileHud hud)
{
    private HeroMirror Hero => hud.Hero;

    public void OnGameEvent(GameEvent e)
    {
        switch (e.Kind)
        {
            case GameEventKind.HeroKilled:
                OnHeroKilled(e);
                break;
            case GameEventKind.BuildingDestroyed:
                OnBuildingDestroyed(e);
                break;
            case GameEventKind.RunePicked when e.Team == Hero.Team:
                hud.Toast(EventTexts.RunePicked(e), MinimapIcons.Get(Runes.MinimapIcon((RuneType)e.Value)));
                break;
            case GameEventKind.ItemPicked when e.Detail == ItemNames.Aegis:
                hud.Toast(EventTexts.AegisPicked(e), ItemIcon(ItemNames.Aegis));
                break;
            case GameEventKind.RoshanKilled when e.Team is Team.Radiant or Team.Dire:
                hud.Toast(EventTexts.RoshanKilled(e.Team), ItemIcon(ItemNames.Aegis));
                break;
            case GameEventKind.Glyph:
                hud.Toast(EventTexts.Glyph(e.Team));
                KelvoSound.PlayUi("building_alarm");
                break;
            case GameEventKind.GameOver:
                hud.ShowGameOver(e.Team);
                break;
            case GameEventKind.DamageTaken:
                hud.DeathCard.OnEvent(e);
                break;
            case GameEventKind.GameStarted:
                KelvoSound.Play("GameStart.RadiantAncient", hud.Rig.Focus);
                KelvoSound.Play("GameStart.DireAncient", hud.Rig.Focus);
                break;
            case GameEventKind.OutpostCaptured:
                bool ours = e.Team == Hero.Team;
                hud.Toast(EventTexts.OutpostCaptured(e.Name, ours));
                KelvoSound.Play(ours ? "Outpost.Captured.Notification" : "Outpost.Captured", hud.Rig.Focus);
                break;
            case GameEventKind.TormentorKilled:
                hud.Toast(EventTexts.TormentorKilled(e));
                break;
            case GameEventKind.RoshanRoar:
                hud.Toast(EventTexts.RoshanRoar(e.Team), hud.BossTimers.RoshanIcon);
                KelvoSound.Play("Roshan.RevengeRoar.Layer", GameClient.Roshan.Pos);
                break;
            case GameEventKind.ChatWheel when ChatWheelDef.Get(e.Value) is { } phrase:
                hud.ChatFeed.Add(EventTexts.Phrase(e, phrase));
                KelvoSound.PlayUi(string.IsNullOrEmpty(phrase.Sound) ? "ui_chat" : phrase.Sound);
                break;
            case GameEventKind.ChatWheelCooldown:
                hud.ChatFeed.Add(EventTexts.PhraseCooldown(e));
                break;
            case GameEventKind.CourierKilled:
                hud.Toast(EventTexts.CourierKilled(e.Team), ItemIcon("item_courier"));
                break;
            case GameEventKind.Ping:
                OnPing(e);
                break;
        }
    }

    public void OnFeedback(GameCommand command, CommandResult result)
    {
        if (command.Type is CommandType.Pause or CommandType.Resume)
            AnswerPause(command.Type, result);
        else if (result == CommandResult.Ok)
            Confirm(command);
        else if (RefusalTexts.For(Hero, command, result) is { } reason)
            hud.Refuse(reason);
    }

    private static Sprite? ItemIcon(string item) => ItemDef.Get(item)?.IconSprite;

    private void AnswerPause(CommandType wish, CommandResult result)
    {
        if (PauseTexts.For(wish, result, HudPauseButton.Pause?.PausesLeft) is { } text)
            hud.Toast(text);
    }

    private void Confirm(in GameCommand command)
    {
        switch (command.Type)
        {
            case CommandType.Buyback:
                hud.Toast(EventTexts.Buyback(Hero));
                break;
            case CommandType.CraftNeutral or CommandType.ChooseNeutral:
                KelvoSound.PlayUi(command.Type == CommandType.CraftNeutral ? "neutral_craft" : "item_combine");
                break;
            case CommandType.Sell:
                KelvoSound.PlayUi("sell");
                break;
            case CommandType.Buy:
                KelvoSound.PlayUi("buy");
                break;
        }
    }

    private void OnHeroKilled(in GameEvent e)
    {
        hud.Toast(EventTexts.HeroKilled(e), MobileHud.HeroPortrait(e.Name));
        if (e.Entity != Hero.Id)
        {
            KelvoSound.PlayUi(e.Team == Hero.Team ? "jingle_kill_other" : "jingle_kill_own");
            return;
        }

        hud.DeathCard.OnEvent(e);
        KelvoSound.PlayUi("jingle_death_self");
    }

    private void OnBuildingDestroyed(in GameEvent e)
    {
        hud.BuildingMarkers.HideNear(e.Pos);
        switch ((BuildingKind)e.Type)
        {
            case BuildingKind.Tower:
                hud.Toast(EventTexts.TowerDestroyed(e));
                break;
            case BuildingKind.Barracks:
                hud.Toast(EventTexts.BarracksDestroyed(e));
                break;
            case BuildingKind.Ancient:
                hud.Rig.ResetZoom();
                hud.Rig.LookAt(e.Pos);
                break;
        }
    }

    private void OnPing(in GameEvent e)
    {
        hud.Minimap.Pings.Show(e.Pos, MobileMapPanel.PingColor(e.Value));
        hud.MapPanel.ShowPing(e.Pos, e.Value);
        KelvoSound.PlayUi(e.Value == MobileMapPanel.WarningPing ? "ping_danger" : "General.Ping");
        hud.ChatFeed.Add(EventTexts.Ping(e));
    }
}
