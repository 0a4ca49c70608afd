namespace Kelvo.Server;

/// <summary>The frames of the last ten seconds, the traffic of the last one and the datagrams dropped since the start.</summary>
internal readonly record struct StatusPeriod(double Fps, double BusyMs, double MaxBusyMs, float DownKBs, float UpKBs, long Dropped);
