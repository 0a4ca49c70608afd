/*
 * Stands the playable heroes in rows of five on the map and writes each name beneath its figure.
 * Heroes loads the game data, builds the map and settles the camera before the loop, because each
 * label is placed by projecting a point of the scene through that camera.
 */
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Tools;

/// <summary>A gallery picture of the playable heroes with their names, in rows on a meadow of the map.</summary>
internal static class LineUpGallery
{
    private const int Columns = 5;
    private const float Facing = 160;

    private static readonly Vector3 Meadow = new(-900, 128, -5270);
    private static readonly Vector3 Spacing = new(3.3f, 0, -6.4f);

    [GalleryEntry("heroes", "the playable heroes in a line-up")]
    private static void Heroes(GalleryStage stage)
    {
        GameData.Load();
        MapGallery.Show(stage, Meadow + new Vector3(0, 25, 0), distance: 26, pitch: 30);
        stage.Camera.FieldOfView = 23;
        var names = RootCanvas("Names", 0).Rect;
        var heroes = GameBootstrap.Playable;
        // The integer division gives the index of the last row: 12 heroes give (4, 0, 2) / 2, so
        // index 7 stands exactly in the middle.
        var middle = new Vector3(Columns - 1, 0, (heroes.Count - 1) / Columns) / 2;
        foreach (var (index, npc) in heroes.Index())
        {
            var place = Meadow * KelvoUnits.ToOstra + (new Vector3(index % Columns, 0, index / Columns) - middle) * Spacing;
            UnitTemplates.FigureOf(npc)!.Build(new SceneObject(npc, place, Maths.YawRotation(Facing)), []);
            var name = Txt(names, npc, MobileHud.HeroName(npc), 26, Ink, shadow: true).Rect;
            // A point slightly in front of the feet, as a fraction of the view, becomes the
            // label's anchor.
            var below = stage.Camera.WorldToViewportPoint(place - Vector3.UnitZ * 0.8f);
            name.SetAnchor(new Vector2(below.X, below.Y)).SizeDelta = new Vector2(260, 30);
        }
    }
}
