namespace Kelvo.Platform;

/// <summary>Calls code whose failure must be logged but must stop nobody else.</summary>
public static class Guard
{
    public static void Run(Action action, string context)
    {
        try
        {
            action();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, context);
        }
    }

    /// <summary>Raises an event so that one failing subscriber does not keep it from the others.</summary>
    public static void Raise(Action? subscribers, string context)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(subscribers))
            Run(subscriber, context);
    }

    /// <inheritdoc cref="Raise(Action, string)"/>
    public static void Raise<T>(Action<T>? subscribers, T argument, string context)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(subscribers))
        {
            try
            {
                subscriber(argument);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, context);
            }
        }
    }
}
