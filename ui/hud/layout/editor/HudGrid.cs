namespace Kelvo.Ui;

/// <summary>The faint grid behind the layout editor, counted from the middle of the screen.</summary>
internal sealed class HudGrid : Graphic
{
    private const float Step = 60f;

    protected override void BuildMesh(UiMesh mesh)
    {
        // Lines thinner than a pixel would come and go.
        float half = MathF.Max(1f, Rect.Width / Screen.Width) / 2f;
        var area = Rect.Area;
        for (int axis = 0; axis < 2; axis++)
        {
            int lines = (int)(area.Size[axis] / 2f / Step);
            for (int line = -lines; line <= lines; line++)
            {
                float at = area.Center[axis] + line * Step;
                var color = Color.White.WithAlpha(line == 0 ? 0.2f : 0.07f);
                mesh.AddQuad(area.Min.WithElement(axis, at - half), area.Max.WithElement(axis, at + half), color);
            }
        }
    }
}
