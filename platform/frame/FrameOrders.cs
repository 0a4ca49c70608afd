namespace Kelvo.Platform;

/// <summary>Who runs when in a frame, and again in the late frame. Lower first; creation order among equals.</summary>
public static class FrameOrders
{
    public const int Interface = -120;
    public const int NetPoll = -110;
    public const int WorldStep = -100;
    public const int Playout = -96;
    public const int ClientWorld = -95;
    public const int Presentation = -90;
    public const int Camera = -80;
    public const int Default = 0;
    public const int Particles = 500;
    public const int WarmUp = 1000;
    public const int NetFlush = 1000;
}
