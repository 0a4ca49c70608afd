namespace Kelvo.Ui;

/// <summary>Clips the graphic beside it by a texture laid over a rectangle, for as long as the component is enabled.</summary>
public sealed class LumaroMaskTarget : Component
{
    public UiRect? MaskRect { get; set => Apply(ref field, value); }

    public Texture? MaskTexture { get; set => Apply(ref field, value); }

    protected override void OnEnable() => Apply();

    protected override void OnDisable() => Apply();

    private void Apply<T>(ref T stored, T value)
    {
        stored = value;
        Apply();
    }

    private void Apply()
    {
        if (Object.Get<Graphic>() is not { } graphic)
            return;
        graphic.MaskRect = MaskRect;
        graphic.MaskTexture = IsActiveAndEnabled ? MaskTexture : null;
    }
}
