namespace Kelvo.Client;

/// <summary>A failing call to the device's system costs its answer, never the game.</summary>
public static class DeviceQuery
{
    /// <summary>For a figure that reports show as unknown.</summary>
    public static T Or<T>(T unknown, Func<T> ask)
    {
        try
        {
            return ask();
        }
        catch (Exception)
        {
            return unknown;
        }
    }

    /// <summary>False, after a warning that begins with the prefix, when the call failed.</summary>
    public static bool Try(string warningPrefix, Action call)
    {
        try
        {
            call();
            return true;
        }
        catch (Exception failure)
        {
            Log.Warning(warningPrefix + failure.Message);
            return false;
        }
    }
}
