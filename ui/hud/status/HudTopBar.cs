using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The clock, the score and the ten heroes. It changes once in each second of the match.</summary>
internal sealed class HudTopBar
{
    private const int TeamSize = 5;
    private const float CentreY = 48f;
    private const float Width = 1300f;
    private const float Height = 76f;
    private const float SlotPitch = 98f;
    private const float CentreX = 16f + TeamSize * SlotPitch;
    private const float CentreWidth = 294f;

    private readonly Side radiant;
    private readonly Side dire;
    private readonly Image dayIcon;
    private readonly Label clock;
    private int? shownSecond;

    public HudTopBar(MobileHud hud)
    {
        var bar = At(Panel(hud.Controls, "TopBar", raycast: true).Rect, Anchor.TC, W / 2, CentreY, Width, Height).Batched();
        OnClick(bar, () => hud.OpenScreen("score"));
        HudLongPressTip.Add(bar, "Таблица счёта");
        hud.Layout.Register("topbar", "Верхняя панель", bar);

        radiant = new Side(Team.Radiant, Score(bar, "ScoreR", Radiant, CentreX + 4), Slots(bar, 0, 16f));
        dire = new Side(Team.Dire, Score(bar, "ScoreD", Dire, CentreX + 214), Slots(bar, TeamSize, CentreX + CentreWidth));
        dayIcon = Img(bar, "Day", "ico_sun");
        Pos(dayIcon.Rect, CentreX + 130, 4, 28, 28);
        clock = Overprint(bar, "Clock", 32, Ink);
        Pos(clock.Rect, CentreX + 84, 30, 120, 40);
    }

    public void Show(float matchTime)
    {
        if (shownSecond == Maths.Floor(matchTime))
            return;

        shownSecond = Maths.Floor(matchTime);
        clock.Print(MobileHud.ClockText(matchTime));
        dayIcon.Sprite = S(VisionMap.IsDay(matchTime) ? "ico_sun" : "ico_moon");
        Show(radiant);
        Show(dire);
    }

    private static Label Score(UiRect bar, string name, Color color, float x)
    {
        var score = Overprint(bar, name, 44, color, font: Heading);
        Pos(score.Rect, x, 6, 70, 64);
        return score;
    }

    private static HeroSlot[] Slots(UiRect bar, int first, float left) => [.. Enumerable.Range(0, TeamSize).Select(i =>
    {
        var back = Pos(Img(bar, $"Slot{first + i}", "slot").Rect, left + SlotPitch * i, 12, 92, 52);
        var slot = new HeroSlot(Img(back, "P"), BarFill(back, "Hp", "white", Hp), Overprint(back, "R", 26, Color.White));
        Fill(slot.Portrait.Rect, 2, 2, 2, 2);
        Fill(slot.Health.Rect, 4, 50, 4, -6);
        return slot;
    })];

    private static void Show(Side side)
    {
        int kills = 0;
        int filled = 0;
        foreach (var player in GameClient.Players)
        {
            if (player.Team != side.Team)
                continue;

            kills += player.Kills;
            if (filled < TeamSize)
                side.Slots[filled++].Show(player);
        }
        for (int i = filled; i < TeamSize; i++)
            side.Slots[i].Empty();
        side.Score.Text = Digits(kills);
    }

    private sealed record Side(Team Team, Label Score, HeroSlot[] Slots);

    private sealed record HeroSlot(Image Portrait, Image Health, Label Respawn)
    {
        private string? npc;

        public void Empty()
        {
            Portrait.Enabled = false;
            Health.Enabled = false;
            Respawn.Text = "";
        }

        public void Show(PlayerMirror player)
        {
            if (npc != player.Npc)
                Portrait.Sprite = MobileHud.HeroPortrait(npc = player.Npc);

            Portrait.Enabled = Portrait.Sprite is not null;
            Portrait.Color = player.Alive ? Color.White : IconOff;
            Health.Enabled = player.HealthFrac >= 0f;
            Health.FillAmount = player.HealthFrac;
            Respawn.Text = player.Alive ? "" : Countdown(player.RespawnLeft);
        }
    }
}
