using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class ParticleWorld
{
    private const float SleepStep = 0.2f;
    private const float BackgroundStepMedium = 1f / 30;
    private const float BackgroundStepLow = 1f / 20;

    /// <summary>Whether effects outside the camera's view are left undrawn and put to sleep.</summary>
    public static bool Culling = true;

    /// <summary>When positive, the most seconds that an unseen effect stays awake.</summary>
    public static float OffscreenSleep = 0.3f;

    /// <summary>Whether background effects skip frames at the lower detail levels.</summary>
    public static bool BackgroundHalfRate = true;

    private static float smoothedDt;

    /// <summary>The sum of all frame times.</summary>
    public static float Time { get; private set; }

    public static bool InTick { get; private set; }

    /// <summary>The number of frames that the world has run.</summary>
    public static int TickStamp { get; private set; }

    /// <summary>The main camera, in particle space.</summary>
    public static Vector3 CameraPos { get; private set; }
    public static Vector3 CameraFwd { get; private set; } = Vector3.UnitX;

    public static float LastMs { get; private set; }
    public static int LastAsleep { get; private set; }

    /// <summary>One frame: ticks the effects, then draws them for the main camera.</summary>
    public static void Tick(float dt)
    {
        double started = Clock.Milliseconds;
        Time += dt;
        TickStamp++;
        ProfileFrames += Profile ? 1 : 0;
        InTick = true;
        try
        {
            var camera = Camera.Main;
            if (camera is not null)
            {
                CameraPos = PMath.ToSource(camera.Object.Position);
                CameraFwd = PMath.DirToSource(camera.Object.Forward);
            }
            TickEffects(dt, maySleep: Culling && camera is not null);
            DrawEffects(camera);
        }
        finally
        {
            InTick = false;
            LastMs = (float)(Clock.Milliseconds - started);
        }
    }

    private static void TickEffects(float dt, bool maySleep)
    {
        int backgroundPeriod = BackgroundPeriod(dt);
        LastAsleep = 0;
        for (int i = live.Count - 1; i >= 0; i--)
        {
            var effect = live[i];
            if (!Exists(effect) || !Advance(effect, dt, maySleep && IsAsleep(effect, dt), backgroundPeriod))
            {
                live.RemoveAt(i);
                Retire(effect);
            }
        }
    }

    /// <summary>False when the effect has ended.</summary>
    private static bool Advance(ParticleEffect effect, float dt, bool asleep, int backgroundPeriod)
    {
        LastAsleep += asleep ? 1 : 0;
        if (effect.IsKilled || (asleep && effect.IsStopping))
            return false;

        effect.Owed += dt;
        bool waitsItsTurn = effect.Background && (TickStamp + effect.RateSlot) % backgroundPeriod != 0;
        if (asleep ? effect.Owed < SleepStep : waitsItsTurn)
            return true;

        float time = effect.Owed;
        effect.Owed = 0;
        try
        {
            double started = ProfileClock();
            bool alive = effect.Tick(time);
            CostOf(effect.Def)?.TickMs += ProfileClock() - started;
            CostOf(effect.Def)?.Ticks += 1;
            return alive;
        }
        catch (Exception failure)
        {
            effect.Fail(failure);
            return false;
        }
    }

    /// <summary>The present frame does not count, however long it is: nothing could be seen in it yet.</summary>
    private static bool IsAsleep(ParticleEffect effect, float dt)
    {
        float patience = OffscreenSleep > 0 ? MathF.Min(OffscreenSleep, effect.Def.NoDrawTimeToSleep) : effect.Def.NoDrawTimeToSleep;
        return patience > 0 && Time - dt - effect.LastSeen > patience;
    }

    /// <summary>Every how many frames a background effect is ticked.</summary>
    private static int BackgroundPeriod(float dt)
    {
        if (dt > 0)
            smoothedDt = smoothedDt > 0 ? PMath.Lerp(smoothedDt, dt, 0.1f) : dt;

        float step = DetailLevel == 0 ? BackgroundStepLow : BackgroundStepMedium;
        return BackgroundHalfRate && DetailLevel < 2 ? Math.Max((int)(step / MathF.Max(smoothedDt, 0.001f) + 0.5f), 1) : 1;
    }
}
