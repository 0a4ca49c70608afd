namespace Kelvo.Ui;

/// <summary>What the stage's hero stands on: one of two pedestals, or an unseen floor that lays its shadow on the painted scene.</summary>
internal sealed class StageFloor(SceneObject stage)
{
    private const float CatcherSize = 9;

    // Seen so flat, the top of a pedestal would be all rim and turn milky.
    private const float PedestalRim = 0.08f;

    private SceneObject? pedestal;
    private SceneObject? largePedestal;
    private SceneObject? shadowCatcher;
    private SceneObject? inUse;

    public void UsePedestal(bool large)
    {
        if (large)
            largePedestal ??= Pedestal("menu_pedestal_2023_large", "PedestalLarge");
        Use(large && Exists(largePedestal) ? largePedestal : pedestal ??= Pedestal("menu_pedestal_2023", "Pedestal"));
    }

    public void UseShadowCatcher(Vector3 feet)
    {
        shadowCatcher ??= ShadowCatcher();
        shadowCatcher.Position = feet;
        Use(shadowCatcher);
    }

    public void SetVisible(bool on) => inUse?.SetActive(on);

    private void Use(SceneObject? floor)
    {
        SetVisible(false);
        inUse = floor;
    }

    private SceneObject? Pedestal(string template, string name)
    {
        if (UnitTemplates.Get(template)?.Instantiate(stage) is not { } model)
            return null;

        model.Name = name;
        var block = new MaterialBlock();
        List<Renderer> renderers = [];
        model.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
        {
            renderer.GetBlock(block);
            block.SetFloat("_RimLightScale", PedestalRim);
            renderer.SetBlock(block);
        }

        return model;
    }

    private SceneObject ShadowCatcher()
    {
        var quad = MeshRenderer.Create("ShadowCatcher", Primitives.Quad, new Material("Kelvo/StageShadow"), stage);
        quad.CastShadows = false;
        quad.Object.Rotation = Maths.Euler(90, 0, 0);
        quad.Object.LocalScale = new Vector3(CatcherSize);
        return quad.Object;
    }
}
