/*
 * Draws a contact sheet of hero portraits straight over the screen, without scene objects. Sheet
 * loads one sprite per hero from the folder named by the argument, records a textured quad for
 * each in a command list, and subscribes the list to Graphics.Overlay, so the recorded drawing
 * runs whenever that event is raised. The first sprite's size sets the shape of all cells.
 */
namespace Kelvo.Tools;

internal static class PortraitGallery
{
    [GalleryEntry("portraits", "the portrait of every hero; portraits:HeroSelection or portraits:HeroIcons for the other shapes")]
    private static void Sheet(GalleryStage stage)
    {
        const float Gap = 8;
        string folder = stage.Argument.Length > 0 ? stage.Argument : "HeroPortraits";
        var sprites =
            UnitTemplates.Heroes()
                .ConvertAll(npc => Portraits.Make($"{folder}/{npc}") ?? throw new GalleryException($"There are no {folder}."));
        // Balances columns and rows for the screen's shape: 64 square sprites at 16:9 give the
        // root of 113.8, about 10.7, so 11 columns and 6 rows.
        int columns = Maths.Ceil(MathF.Sqrt(sprites.Count * stage.Camera.Aspect * sprites[0].Size.Y / sprites[0].Size.X));
        var cell = sprites[0].Size * (Screen.Width / (float)columns / sprites[0].Size.X);
        var commands = new CommandList();
        // One unit is one pixel, with y running from 0 at the top to minus the height at the
        // bottom; hence the negated row below.
        commands.SetViewProjection(Matrix4x4.Identity, Projections.Orthographic(0, Screen.Width, -Screen.Height, 0, -1, 1));
        foreach (var (index, sprite) in sprites.Index())
        {
            var material = new Material("Kelvo/Unlit");
            material.SetTexture("_MainTex", sprite.Texture);
            var center = new Vector2(index % columns + 0.5f, -(index / columns) - 0.5f) * cell;
            commands.Draw(
                Primitives.Quad, Maths.Trs(new Vector3(center, 0), Quaternion.Identity, new Vector3(cell - new Vector2(Gap), 1)), material);
        }

        Graphics.Overlay += commands.Execute;
    }
}
