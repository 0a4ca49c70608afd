namespace Kelvo.Server;

/// <summary>The frames of the last ten seconds, with the mean traffic and the dropped datagrams since the start.</summary>
internal readonly record struct StatusPeriod(double Fps, double BusyMs, double MaxBusyMs, float DownKBs, float UpKBs, long Dropped);
