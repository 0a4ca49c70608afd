namespace Kelvo.Client;

/// <summary>The fog as a texture. Cells ease towards their state, and only those under way cost anything.</summary>
internal sealed class FogPicture : IDisposable
{
    private const int N = ClientFog.N;

    /// <summary>Full fades per second.</summary>
    private const float FadeRate = 4;

    private readonly CellSet target = new();
    private readonly List<int> changed = [];
    private readonly bool[] isFading = new bool[N * N];
    private readonly float[] degree = new float[N * N];
    private readonly byte[] pixels = new byte[N * N];
    private readonly List<int> fading = [];
    private readonly RenderTarget halfBlurred = NewTarget("KelvoFowBlurX");
    private readonly RenderTarget blurred = NewTarget("KelvoFowBlurY");
    private readonly CommandList? blur;
    private bool blurPending = true;

    public FogPicture()
    {
        Sharp.SetPixels<byte>(pixels);
        if (Shader.Find("KelvoFowBlur") is not { } shader)
            return;

        var material = new Material(shader);
        blur = new CommandList();
        blur.Blit(Sharp, halfBlurred, material, pass: 0);
        blur.Blit(halfBlurred, blurred, material, pass: 1);
        Graphics.FrameRendering += BlurIfChanged;
    }

    public Texture Sharp { get; } = new(N, N, TextureFormat.R8) { Name = "KelvoFow", Wrap = TextureWrap.Clamp };

    public Texture Soft => blur is not null ? blurred : Sharp;

    public void FadeTowards(CellSet grid)
    {
        changed.Clear();
        target.Follow(grid, changed);
        foreach (int cell in changed)
        {
            if (!isFading[cell])
                fading.Add(cell);
            isFading[cell] = true;
        }
    }

    public void Fade(float dt)
    {
        if (fading.Count == 0)
            return;

        for (int i = fading.Count - 1; i >= 0; i--)
        {
            int cell = fading[i];
            float goal = target[cell] ? 1 : 0;
            degree[cell] = Maths.MoveTowards(degree[cell], goal, dt * FadeRate);
            pixels[cell] = (byte)(degree[cell] * 255 + 0.5f);
            if (degree[cell] != goal)
                continue;

            isFading[cell] = false;
            fading[i] = fading[^1];
            fading.RemoveAt(fading.Count - 1);
        }

        Sharp.SetPixels<byte>(pixels);
        blurPending = true;
    }

    public void Dispose()
    {
        Graphics.FrameRendering -= BlurIfChanged;
        Sharp.Dispose();
        halfBlurred.Dispose();
        blurred.Dispose();
    }

    private static RenderTarget NewTarget(string name) =>
        new(N, N, TextureFormat.R8, depthBuffer: false) { Name = name, Wrap = TextureWrap.Clamp };

    private void BlurIfChanged()
    {
        if (blurPending)
            blur?.Execute();
        blurPending = false;
    }
}
