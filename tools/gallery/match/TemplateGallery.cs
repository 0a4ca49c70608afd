namespace Kelvo.Tools;

internal static class TemplateGallery
{
    [GalleryEntry("effect-template", "the effect that is made from a template, at three moments")]
    private static void GoldenThread(GalleryStage stage)
    {
        stage.AddGround();
        for (int row = -1; row <= 1; row++)
        {
            var fx = KelvoFx.Create(EffectTemplates.GoldenThread, new Vector3(-5, 1, 4 * row));
            KelvoFx.SetControlPoint(fx, 1, new Vector3(5, 1, 4 * row));
            stage.Host.Advance(0.2f);
        }
    }
}
