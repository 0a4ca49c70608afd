using System.Text;
using System.Text.RegularExpressions;

namespace Kelvo.Client;

/// <summary>The system's record of a native crash, as text; with its signal, the library it happened in and the last log lines.</summary>
public sealed partial record Tombstone(string Text, string? Signal = null, string? Place = null, string? Log = null)
{
    private const int MostFrames = 64;
    private const int MostLogLines = 80;
    private const int MostStrings = 200;

    /// <summary>By priority.</summary>
    private const string PriorityLetters = "??VDIWEF";

    /// <summary>Of a record that cannot be decoded, what is printable is kept.</summary>
    public static Tombstone Format(byte[] bytes)
    {
        try
        {
            return Parse(new ProtoMessage(bytes));
        }
        catch (InvalidDataException fault)
        {
            var strings = Printable().Matches(Encoding.Latin1.GetString(bytes)).Take(MostStrings).Select(run => run.Value);
            return new Tombstone($"(protobuf не разобран: {fault.Message})\n" + Joined(strings));
        }
    }

    private static Tombstone Parse(ProtoMessage record)
    {
        var signal = record.Messages(RecordField.Signal).LastOrDefault();
        string? signalText = SignalOf(signal);
        bool hasAddress = signal?.Number(SignalField.HasAddress) > 0;
        var threads = record.Messages(RecordField.Threads).SelectMany(entry => entry.Messages(RecordField.ThreadOfEntry)).ToList();
        var crashed = threads.FindLast(thread => thread.Number(ThreadField.Id) == record.Number(RecordField.CrashedThread));
        ProtoMessage[] frames = [.. crashed?.Messages(ThreadField.Frames).Take(MostFrames) ?? []];
        string?[] lines =
        [
            Labelled("Время: ", record.Text(RecordField.Time)),
            Labelled("Сборка Android: ", record.Text(RecordField.Build)),
            Labelled("Процесс: ", string.Join(' ', record.Texts(RecordField.Arguments))),
            Labelled("Сигнал: ",
                signalText is not null && hasAddress ? $"{signalText} адрес 0x{signal!.Number(SignalField.Address):x}" : signalText),
            Labelled("Abort: ", record.Text(RecordField.AbortMessage)),
            .. record.Messages(RecordField.Causes).Select(cause => Labelled("Причина: ", cause.Text(RecordField.TextOfCause))),
            crashed is null ? null : $"Упавший поток {crashed.Number(ThreadField.Id)} «{crashed.Text(ThreadField.Name)}»:",
            .. crashed?.Texts(ThreadField.Notes).Select(note => "  " + note) ?? [],
            .. frames.Select(LineOfFrame),
            $"Потоков всего: {threads.DistinctBy(thread => thread.Number(ThreadField.Id)).Count()}",
        ];
        return new Tombstone(Joined(lines.OfType<string>()), signalText, PlaceOf(frames), LogOf(record));
    }

    private static string? SignalOf(ProtoMessage? signal)
    {
        if (signal?.Text(SignalField.Name) is not { Length: > 0 } name)
            return null;

        return signal.Text(SignalField.Code) is { Length: > 0 } code ? $"{name} ({code})" : name;
    }

    private static string LineOfFrame(ProtoMessage frame, int index) =>
        $"  #{index:00} pc {frame.Number(FrameField.RelativePc):x16}  {frame.Text(FrameField.File)}"
        + (frame.Text(FrameField.Function) is { Length: > 0 } function ? $" ({function}+{frame.Number(FrameField.Offset)})" : "");

    /// <summary>An abort passes through the C library, whoever called it.</summary>
    private static string? PlaceOf(ProtoMessage[] frames) => frames.Select(frame => frame.Text(FrameField.File))
        .FirstOrDefault(file => !string.IsNullOrEmpty(file) && !file.EndsWith("/libc.so"))?.Split('/')[^1];

    private static string? LogOf(ProtoMessage record)
    {
        var messages = record.Messages(RecordField.LogBuffers).SelectMany(buffer => buffer.Messages(RecordField.MessagesOfBuffer)).ToList();
        return messages.Count == 0
            ? null
            : "== logcat процесса (последние строки из tombstone) ==\n" + Joined(messages.TakeLast(MostLogLines).Select(LineOfLog));
    }

    private static string LineOfLog(ProtoMessage message)
    {
        ulong priority = message.Number(LogField.Priority);
        char letter = priority < (ulong)PriorityLetters.Length ? PriorityLetters[(int)priority] : '?';
        return $"{letter}/{message.Text(LogField.Tag)}: {message.Text(LogField.Text)?.TrimEnd()}";
    }

    private static string? Labelled(string label, string? text) => string.IsNullOrEmpty(text) ? null : label + text;

    private static string Joined(IEnumerable<string> lines) => string.Concat(lines.Select(line => line + '\n'));

    [GeneratedRegex("[ -~]{6,}")]
    private static partial Regex Printable();

    private static class RecordField
    {
        public const int Build = 2;
        public const int Time = 4;
        public const int CrashedThread = 6;
        public const int Arguments = 9;
        public const int Signal = 10;
        public const int AbortMessage = 14;
        public const int Causes = 15;
        public const int TextOfCause = 1;
        public const int Threads = 16;
        public const int ThreadOfEntry = 2;
        public const int LogBuffers = 18;
        public const int MessagesOfBuffer = 2;
    }

    private static class SignalField
    {
        public const int Name = 2;
        public const int Code = 4;
        public const int HasAddress = 8;
        public const int Address = 9;
    }

    private static class ThreadField
    {
        public const int Id = 1;
        public const int Name = 2;
        public const int Frames = 4;
        public const int Notes = 7;
    }

    private static class FrameField
    {
        public const int RelativePc = 1;
        public const int Function = 4;
        public const int Offset = 5;
        public const int File = 6;
    }

    private static class LogField
    {
        public const int Priority = 4;
        public const int Tag = 5;
        public const int Text = 6;
    }
}
