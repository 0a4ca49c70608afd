using System.Runtime.InteropServices;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

public static partial class ParticleWorld
{
    /// <summary>Metres around the camera's view within which effects stay awake.</summary>
    private const float AwakeMargin = 16;

    private const float SortKeysPerUnit = 100;

    /// <summary>Metres that keep the engine's own sort from swapping two systems.</summary>
    private const float SortGap = 0.0016f;

    private static readonly List<PSystem> drawn = new(RoomForEffects);

    // The negated distance in the upper half and the place in the list above in the lower, so that plain numbers sort far to near.
    private static readonly List<long> sortKeys = new(RoomForEffects);

    public static PRenderContext Context { get; } = new();
    public static int LastVisible { get; private set; }
    public static int LastSystems => Context.Systems + PScreenSpace.Ctx.Systems + PScreenSpace.LowCtx.Systems;
    public static int LastDrawCalls => Context.DrawCalls + PScreenSpace.Ctx.DrawCalls + PScreenSpace.LowCtx.DrawCalls;
    public static int LastVertices => Context.Vertices + PScreenSpace.Ctx.Vertices + PScreenSpace.LowCtx.Vertices;

    private static void DrawEffects(Camera? camera)
    {
        LastVisible = 0;
        Context.Clear();
        PScreenSpace.Begin();
        if (camera is not null)
        {
            CollectVisible(camera.Frustum);
            Context.LookThrough(camera);
            DrawFarToNear();
            Context.Submit(camera);
            PScreenSpace.Submit(camera);
        }
        ModelPool.EndFrame();
        ParticleLights.Push();
    }

    private static void CollectVisible(in Frustum view)
    {
        foreach (var effect in live)
        {
            if (effect.Object.ActiveInHierarchy && !effect.IsOnHidden && InView(effect, view))
            {
                LastVisible++;
                Collect(effect.Root, effect.LowRes && effect.Def.ScreenSpace);
            }
        }
    }

    /// <summary>Also keeps the effect awake if it is near the view.</summary>
    private static bool InView(ParticleEffect effect, in Frustum view)
    {
        var def = effect.Def;
        bool hasParticles = effect.SourceBounds(out var min, out var max);
        var center = hasParticles ? (min + max) / 2 : effect.Root.Cp(0).Pos;
        var box = new Bounds(PMath.ToOstra(center), hasParticles ? PMath.ToOstra(max - min) : Vector3.One);
        bool alwaysSeen = def.InfiniteBounds || def.ScreenSpace || !Culling;
        if (alwaysSeen || view.Intersects(box, AwakeMargin))
            effect.LastSeen = Time;

        bool tooFar = def.MaxDrawDistance > 0 && Vector3.Distance(CameraPos, center) > def.MaxDrawDistance;
        return alwaysSeen || (hasParticles && !tooFar && view.Intersects(box));
    }

    private static void Collect(PSystem system, bool lowRes)
    {
        if (system.IsDrawn && (lowRes || system.Def.ScreenSpace))
        {
            PScreenSpace.Draw(system, lowRes);
        }
        else if (system.IsDrawn)
        {
            float distance = Vector3.Distance(CameraPos, system.SortPosition) + system.Def.DepthSortBias;
            sortKeys.Add(-(long)Math.Max((int)(distance * SortKeysPerUnit), 0) << 32 | (uint)drawn.Count);
            drawn.Add(system);
        }

        foreach (var child in system.Children)
            Collect(child, lowRes);
    }

    private static void DrawFarToNear()
    {
        CollectionsMarshal.AsSpan(sortKeys).Sort();
        float distance = float.MaxValue;
        foreach (long key in sortKeys)
        {
            distance = MathF.Min(-(key >> 32) / SortKeysPerUnit * PMath.UnitToMeter, distance - SortGap);
            var system = drawn[(int)key];
            double started = ProfileClock();
            Context.Draw(system, distance);
            CostOf(system.Owner?.Def)?.DrawMs += ProfileClock() - started;
        }
        sortKeys.Clear();
        drawn.Clear();
    }
}
