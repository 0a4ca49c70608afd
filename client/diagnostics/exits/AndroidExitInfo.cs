using System.Text;

namespace Kelvo.Client;

/// <summary>Asks the system why the previous run ended, and for a few more things that reports need. Nothing here throws.</summary>
public static class AndroidExitInfo
{
    private const int FirstApiWithRecords = 30;
    private const int MostRecords = 5;
    private const int LinesOfStacks = 200;

    /// <summary>The importance of a program that the player can still see; lower is more important.</summary>
    private const int Visible = 200;

    /// <summary>By <see cref="Reason"/>.</summary>
    private static readonly string[] ReasonNames =
    [
        "UNKNOWN (неизвестно)", "EXIT_SELF (вышла сама)", "SIGNALED (убита сигналом)", "LOW_MEMORY (нехватка памяти)",
        "CRASH (вылет Java)", "CRASH_NATIVE (нативный вылет)", "ANR (зависла)", "INITIALIZATION_FAILURE", "PERMISSION_CHANGE",
        "EXCESSIVE_RESOURCE_USAGE (перерасход ресурсов)", "USER_REQUESTED (закрыл игрок)", "USER_STOPPED", "DEPENDENCY_DIED", "OTHER",
        "FREEZER", "PACKAGE_STATE_CHANGE", "PACKAGE_UPDATED",
    ];

    private enum Reason
    {
        Unknown,
        ExitSelf,
        Signaled,
        LowMemory,
        Crash,
        CrashNative,
        Anr,
        InitFailure,
        Permission,
        Excessive,
        UserRequested,
        UserStopped,
        Other = 13,
        PackageState = 15,
        PackageUpdated,
    }

    public static bool CanShare => Device.Services.HasShareSheet;

    public static int MyPid() => Environment.ProcessId;

    public static string RssMb() => Device.ResidentBytes > 0 ? $"{Device.ResidentBytes >> 20}" : "-";

    public static string ReasonName(int reason) => ReasonNames.ElementAtOrDefault(reason) ?? $"причина {reason}";

    /// <param name="prevPid">The previous run's process; 0 takes the newest record.</param>
    public static Result Read(int prevPid)
    {
        try
        {
            return ReadAndroid(prevPid);
        }
        catch (Exception failure)
        {
            return new Result { Text = $"Причина от Android: ошибка чтения ({failure.Message})\n" };
        }
    }

    /// <summary>Empty when the system doesn't tell.</summary>
    public static string AvailMemory() => DeviceQuery.Or(null, static () => Device.Services.Memory) is { } memory
        ? $" · свободно {memory.Available >> 20} из {memory.Total >> 20} МБ "
            + $"(порог {memory.Threshold >> 20}{(memory.IsLow ? ", МАЛО" : "")})"
        : "";

    /// <summary>True when the share sheet was opened.</summary>
    public static bool Share(string subject, string text) =>
        DeviceQuery.Try("Поделиться не вышло: ", () => Device.Services.OpenShareSheet(subject, text));

    public static string FirstLines(string text, int count)
    {
        string[] lines = text.Split('\n');
        return string.Concat(lines.Take(count).Select(line => line.TrimEnd('\r') + '\n')) + (lines.Length > count ? "…\n" : "");
    }

    private static Result ReadAndroid(int prevPid)
    {
        var device = Device.Services;
        if (device.ApiLevel < FirstApiWithRecords)
            return new Result { Text = $"Причина от Android: нет данных (Android API {device.ApiLevel}, нужен 30+)\n" };

        var records = device.ExitRecords(MostRecords);
        if (records.Count == 0)
            return new Result { Text = "Причина от Android: записей нет\n" };

        var result = new Result
        {
            Summary = "Android не записал причину",
            Text = "== Причина от Android (последние выходы, новый первым) ==\n",
        };
        var previous = records.FirstOrDefault(record => prevPid <= 0 || record.Pid == prevPid);
        foreach (var record in records)
        {
            bool chosen = ReferenceEquals(record, previous);
            result.Text += (chosen ? "» " : "  ") + LineOf(record);
            if (chosen)
                Judge(record, result);
        }

        return result;
    }

    private static string LineOf(ExitRecord record) =>
        $"{record.Time.LocalDateTime:dd.MM HH:mm:ss} pid {record.Pid} · {ReasonName(record.Reason)} · статус {record.Status}"
        + $" · важность {record.Importance} · PSS {record.PssKilobytes >> 10} МБ · RSS {record.RssKilobytes >> 10} МБ"
        + (string.IsNullOrEmpty(record.Description) ? "\n" : $" · {record.Description}\n");

    private static void Judge(ExitRecord record, Result result)
    {
        var reason = (Reason)record.Reason;
        result.IsCrash = reason switch
        {
            Reason.Crash or Reason.CrashNative or Reason.Anr or Reason.InitFailure or Reason.Excessive => true,
            Reason.Unknown or Reason.Signaled or Reason.LowMemory or Reason.Other => record.Importance is >= 1 and <= Visible,
            Reason.ExitSelf => record.Status != 0,
            _ => false,
        };
        result.IsBenign = !result.IsCrash && reason is Reason.ExitSelf or Reason.Permission or Reason.UserRequested
            or Reason.UserStopped or Reason.PackageState or Reason.PackageUpdated;
        result.Summary = reason switch
        {
            Reason.Signaled => $"Android убил игру сигналом {record.Status}",
            Reason.LowMemory => $"Android закрыл игру: не хватило памяти (PSS {record.PssKilobytes >> 10} МБ)",
            Reason.Crash => "вылет Java",
            Reason.CrashNative => "нативный вылет",
            Reason.Anr => "игра зависла (ANR)",
            _ => ReasonName(record.Reason),
        };
        if (reason is Reason.CrashNative or Reason.Anr)
            AddTrace(record.ReadTrace?.Invoke(), reason, result);
    }

    private static void AddTrace(byte[]? trace, Reason reason, Result result)
    {
        if (trace is null or [])
        {
            result.Text += "(файла tombstone нет)\n";
        }
        else if (reason == Reason.Anr)
        {
            result.Text += "== ANR: стеки ==\n" + FirstLines(Encoding.UTF8.GetString(trace), LinesOfStacks);
        }
        else
        {
            var crash = Tombstone.Format(trace);
            result.Text += "== Tombstone ==\n" + crash.Text;
            result.Tombstone = crash.Log;
            if (crash.Signal is not null)
                result.Summary = $"нативный вылет {crash.Signal}" + (crash.Place is null ? "" : $" в {crash.Place}");
        }
    }

    /// <summary>How the previous run ended.</summary>
    public sealed class Result
    {
        public bool IsCrash;

        /// <summary>It ended in a way that is never reported.</summary>
        public bool IsBenign;

        /// <summary>One line, for the notice.</summary>
        public string Summary = "";

        /// <summary>The report's section on the system's records.</summary>
        public string Text = "";

        /// <summary>The log lines that the native crash record kept.</summary>
        public string? Tombstone;
    }
}
