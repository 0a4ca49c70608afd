using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;

namespace Kelvo.Content;

/// <summary>
/// Runs the steps whose inputs have changed. For each step a record keeps the fingerprint of its inputs and the resources it wrote,
/// so that a deleted resource is made again and one that is no longer made disappears.
/// </summary>
public sealed class ContentBuild(string contentRoot, string outputRoot, TextWriter report)
{
    private const string Failed = "failed";
    private const string Records = ".steps";

    /// <summary>False when any step found an error.</summary>
    public bool Run(IEnumerable<ContentStep> steps)
    {
        Directory.CreateDirectory(Path.Combine(outputRoot, Records));
        Task<bool>[] runs = [.. steps.Select(step => Task.Run(() => Run(step)))];
        bool[] succeeded = Task.WhenAll(runs).GetAwaiter().GetResult();
        WriteContents();
        return succeeded.All(success => success);
    }

    /// <summary>False when the compiled program or the data ask for something that was not built, or the other way round.</summary>
    public bool CheckNames(string programFolder)
    {
        Resources.Root = outputRoot;
        GameData.Load();
        var askers = new Askers(new ContentContext(contentRoot, outputRoot), programFolder);
        foreach (var check in TypeScan.Instances<NameCheck>(typeof(NameCheck).Assembly))
            check.Run(askers);

        Report(askers.Context);
        return askers.Context.Errors.Count == 0;
    }

    /// <summary>In the form that compilers use, so that build tools and editors link to the line.</summary>
    private void Report(ContentContext context)
    {
        foreach (var error in context.Errors)
            report.WriteLine($"{context.PathOf(error.File)}({error.Line}): error CONTENT: {error.Message}");
    }

    private void WriteContents()
    {
        var resources = Directory.GetFiles(Path.Combine(outputRoot, Records)).SelectMany(record => File.ReadLines(record).Skip(1));
        File.WriteAllLines(Path.Combine(outputRoot, Resources.Contents + ".txt"), resources.Order(StringComparer.Ordinal));
    }

    private bool Run(ContentStep step)
    {
        string name = step.GetType().Name;
        string recordFile = Path.Combine(outputRoot, Records, name);
        string[] record = File.Exists(recordFile) ? File.ReadAllLines(recordFile) : [Failed];
        string[] oldOutputs = [.. record.Skip(1).Select(resource => Path.Combine(outputRoot, resource))];

        var context = new ContentContext(contentRoot, outputRoot);
        string fingerprint = Fingerprint(step, context);
        if (record.FirstOrDefault() == fingerprint && oldOutputs.All(File.Exists))
            return true;

        foreach (string output in oldOutputs.Where(File.Exists))
            File.Delete(output);

        long started = Stopwatch.GetTimestamp();
        step.Run(context);
        bool succeeded = context.Errors.Count == 0;
        File.WriteAllLines(recordFile, [succeeded ? fingerprint : Failed, .. context.Outputs]);

        lock (report)
        {
            Report(context);
            report.WriteLine($"{name}: {context.Outputs.Count} resources in {Stopwatch.GetElapsedTime(started).TotalSeconds:F1} s");
        }
        return succeeded;
    }

    private static string Fingerprint(ContentStep step, ContentContext context)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var assembly in step.Code)
            hash.AppendData(assembly.ManifestModule.ModuleVersionId.ToByteArray());
        foreach (string file in step.Inputs.SelectMany(input => File.Exists(context.PathOf(input)) ? [input] : context.Files(input)))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(file));
            hash.AppendData(context.ReadBytes(file));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }
}
