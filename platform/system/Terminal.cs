using System.Runtime.InteropServices;
using System.Text;

namespace Kelvo.Platform;

/// <summary>The console that the program was started from, if any.</summary>
public static class Terminal
{
    private const int ParentProcess = -1;

    /// <summary>False when the program was started by a click: then nobody reads what it writes.</summary>
    public static bool IsPresent => OperatingSystem.IsWindows()
        ? Console.OpenStandardError() != Stream.Null
        : !Console.IsErrorRedirected || Environment.GetEnvironmentVariable("TERM") is not null;

    /// <summary>Before the first line is written. The log is Russian, whatever the system's code page.</summary>
    public static void Join()
    {
        // A program with a window gets no console from Windows, not even the one that it was started from.
        if (OperatingSystem.IsWindows())
            _ = AttachConsole(ParentProcess);

        try
        {
            Console.OutputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);
            Console.InputEncoding = Console.OutputEncoding;
        }
        catch (IOException)
        {
            // There is no console whose encoding could be set.
        }
    }

    [DllImport("kernel32")]
    private static extern int AttachConsole(int process);
}
