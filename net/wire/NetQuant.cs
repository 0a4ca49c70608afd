namespace Kelvo.Net;

/// <summary>The steps in which numbers travel. Values out of range are clamped, and NaN counts as zero.</summary>
public static class NetQuant
{
    public const float PosXZStep = 1f / 128f;
    public const float PosYStep = 1f / 256f;
    public const float YawStep = 360f / 65536f;
    public const float Frac8Step = 1f / 255f;
    public const float HealthFracStep = 1f / 254f;
    public const float Scale16Step = 1f / 256f;
    public const float CentiStep = 0.01f;
    public const float DeciStep = 0.1f;

    private const float Largest = 2_000_000_000f;
    private const int LongestTimerTicks = 1_000_000_000;
    private const byte UnknownHealth = 255;
    private const uint TimerOff = 0;
    private const uint TimerEndless = 1;
    private const int TimerBias = 2;

    /// <summary>To the nearest integer, halves to the even one.</summary>
    public static int Round(float value) => float.IsNaN(value) ? 0 : (int)MathF.Round(Math.Clamp(value, -Largest, Largest));

    public static void WritePosXZ(this NetWriter w, float metres) => w.I16(Steps(metres * 128f, short.MinValue, short.MaxValue));

    public static float ReadPosXZ(this ref NetReader r) => r.I16() * PosXZStep;

    public static void WritePosY(this NetWriter w, float metres) => w.I16(Steps(metres * 256f, short.MinValue, short.MaxValue));

    public static float ReadPosY(this ref NetReader r) => r.I16() * PosYStep;

    public static void WritePos(this NetWriter w, Vector3 position)
    {
        w.WritePosXZ(position.X);
        w.WritePosY(position.Y);
        w.WritePosXZ(position.Z);
    }

    public static Vector3 ReadPos(this ref NetReader r) => new(r.ReadPosXZ(), r.ReadPosY(), r.ReadPosXZ());

    public static void WriteYaw16(this NetWriter w, float degrees)
    {
        if (!(MathF.Abs(degrees) < 360f))
            degrees = float.IsFinite(degrees) ? degrees % 360f : 0f;
        if (degrees < 0f)
            degrees += 360f;
        w.U16(Round(degrees * (65536f / 360f)));
    }

    public static float ReadYaw16(this ref NetReader r) => r.U16() * YawStep;

    public static void WriteFrac8(this NetWriter w, float fraction) => w.U8(Steps(fraction * 255f, 0, byte.MaxValue));

    public static float ReadFrac8(this ref NetReader r) => r.U8() * Frac8Step;

    /// <summary>A negative fraction stands for "not known" and comes back as -1.</summary>
    public static void WriteHealthFrac(this NetWriter w, float fraction) =>
        w.U8(fraction >= 0f ? Steps(fraction * 254f, 0, 254) : UnknownHealth);

    public static float ReadHealthFrac(this ref NetReader r)
    {
        byte code = r.U8();
        return code == UnknownHealth ? -1f : code * HealthFracStep;
    }

    public static void WriteScale16(this NetWriter w, float scale) => w.U16(Steps(scale * 256f, 0, ushort.MaxValue));

    public static float ReadScale16(this ref NetReader r) => r.U16() * Scale16Step;

    public static void WriteInt(this NetWriter w, float value) => w.Var(Math.Max(0, Round(value)));

    public static float ReadInt(this ref NetReader r) => r.Var();

    public static void WriteCenti(this NetWriter w, float value) => w.ZVar(Round(value * 100f));

    public static float ReadCenti(this ref NetReader r) => r.ZVar() * CentiStep;

    public static void WriteDeci(this NetWriter w, float value) => w.ZVar(Round(value * 10f));

    public static float ReadDeci(this ref NetReader r) => r.ZVar() * DeciStep;

    /// <summary>A countdown travels as the tick at which it ends, so its bytes stay the same while it runs down.</summary>
    public static void WriteTimer(this NetWriter w, float secondsLeft, int tick) => w.Var(TimerCode(secondsLeft, tick));

    public static float ReadTimer(this ref NetReader r, int tick) => TimerLeft(r.Var(), tick);

    public static uint TimerCode(float secondsLeft, int tick) => secondsLeft switch
    {
        > 0f => (uint)(tick + Steps(secondsLeft * SimTime.Rate, 0, LongestTimerTicks) + TimerBias),
        < 0f => TimerEndless,
        _ => TimerOff,
    };

    public static float TimerLeft(uint code, int tick) => code switch
    {
        TimerOff => 0f,
        TimerEndless => -1f,
        _ => Math.Max(0, (long)code - tick - TimerBias) * SimTime.Dt,
    };

    private static int Steps(float value, int least, int most) => Math.Clamp(Round(value), least, most);
}
