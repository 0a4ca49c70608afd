namespace Kelvo.Client;

/// <summary>
/// One play of an effect. Effect objects are pooled and come back for other callers; the handle lets go of its object
/// the moment that play is over, so it may be kept for any length of time. The default handle holds nothing.
/// </summary>
public readonly struct FxHandle
{
    private readonly SceneObject? root;
    private readonly ParticleEffect? effect;
    private readonly KelvoFxInstance? instance;
    private readonly int serial;

    /// <summary>A handle for what the object plays right now.</summary>
    public FxHandle(SceneObject? root)
    {
        this.root = root;
        effect = root?.Get<ParticleEffect>();
        instance = root?.Get<KelvoFxInstance>();
        serial = CurrentSerial;
    }

    public bool Live => Exists(root) && root.ActiveSelf && CurrentSerial == serial;

    public SceneObject? Object => Live ? root : null;

    /// <summary>Also null for an effect that was made from a template.</summary>
    public ParticleEffect? Effect => Live ? effect : null;

    internal KelvoFxInstance? Instance => Live ? instance : null;

    private int CurrentSerial => effect?.Serial ?? instance?.Serial ?? 0;

    /// <inheritdoc cref="KelvoFx.Release"/>
    public void Release(bool immediate = false) => KelvoFx.Release(this, immediate);
}
