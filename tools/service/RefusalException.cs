using System.Net;

namespace Kelvo.Tools;

/// <summary>Ends a request to the service with an error status. The game shows the title to the player.</summary>
internal sealed class RefusalException(HttpStatusCode status, string title) : Exception(title)
{
    public HttpStatusCode Status => status;
}
