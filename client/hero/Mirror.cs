namespace Kelvo.Client;

internal static class Mirror
{
    /// <summary>Copies one field of a snapshot and tells whether that changed it.</summary>
    public static bool Take<T>(ref T field, T value)
    {
        bool changed = !EqualityComparer<T>.Default.Equals(field, value);
        field = value;
        return changed;
    }
}
