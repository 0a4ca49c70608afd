using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One player on the scoreboard, or an empty seat.</summary>
internal sealed class ScoreRow
{
    private const int ItemSlots = 6;
    private const float ItemStep = 66;
    private const float NameX = 160;

    private static readonly FigureColumn Creeps = new("LH", -380, 130, TextAlign.MiddleCenter);
    private static readonly FigureColumn Kills = new("KDA", -190, 180, TextAlign.MiddleCenter);
    private static readonly FigureColumn Worth = new("NW", -22, 160, TextAlign.MiddleRight);

    private readonly Image frame;
    private readonly Image portrait;
    private readonly Label level;
    private readonly Label name;
    private readonly Label creeps;
    private readonly Label kills;
    private readonly Label worth;
    private readonly Image[] items = new Image[ItemSlots];
    private (string? Npc, string? Nick, bool IsLocal)? shownPlayer;

    public ScoreRow(UiRect column, float y)
    {
        frame = Panel(column, "Row", "card");
        var row = TopStrip(frame.Rect, y, 120);
        portrait = Img(row, "P");
        Pos(portrait.Rect, 14, 22, 128, 72);
        level = Txt(Pos(Img(row, "LvBg", "btn_fill").Rect, 6, 72, 42, 42), "L", "", 22, Gold2);
        Fill(level.Rect);
        name = Fitted(Txt(row, "N", "", 25, Ink, TextAlign.MiddleLeft, Semi), 20);
        Pos(name.Rect, NameX, 14, 400, 36);
        for (int slot = 0; slot < ItemSlots; slot++)
        {
            items[slot] = Img(row, "I" + slot, "slot");
            Pos(items[slot].Rect, NameX + ItemStep * slot, 58, 61, 44);
        }
        creeps = Creeps.Add(row, "", 24, Muted, Regular);
        kills = Kills.Add(row, "", 27, Ink, Bold);
        worth = Worth.Add(row, "", 25, Gold, Bold);
    }

    public static void BuildHeaders(UiRect strip)
    {
        Fill(SectionLabel(strip, "Hero", Caps("KELVO_Scoreboard_Header_Hero", "Герой"), TextAlign.MiddleLeft).Rect, 16);
        Creeps.Add(strip, Caps("KELVO_HUD_QuickStats_CS", "ДК / НО"), 20, Muted, Bold);
        Kills.Add(strip, Caps("KELVO_Scoreboard_Header_KDA", "У / С / П"), 20, Muted, Bold);
        Worth.Add(strip, Caps("KELVO_HeroStat_NW", "Ценность"), 20, Muted, Bold);
    }

    public void Show(PlayerMirror? player)
    {
        for (int slot = 0; slot < ItemSlots; slot++)
            items[slot].Sprite = ItemDef.Get(player?.Items[slot])?.IconSprite ?? S("slot");
        level.Print(player is null ? [] : Draft.Of($"{player.Level}"));
        creeps.Print(player is null ? [] : Draft.Of($"{player.LastHits}/{player.Denies}"));
        kills.Print(player is null ? [] : Draft.Of($"{player.Kills}/{player.Deaths}/{player.Assists}"));
        worth.Print(player is null ? [] : Draft.Number(player.NetWorth));

        var who = (player?.Npc, player is null ? null : MobileScorePanel.Nick(player), player?.IsLocal == true);
        if (who != shownPlayer)
            ShowPlayer(player);
        shownPlayer = who;
    }

    private void ShowPlayer(PlayerMirror? player)
    {
        frame.Sprite = S(player?.IsLocal == true ? "card_gold" : "card");
        portrait.Sprite = player is null ? null : MobileHud.HeroPortrait(player.Npc);
        portrait.Color = portrait.Sprite is null ? Slot : Color.White;
        name.Text = player is null
            ? Colored(GameData.Localize("KELVO_TeamPlayer_EmptySlot", "Пусто"), Dim)
            : MobileScorePanel.NameLine(player);
    }

    /// <summary>A column of figures, placed by its right edge from the row's.</summary>
    private sealed record FigureColumn(string Name, float Right, float Width, TextAlign Align)
    {
        public Label Add(UiRect row, string text, float size, Color color, Font font)
        {
            var label = Txt(row, Name, text, size, color, Align, font);
            label.Wrap = false;
            Pin(label.Rect, Anchor.MR, Width, 50, Right);
            return label;
        }
    }
}
