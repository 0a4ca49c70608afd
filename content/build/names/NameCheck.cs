namespace Kelvo.Content;

/// <summary>
/// Compares the names of one kind that code and data ask for with the resources that were built. These checks run last, when the
/// whole program is compiled, and are found by themselves.
/// </summary>
public abstract class NameCheck
{
    protected Askers Askers { get; private set; } = null!;

    protected ContentContext Context => Askers.Context;

    public void Run(Askers askers)
    {
        Askers = askers;
        Check();
    }

    protected abstract void Check();

    protected void Require(IEnumerable<Request> requests, IReadOnlySet<string> existing, string kind)
    {
        foreach (var request in requests.Where(request => request.Name.Length > 0 && !existing.Contains(request.Name)).Distinct())
        {
            string hint = SimilarNames.Hint(request.Name, existing);
            Refuse(request, $"asks for the {kind} \"{request.Name}\", which does not exist. {hint}");
        }
    }

    protected void Refuse(Request request, string what)
    {
        var (file, line) = request.Place ?? Askers.FindInSource(request);
        Context.Error(file, line, $"{request.Asker} {what}");
    }
}
