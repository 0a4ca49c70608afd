using System.Runtime.InteropServices;
using System.Text;

namespace Kelvo.Platform;

/// <summary>The console that the program was started from, if any.</summary>
public static class Terminal
{
    /// <summary>
    /// False when the program was started by a click: then nobody reads its console. On Windows it has one of its own, which closes
    /// with it.
    /// </summary>
    public static bool IsPresent => OperatingSystem.IsWindows()
        ? GetConsoleProcessList(new uint[2], 2) > 1
        : !Console.IsErrorRedirected || Environment.GetEnvironmentVariable("TERM") is not null;

    /// <summary>The log is Russian, whatever the system's code page.</summary>
    public static void UseUtf8()
    {
        try
        {
            Console.OutputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);
        }
        catch (IOException)
        {
            // There is no console whose encoding could be set.
        }
    }

    [DllImport("kernel32")]
    private static extern uint GetConsoleProcessList(uint[] processes, uint room);
}
