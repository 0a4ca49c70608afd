using System.Text.Json;

namespace Kelvo.Server;

/// <summary>The operator's settings for the command check and the security log. A fault in them is a warning, never a failure.</summary>
public sealed class AntiCheatConfig
{
    public enum Mode : byte
    {
        Off,
        Observe,
        Enforce,
    }

    /// <summary>What follows from a command that names an entity which the player was never sent.</summary>
    public Mode UnknownEntity { get; set; } = Mode.Observe;

    /// <summary>The suspicion that one such command adds.</summary>
    public float UnknownEntityWeight { get; set; } = 1;

    public float HalfLifeSeconds { get; set; } = 300;

    /// <summary>From this suspicion on a member is listed for review.</summary>
    public float ReviewScore { get; set; } = 5;

    /// <summary>At this suspicion <see cref="Mode.Enforce"/> expels.</summary>
    public float KickScore { get; set; } = 30;

    /// <summary>The check stays silent this long after a player has come back.</summary>
    public float RejoinGraceSeconds { get; set; } = 5;

    /// <summary>The events of one kind and member that are written in full.</summary>
    public int DetailPerKind { get; set; } = 20;

    /// <summary>The events of one kind about addresses, all together, that are written in full.</summary>
    public int AddressDetail { get; set; } = 200;

    /// <summary>The events that may wait for the log's writer.</summary>
    public int Buffer { get; set; } = 4096;

    public float MaxFileMB { get; set; } = 20;

    public static AntiCheatConfig Load(string? path, List<string> warnings, out bool found)
    {
        found = File.Exists(path);
        try
        {
            return found ? Parse(File.ReadAllText(path!), warnings) : new AntiCheatConfig();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            warnings.Add($"{path}: {failure.Message} — всё по умолчанию");
            return new AntiCheatConfig();
        }
    }

    /// <summary>Keys match in any case; of two with one name the later holds.</summary>
    public static AntiCheatConfig Parse(string? json, List<string> warnings)
    {
        try
        {
            using var document = JsonDocument.Parse(json ?? "");
            var config = new AntiCheatConfig();
            foreach (var property in document.RootElement.EnumerateObject())
                config.Take(new Setting(property.Name, property.Value, warnings));
            return config;
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException)
        {
            warnings.Add($"не JSON ({failure.Message}) — всё по умолчанию");
            return new AntiCheatConfig();
        }
    }

    public override string ToString() =>
        $"номера сущностей — {UnknownEntity} (вес {UnknownEntityWeight:0.##}); очки: полураспад {HalfLifeSeconds:0} с, "
        + $"на разбор от {ReviewScore:0.##}, исключение от {KickScore:0.##}";

    private void Take(Setting setting)
    {
        switch (setting.Name.ToLowerInvariant())
        {
            case "unknownentity":
                UnknownEntity = setting.AsMode(UnknownEntity);
                break;
            case "unknownentityweight":
                UnknownEntityWeight = setting.AsNumber(UnknownEntityWeight, 0, 1000);
                break;
            case "halflifeseconds":
                HalfLifeSeconds = setting.AsNumber(HalfLifeSeconds, 10, 86_400);
                break;
            case "reviewscore":
                ReviewScore = setting.AsNumber(ReviewScore, 0, 1_000_000);
                break;
            case "kickscore":
                KickScore = setting.AsNumber(KickScore, 1, 1_000_000);
                break;
            case "rejoingraceseconds":
                RejoinGraceSeconds = setting.AsNumber(RejoinGraceSeconds, 0, 300);
                break;
            case "detailperkind":
                DetailPerKind = setting.AsNumber(DetailPerKind, 0, 10_000);
                break;
            case "addressdetail":
                AddressDetail = setting.AsNumber(AddressDetail, 0, 1_000_000);
                break;
            case "buffer":
                Buffer = setting.AsNumber(Buffer, 256, 1_048_576);
                break;
            case "maxfilemb":
                MaxFileMB = setting.AsNumber(MaxFileMB, 0.01, 10_000);
                break;
            default:
                setting.Warnings.Add($"неизвестное поле «{setting.Name}» — пропущено");
                break;
        }
    }

    /// <summary>One property of the file. Where its value will not do, it warns and gives the value that is kept.</summary>
    private sealed record Setting(string Name, JsonElement Value, List<string> Warnings)
    {
        public Mode AsMode(Mode kept)
        {
            string? text = Value.ValueKind == JsonValueKind.String ? Value.GetString() : null;
            bool named = Enum.TryParse(text, ignoreCase: true, out Mode mode) && Enum.IsDefined(mode);
            return named ? mode : Keep(kept, "нужно Off, Observe или Enforce");
        }

        public T AsNumber<T>(T kept, double min, double max)
            where T : INumber<T>
        {
            bool whole = typeof(T) == typeof(int);
            if (Value.ValueKind != JsonValueKind.Number || (whole && !Value.TryGetInt64(out _)))
                return Keep(kept, whole ? "нужно целое число" : "нужно число");

            double number = Value.GetDouble();
            return number >= min && number <= max ? T.CreateChecked(number) : Keep(kept, $"{number} вне {min}…{max}");
        }

        private T Keep<T>(T kept, string problem)
        {
            Warnings.Add($"«{Name}»: {problem} — оставлено {kept}");
            return kept;
        }
    }
}
