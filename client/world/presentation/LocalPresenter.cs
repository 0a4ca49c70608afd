namespace Kelvo.Client;

/// <summary>Turns the simulation's events into what the player sees and hears.</summary>
public sealed class LocalPresenter : Component
{
    private readonly PresentedEffects effects = new();
    private readonly PresentedSounds sounds = new();
    private readonly PresentedProjectiles projectiles = new();

    public static LocalPresenter? Instance { get; private set; }

    internal IReadOnlyDictionary<int, FxHandle> EffectsById => effects.ById;

    internal IReadOnlyDictionary<int, SoundHandle> SoundsById => sounds.ById;

    protected override int FrameOrder => FrameOrders.Presentation;

    /// <summary>
    /// What an effect on an entity hangs from: the named attachment, else the view. Null while the entity is not visible.
    /// </summary>
    public static SceneObject? Anchor(int entity, string? attachment) => ClientWorld.Get(entity) switch
    {
        not { Visible: true } => null,
        var unit when attachment == SimFx.Overhead => unit.Overhead(),
        var unit => (string.IsNullOrEmpty(attachment) ? null : unit.Attachment(attachment)) ?? unit.View,
    };

    /// <summary>An entity as the particle system sees it.</summary>
    public static ParticleEntity? EntityOf(int entity) =>
        ClientWorld.Get(entity) is { View: { } view } unit ? ParticleEntity.Of(view, unit.BodyAnim, unit.BaseScale) : null;

    public void OnEvent(SimEvent e)
    {
        switch (e.Kind)
        {
            case SimEventKind.FxCreate or SimEventKind.FxControlPoint or SimEventKind.FxMove or SimEventKind.FxRelease:
                effects.Handle(e);
                break;
            case SimEventKind.Sound:
                sounds.Play(e);
                break;
            case SimEventKind.SoundStop:
                sounds.Stop(e.Id);
                break;
            case SimEventKind.ProjectileLaunch:
                projectiles.Launch(e);
                break;
            case SimEventKind.ProjectileEnd:
                projectiles.End(e.Id, e.Pos);
                break;
            case SimEventKind.TreeCut:
                KelvoTreeFx.Cut(e.Id);
                break;
            case SimEventKind.TreeRegrow:
                KelvoTreeFx.Regrow(e.Id);
                break;
            case SimEventKind.OverheadAlert:
                KelvoOverheadAlert.Show(e);
                break;
            case SimEventKind.Speech:
                KelvoSpeech.Handle(e);
                break;
        }
    }

    /// <summary>Ends everything that events have started, as when a match is joined again.</summary>
    public void Clear()
    {
        effects.Clear();
        sounds.Clear();
        projectiles.Clear();
    }

    protected override void OnCreate()
    {
        Instance = this;
        ParticleWorld.Ground = static position => KelvoHeight.Ready ? KelvoHeight.Sample(position) : null;
        Object.GetOrAdd<KelvoSoundscape>();
        Object.GetOrAdd<KelvoStatusEffects>();
        Object.GetOrAdd<KelvoDeathScreen>();
        Object.GetOrAdd<KelvoSpeech>();
        Object.GetOrAdd<KelvoWorldParticles>();
        Object.GetOrAdd<KelvoWaterFx>();
        KelvoTempTrees.Hook();
        ClientWorld.EventReceived += OnEvent;
        KelvoTreeFx.Reset();
    }

    protected override void OnLateFrame()
    {
        KelvoTreeFx.Tick(Time.Delta);
        effects.Advance(Time.Delta);
        projectiles.Advance(Time.Delta);
    }

    protected override void OnDestroy()
    {
        // A looping sound that follows nobody belongs to no scene and would play on into the next match.
        Clear();
        ClientWorld.EventReceived -= OnEvent;
        if (Instance == this)
            Instance = null;
        KelvoTreeFx.Reset();
    }
}
