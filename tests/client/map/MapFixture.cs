namespace Kelvo.Client.Tests;

/// <summary>The real map's scene with a camera over it, without a window.</summary>
public abstract class MapFixture : IDisposable
{
    private readonly int errorsBefore = Log.ErrorCount;

    protected MapFixture()
    {
        Scenes.Clear();
        MapData.Select("kelvo");
        KelvoQuality.Apply(KelvoQualityLevel.Medium);
        KelvoTreeFx.Reset();
        Map = MapScene.Build();
        Shadows = Map.SetUpShadows();
        Camera = new SceneObject("Camera").Add<Camera>();
        FrameLoop.Run(0);
    }

    protected MapScene Map { get; }

    protected KelvoMapShadows Shadows { get; }

    protected Camera Camera { get; }

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Scenes.Clear();
        KelvoQuality.Apply(KelvoQualityLevel.High);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    protected void LookAt(Vector3 place) => Camera.Orbit(place, 60, 60);

    protected int Instances(Func<string, bool> batchName) =>
        Map.Renderer.Batches.Where(batch => batch.PerInstanceTint && batchName(batch.Name))
            .Sum(batch => batch.Cells.Sum(cell => cell.Matrices.Count));
}
