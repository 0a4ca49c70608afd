namespace Kelvo.Tools;

/// <summary>
/// The HUD's panels over a bot match. Options: "--seed N", "--player 0..9", "--time SECONDS", "--item NAME", "--ability N".
/// </summary>
internal static class PanelGallery
{
    private const float DefaultTime = 600;

    /// <summary>Until the end's title has settled and its button shows.</summary>
    private const float EndSeconds = 6;

    [GalleryEntry("panel",
        "over a match: shop, hero, score, map, settings, scepter, shard, tooltip, death, recap, layout, chat, courier, item, end",
        Width = 1280, Height = 720)]
    private static void Show(GalleryStage stage)
    {
        var options = stage.Options;
        var match = new WatchedMatch(options.Number("seed", 1), options.Number("player", 0));
        match.SkipUntil(options.Number("time", DefaultTime));
        if (stage.Argument is "scepter" or "shard")
            match.WatchFirst(hero => (stage.Argument == "scepter" ? hero.ScepterChoiceIds : hero.ShardChoiceIds).Count > 0);
        var rig = match.Show(KelvoQualityLevel.Low, stage.Camera, stage.Sun);
        MobileUi.EnsureEventSystem();
        var hud = MobileHud.Create(GameClient.Hero, rig);
        var item = ItemDef.Get(options.Text("item"));

        hud.OpenScreen(stage.Argument);
        switch (stage.Argument)
        {
            case "shop" when item is not null:
                hud.Object.GetInChildren<MobileShop>()!.Select(item);
                break;
            case "tooltip":
                ShowTooltip(hud, item, options.Number("ability", 0));
                break;
            case "death":
                KillOwnHero(hud);
                break;
            case "recap":
                KillOwnHero(hud);
                stage.Host.Advance(0.1f);
                Click(hud.Root.Find("Death/Card/Details"));
                break;
            case "layout":
                hud.OpenLayoutEditor();
                stage.Host.Advance(0.1f);
                Click(hud.Part("Glyph"));
                break;
            case "chat":
                CosmeticsDef.Enabled = true;
                Click(hud.Part("Chat"));
                break;
            case "courier":
                Click(hud.Part("Courier"));
                break;
            case "item":
                OpenItemMenu(hud, stage);
                break;
            case "end":
                hud.ShowGameOver(stage.Options.Has("lost") ? hud.Hero.Team.Other() : hud.Hero.Team);
                stage.Host.Advance(EndSeconds);
                break;
            default:
                if (!hud.PanelOpen)
                    throw new GalleryException($"There is no panel \"{stage.Argument}\".");
                break;
        }
        stage.Host.Advance(0.5f);
    }

    private static void ShowTooltip(MobileHud hud, ItemDef? item, int ability)
    {
        var anchor = MobileUi.At(MobileUi.Rect(hud.Root, "Anchor"), Anchor.BR, 2000, 800, 150, 150);
        if (item is not null)
            MobileTooltip.ShowItem(new ItemMirror(0, item) { CooldownTotal = item.Cooldown(1), ManaCost = item.ManaCost(1) }, anchor);
        else
            MobileTooltip.ShowAbility(hud.Hero.Abilities.ElementAtOrDefault(ability), anchor);
    }

    private static void Click(UiRect? element) => Input.PostClick(element!.ScreenArea.Center);

    private static void OpenItemMenu(MobileHud hud, GalleryStage stage)
    {
        var slot = hud.Part("Items/Slot0")!.ScreenArea.Center;
        Input.PostPointer(InputKind.PointerDown, slot);
        stage.Host.Advance(0.6f);
        Input.PostPointer(InputKind.PointerUp, slot);
    }

    private static void KillOwnHero(MobileHud hud)
    {
        var heroes = MatchServer.Players.Select(player => player.Hero!).ToList();
        var own = heroes.First(hero => hero.Def == hud.Hero.Def);
        var enemy = heroes.First(hero => hero.Team != own.Team);
        own.TakeDamage(new DamageInfo(enemy, enemy.Abilities[0], own.Health / 2, DamageType.Magical));
        own.TakeDamage(new DamageInfo(enemy, null, own.MaxHealth, DamageType.Pure));
    }
}
