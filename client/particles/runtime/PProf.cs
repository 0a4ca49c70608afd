using System.Diagnostics;

namespace Kelvo.Client.Particles;

/// <summary>While it is on, adds up the time that each class of function takes. An emitter's time includes its initializers'.</summary>
public static class PProf
{
    public static bool On;

    private static readonly Dictionary<Type, Marker> markers = [];

    public static IEnumerable<Marker> Markers => markers.Values;

    /// <summary>Times a function until the result is disposed.</summary>
    public static Timing For(PFunction function) => On ? new Timing(MarkerOf(function.GetType()), Stopwatch.GetTimestamp()) : default;

    private static Marker MarkerOf(Type type) =>
        markers.TryGetValue(type, out var marker) ? marker : markers[type] = new Marker("P." + type.Name);

    /// <summary>One call of a function.</summary>
    public readonly struct Timing(Marker? marker, long started) : IDisposable
    {
        public void Dispose() => marker?.Spent += Stopwatch.GetElapsedTime(started);
    }

    /// <summary>The time of all calls of one class.</summary>
    public sealed record Marker(string Name)
    {
        public TimeSpan Spent { get; set; }
    }
}
