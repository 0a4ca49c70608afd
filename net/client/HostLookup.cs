using System.Net;
using System.Net.Sockets;

namespace Kelvo.Net;

/// <summary>
/// Finds the address behind a server's name without holding up a frame: a name service that is cut off takes half a minute to fail.
/// </summary>
internal sealed class HostLookup
{
    private string host = "";
    private IPAddress[] found = [];
    private int tried;
    private Task<IPAddress[]>? search;

    /// <summary>How many addresses the name has.</summary>
    public int Count => found.Length;

    /// <summary>
    /// What was found before stays good for the way back. It is looked up again meanwhile, since a server at home may have moved to
    /// another address.
    /// </summary>
    public void Begin(string name, Func<string, IPAddress[]> resolve)
    {
        if (name != host)
        {
            host = name;
            found = [];
            tried = 0;
            search = null;
        }

        if (IPAddress.TryParse(name, out var literal))
        {
            found = [literal];
        }
        else if (search is not { IsCompleted: false })
        {
            // What it found came too late for the attempt that began it.
            if (search is { IsCompletedSuccessfully: true })
                found = search.GetAwaiter().GetResult();
            search = Task.Run(() => resolve(name));
        }
    }

    /// <summary>Null while nothing has been found yet; throws what the search threw.</summary>
    public IPAddress? Take()
    {
        if (search is { IsCompletedSuccessfully: true } || (search is { IsCompleted: true } && found.Length == 0))
            found = search.GetAwaiter().GetResult() is { Length: > 0 } some ? some : throw new SocketException((int)SocketError.NoData);
        return found.Length > 0 ? found[tried % found.Length] : null;
    }

    /// <summary>
    /// Goes on to the name's next address, for one that nobody answers at: many a name has an IPv6 address that the player's network
    /// or the server's router doesn't pass. False after the last.
    /// </summary>
    public bool TryNext() => ++tried % found.Length > 0;
}
