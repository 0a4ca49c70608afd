using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>Runs all particle effects: spawns them, ticks and draws them once a frame, and pools them when they end.</summary>
public static partial class ParticleWorld
{
    public const int PoolPerEffect = 32;

    private const int RoomForEffects = 1024;

    /// <summary>0 to 2: decides which child systems are built and how often background effects are ticked.</summary>
    public static int DetailLevel = 2;

    /// <summary>Whether effects can be spawned.</summary>
    public static bool Enabled = true;

    /// <summary>The height of the ground at an engine position, if it is known there.</summary>
    public static Func<Vector3, float?>? Ground;

    private static readonly List<ParticleEffect> live = new(RoomForEffects);
    private static readonly Dictionary<PDef, Stack<ParticleEffect>> pools = [];
    private static Runner? runner;
    private static int nextRateSlot;

    public static int CpuLevel => Math.Clamp(DetailLevel, 0, 2);
    public static int LiveCount => live.Count;
    public static int StatCreated { get; private set; }
    public static int StatReused { get; private set; }
    public static int StatDestroyed { get; private set; }

    /// <summary>Effects that were destroyed from outside while they played, usually with the view that carried them.</summary>
    public static int StatLost { get; private set; }

    public static bool Has(string? path) => Enabled && PDef.Exists(path);

    /// <summary>An effect for the caller to place and play, or null when there is none to be had for that path.</summary>
    public static ParticleEffect? Spawn(string? path)
    {
        if (!Enabled || PDef.Load(path) is not { } def || CpuLevel < def.MinCpuLevel || (TakePooled(def) ?? Create(def)) is not { } effect)
            return null;

        EnsureRunner();
        effect.Object.SetActive(true);
        effect.Background = effect.LowRes = false;
        effect.LastSeen = Time;
        effect.RateSlot = nextRateSlot++ & 0xFFFF;
        CostOf(def)?.Spawns += 1;
        live.Add(effect);
        return effect;
    }

    /// <inheritdoc cref="KelvoFx.Detach"/>
    public static void Detach(ParticleEntity unit)
    {
        for (int i = live.Count - 1; i >= 0; i--)
        {
            var effect = live[i];
            effect.LetGoOf(unit);
            if (effect.Object.IsChildOf(unit.View))
            {
                live.RemoveAt(i);
                Retire(effect);
            }
        }
    }

    /// <summary>For a view that gives way to another one of the same unit, which must not be below it or above it.</summary>
    public static void MoveOver(SceneObject from, SceneObject to)
    {
        foreach (var effect in live)
            effect.MoveOver(from, to);
    }

    public static bool GroundHeight(Vector3 particlePos, out float z)
    {
        float? height = Ground?.Invoke(PMath.ToOstra(particlePos));
        z = height.GetValueOrDefault() * PMath.MeterToUnit;
        return height.HasValue;
    }

    public static void EnsureRunner()
    {
        if (!Exists(runner))
        {
            var holder = new SceneObject("ParticleWorld");
            holder.KeepAcrossScenes();
            runner = holder.Add<Runner>();
        }
    }

    private static Stack<ParticleEffect> PoolOf(PDef def) =>
        pools.TryGetValue(def, out var pool) ? pool : pools[def] = new(PoolPerEffect);

    private static ParticleEffect? TakePooled(PDef def)
    {
        while (pools.TryGetValue(def, out var pool) && pool.TryPop(out var effect))
        {
            if (Exists(effect) && effect.BuiltDetail == DetailLevel)
            {
                StatReused++;
                return effect;
            }
            Destroy(effect);
        }
        return null;
    }

    private static ParticleEffect? Create(PDef def)
    {
        try
        {
            var effect = new ParticleEffect(def);
            StatCreated++;
            return new SceneObject("fx " + Path.GetFileNameWithoutExtension(def.Path)).Add(effect);
        }
        catch (InvalidDataException failure)
        {
            ParticleLog.Warn(failure.Message);
            return null;
        }
    }

    private static void Retire(ParticleEffect effect)
    {
        effect.Rewind();
        if (!Exists(effect))
        {
            StatLost++;
            return;
        }

        effect.Object.SetActive(false);
        effect.Object.SetParent(null);
        var pool = PoolOf(effect.Def);
        if (pool.Count < PoolPerEffect && effect.BuiltDetail == DetailLevel)
        {
            pool.Push(effect);
        }
        else
        {
            Destroy(effect);
        }
    }

    private static void Destroy(ParticleEffect effect)
    {
        if (Exists(effect))
        {
            effect.Object.Destroy();
            StatDestroyed++;
        }
    }

    private sealed class Runner : Component
    {
        protected override int FrameOrder => FrameOrders.Particles;

        protected override void OnLateFrame() => Tick(Platform.Time.Delta);
    }
}
