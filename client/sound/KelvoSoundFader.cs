namespace Kelvo.Client;

/// <summary>
/// Keeps the listener on the ground where the camera looks, and each world sound's volume in step with distance and fades.
/// </summary>
internal sealed class KelvoSoundFader(SoundChannelPool sources) : Component
{
    /// <summary>A view that is less steep, as the close one is, meets the ground far behind what it shows, or never.</summary>
    private const float LeastSlope = 0.5f;

    private SceneObject listener = null!;
    private bool hasListener;

    public SceneObject? Listener => hasListener ? listener : null;

    // After the camera has moved, before the audio sources pass their volumes on.
    protected override int FrameOrder => FrameOrders.WarmUp - 1;

    public static KelvoSoundFader Create(SoundChannelPool sources)
    {
        var root = new SceneObject("KelvoSound");
        root.KeepAcrossScenes();
        return root.Add(new KelvoSoundFader(sources));
    }

    /// <summary>Game units on the ground plane; 0 while there is no camera.</summary>
    public float ListenerDistance(Vector3 position) => hasListener ? KelvoUnits.Flat(position, listener.Position) : 0f;

    protected override void OnCreate()
    {
        listener = new SceneObject("KelvoSound listener", Object);
        listener.Add<AudioListener>();
    }

    protected override void OnLateFrame()
    {
        hasListener = Exists(Camera.Main);
        if (hasListener)
            PlaceListener(Camera.Main!.Object);

        foreach (var channel in sources.Channels)
        {
            if (channel.IsPlaying)
                channel.Update(ListenerDistance(channel.Source.Object.Position), Time.UnscaledDelta);
        }
    }

    private void PlaceListener(SceneObject camera)
    {
        var forward = camera.Forward;
        var view = new Ray(camera.Position, forward with { Y = MathF.Min(forward.Y, -LeastSlope) });
        if (!view.HitsHeight(0f, out var point))
            point = view.Origin;
        if (KelvoHeight.Ready && view.HitsHeight(KelvoHeight.Snap(point).Y, out var onGround))
            point = onGround;
        listener.SetPose(point, camera.Rotation);
    }
}
