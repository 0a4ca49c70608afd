using System.Net;

namespace Kelvo.Net;

/// <summary>
/// Finds the address behind a server's name without holding up a frame: a name service that is cut off takes half a minute to fail.
/// </summary>
internal sealed class HostLookup
{
    private string host = "";
    private IPAddress? found;
    private Task<IPAddress>? search;

    /// <summary>
    /// What was found before stays good for the way back. It is looked up again meanwhile, since a server at home may have moved to
    /// another address.
    /// </summary>
    public void Begin(string name, Func<string, IPAddress> resolve)
    {
        if (name != host)
        {
            host = name;
            found = null;
            search = null;
        }

        if (IPAddress.TryParse(name, out var literal))
            found = literal;
        else if (search is not { IsCompleted: false })
            search = Task.Run(() => resolve(name));
    }

    /// <summary>Null while nothing has been found yet; throws what the search threw.</summary>
    public IPAddress? Take()
    {
        if (search is { IsCompletedSuccessfully: true } || (search is { IsCompleted: true } && found is null))
            found = search.GetAwaiter().GetResult();
        return found;
    }
}
