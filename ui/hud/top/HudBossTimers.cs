using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

/// <summary>Shows what the player's side knows of the two bosses; a tap on either says it in a sentence.</summary>
internal sealed class HudBossTimers
{
    private const float CentreX = 504f;
    private const float RoshanY = 150f;
    private const float TormentorY = 290f;

    private static readonly BossTimerLook RoshanLook = new(FaceShare: 0.6f, DeadBrightness: 0.6f, DeadWash: Color.Hex(0xeaeaff));
    private static readonly BossTimerLook TormentorLook = new(FaceShare: 0.66f, DeadBrightness: 0.4f, DeadWash: Color.Hex(0xeaf8ff));

    private readonly Sprite? torTop = Resources.Load<Sprite>("BossTimers/tormentor_timer_icon_dire");
    private readonly Sprite? torBottom = Resources.Load<Sprite>("BossTimers/tormentor_timer_icon_radiant");
    private readonly HudBossTimer roshan;
    private readonly HudBossTimer tormentor;

    public HudBossTimers(MobileHud hud)
    {
        var layer = MobileUi.Fill(MobileUi.Rect(hud.Controls, "BossTimers")).Batched();
        roshan = new HudBossTimer(layer, "Roshan", RoshanLook, () => hud.Toast(RoshanSentence(GameClient.Roshan), RoshanIcon));
        tormentor = new HudBossTimer(
            layer, "Tormentor", TormentorLook, () => hud.Toast(TormentorSentence(GameClient.Tormentor), TormentorIcon));
        hud.Layout.Reserve(roshan.Rect.PlaceAt(Anchor.TL, CentreX, RoshanY), HudRoom.Elsewhere);
        hud.Layout.Reserve(tormentor.Rect.PlaceAt(Anchor.TL, CentreX, TormentorY), HudRoom.Elsewhere);
        hud.Layout.Register("bosstimers", Localize("KELVO_HudLayout_BossTimers", "Таймеры Рошана и Терзателя"), layer, group: true);
    }

    public Sprite? RoshanIcon { get; } = Resources.Load<Sprite>("BossTimers/roshan_timer_roshan");

    private Sprite? TormentorIcon => GameClient.Tormentor.Top ? torTop : torBottom;

    public void Show()
    {
        roshan.Show(GameClient.Roshan, RoshanIcon);
        tormentor.Show(GameClient.Tormentor, TormentorIcon);
    }

    private static string RoshanSentence(BossState state)
    {
        string sentence = state.Status switch
        {
            BossStatus.Dead => Localize(
                "KELVO_Tooltip_RoshanTimerMessage_BaseTime", "Рошан мёртв. Он может воскреснуть уже через {s:roshan_respawn_time}."),
            BossStatus.Alive => Localize(
                "KELVO_Tooltip_RoshanTimerMessage_RoshanIsAlive", "Рошан жив и находится в {s:roshan_cave_location} логове."),
            _ => Localize(
                "KELVO_Tooltip_RoshanTimerMessage_VariableTime",
                "Рошан может быть в {s:roshan_cave_location} логове. Он точно воскреснет через {s:roshan_respawn_time}."),
        };
        string place = state.Top ? Localize("KELVO_Roshan_Top", "верхнем") : Localize("KELVO_Roshan_Bottom", "нижнем");
        return sentence.Replace("{s:roshan_cave_location}", place).Replace("{s:roshan_respawn_time}", TimeLeft(state)).Replace('\n', ' ');
    }

    private static string TormentorSentence(BossState state)
    {
        const string Awaited = "%s1 Терзатель появится в %s2 разломе через %s3.";
        string sentence = state.Status switch
        {
            BossStatus.Alive => Localize("KELVO_Chat_TormentorTimerMessage_Alive", "%s1 Терзатель жив и находится в %s2 разломе."),
            BossStatus.NotSpawned => Localize("KELVO_Chat_TormentorTimerMessage_FirstSpawn", Awaited),
            _ => Localize("KELVO_Chat_TormentorTimerMessage_Respawning", Awaited),
        };
        string place = state.Top ? Localize("KELVO_Tormentor_Top", "верхнем") : Localize("KELVO_Tormentor_Bottom", "нижнем");
        return sentence.Replace("%s1 ", "").Replace("%s2", place).Replace("%s3", TimeLeft(state)).Replace('\n', ' ');
    }

    private static string TimeLeft(BossState state) => MobileUi.MinutesAndSeconds(HudBossTimer.SecondsLeft(state)).ToString();
}
