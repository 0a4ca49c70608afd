using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Says what the marks on the map stand for.</summary>
internal static class MapLegend
{
    public static UiRect Build(UiRect parent)
    {
        var legend = Rect(parent, "Legend").Object.Add(new GridLayout { CellSize = new Vector2(366, 56) }).Rect;
        Add(S("map_marker"), "Своя постройка", Radiant);
        Add(S("map_marker"), "Чужая постройка", Dire);
        Add(S("map_marker"), "Сердце чужой базы", Dire).Angle = 45;
        Add(S("ring"), GameData.Localize("kelvo_fountain", "Источник"), Dire);
        Add(MinimapIcons.Get("minimap_roshancamp"), GameData.Localize("npc_kelvo_roshan", "Дольмен"));
        Add(MinimapIcons.Get("minimap_tormentor"), GameData.Localize("npc_kelvo_miniboss", "Эхолит"));
        Add(MinimapIcons.Get("minimap_rune_bounty"), GameData.Localize("KELVO_Tooltip_rune_bounty", "Руна кошелька"));
        Add(MinimapIcons.Get("minimap_rune_unknown"), "Здесь может быть руна");
        Add(MinimapIcons.Get("minimap_rune_xp"), Name("ability_xp_fountain"));
        Add(MinimapIcons.Get("minimap_lotuspool"), Name("ability_lotus_pool"));
        Add(MinimapIcons.Get("minimap_watcher"), Name("ability_lamp_use"));
        Add(MinimapIcons.Get("minimap_miscbuilding"), Name("ability_capture"));
        Add(MinimapIcons.Get("minimap_underlord_portal"), Name("twin_gate_portal_warp"));
        return legend;

        UiRect Add(Sprite? mark, string meaning, Color? color = null)
        {
            var entry = Rect(legend, "Entry");
            Fill(Txt(entry, "T", meaning, 24, Ink, TextAlign.MiddleLeft, Regular).Rect, 54);
            int size = color is null ? 40 : 28;
            return Center(Img(entry, "Mark", mark, color).Rect, size, size, 20).SetAnchor(AnchorPoint(Anchor.ML));
        }
    }

    private static string Name(string ability) => GameData.Ability(ability)?.LocalizedName ?? "";
}
