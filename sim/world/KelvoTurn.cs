namespace Kelvo.Sim;

/// <summary>How units turn. Game yaw is degrees from +x towards +z; the scene's yaw is degrees from +z towards +x.</summary>
public static class KelvoTurn
{
    private const float CallAwayCos = 0.87f;
    private const float AlwaysFacing = 11.5f;
    private const float DegreesPerRadian = 57.29578f;

    private static readonly float[] Keys = [0.1f, 0.4f, 0.5f, 0.6f, 1];

    private static readonly Params[] Rows =
    [
        new(147.6f, 5000, 1800, 86.4f, 126, 69.6f, 54, 39.6f, 24, 13.2f),
        new(494.4f, 13333, 4800, 108, 138, 93.6f, 72, 50.4f, 28.8f, 13.2f),
        new(576, 13333, 6000, 115.2f, 138, 102, 78, 54, 31.2f, 13.2f),
        new(648, 13333, 7200, 122.4f, 138, 110.4f, 84, 58.8f, 32.4f, 13.2f),
        new(756, 13333, 12000, 150, 156, 141.6f, 108, 73.2f, 38.4f, 13.2f),
    ];

    public static Params For(float turnRate)
    {
        int i = 0;
        while (i < Keys.Length - 1 && Keys[i] < turnRate)
            i++;
        return i == 0 || turnRate >= Keys[i] ? Rows[i] : Blend(Rows[i - 1], Rows[i], (turnRate - Keys[i - 1]) / (Keys[i] - Keys[i - 1]));
    }

    /// <summary>No thumb is ever still: only a real turn of the stick calls a unit away from what it does.</summary>
    public static bool CallsAway(Vector3 stick, Vector3 followed) => Vector3.Dot(stick, followed) < CallAwayCos;

    /// <summary>The signed angle from b to a, within ±180 degrees.</summary>
    public static float AngleDiff(float a, float b)
    {
        float difference = (a - b) % 360;
        if (difference >= 180)
            return difference - 360;
        return difference <= -180 ? difference + 360 : difference;
    }

    /// <summary>The game yaw of a scene direction.</summary>
    public static float YawOf(Vector3 direction) =>
        direction is { X: 0, Z: 0 } ? 0 : Wrap(MathF.Atan2(direction.Z, direction.X) * DegreesPerRadian);

    /// <summary>Game yaw to scene yaw.</summary>
    public static float ToOstra(float yaw) => 90 - yaw;

    /// <summary>Scene yaw to game yaw.</summary>
    public static float FromOstra(float yaw) => Wrap((90 - yaw) % 360);

    /// <summary>Turns <paramref name="yaw"/> towards <paramref name="ideal"/>; <paramref name="w"/> is the angular speed.</summary>
    public static void Step(ref float yaw, ref float w, float ideal, in Params s, float dt, bool triple = false)
    {
        float delta = AngleDiff(ideal, yaw);
        if (delta * w < 0)
            w = 0;

        float braking = delta == 0 ? 0 : w * w / (2 * delta);
        if (braking != 0 && MathF.Abs(braking) >= s.Brake)
        {
            w -= braking * dt;
            if (w * braking < 0)
                w = 0;
        }
        else
        {
            w = Math.Clamp(w + (delta >= 0 ? s.Accel : -s.Accel) * dt, -s.MaxSpeed, s.MaxSpeed) * (triple ? 3 : 1);
        }

        bool arrives = delta * (delta - w * dt) <= 0;
        yaw = Wrap(arrives ? ideal : yaw + w * dt);
        if (arrives)
            w = 0;
    }

    /// <summary>How much of a turn of <paramref name="delta"/> degrees may remain when the unit starts to walk.</summary>
    public static float MoveThreshold(float delta, in Params s)
    {
        if (delta <= s.MoveFree)
            return delta;
        return delta >= 180 ? s.MoveMax : Between(delta, s.MoveFree, 180, s.MoveFree, s.MoveMax);
    }

    /// <summary>How much of a turn of <paramref name="delta"/> degrees may remain when the unit starts to cast.</summary>
    public static float CastTolerance(float delta, in Params s) => delta switch
    {
        <= AlwaysFacing or > 180 => 180,
        <= 45 => Between(delta, 11, 45, s.Cast11, s.Cast45),
        <= 90 => Between(delta, 45, 90, s.Cast45, s.Cast90),
        <= 135 => Between(delta, 90, 135, s.Cast90, s.Cast135),
        _ => Between(delta, 135, 180, s.Cast135, s.Cast180),
    };

    private static float Between(float x, float x0, float x1, float y0, float y1) => y0 + (x - x0) / (x1 - x0) * (y1 - y0);

    private static float Wrap(float yaw)
    {
        if (yaw < 0)
            yaw += 360;
        return yaw >= 360 ? yaw - 360 : yaw;
    }

    private static Params Blend(in Params a, in Params b, float t)
    {
        return new Params(
            Mix(a.MaxSpeed, b.MaxSpeed), Mix(a.Accel, b.Accel), Mix(a.Brake, b.Brake),
            Mix(a.MoveFree, b.MoveFree), Mix(a.MoveMax, b.MoveMax),
            Mix(a.Cast180, b.Cast180), Mix(a.Cast135, b.Cast135), Mix(a.Cast90, b.Cast90),
            Mix(a.Cast45, b.Cast45), Mix(a.Cast11, b.Cast11));

        float Mix(float from, float to) => to * t + (1 - t) * from;
    }

    /// <summary>The turning of one turn rate, in degrees and seconds. CastN is the facing tolerance for a turn of N degrees.</summary>
    public readonly record struct Params(
        float MaxSpeed, float Accel, float Brake, float MoveFree, float MoveMax,
        float Cast180, float Cast135, float Cast90, float Cast45, float Cast11);
}
