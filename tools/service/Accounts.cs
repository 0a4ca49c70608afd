using System.Buffers.Text;
using System.Net;
using System.Security.Cryptography;

namespace Kelvo.Tools;

/// <summary>The accounts of the stand-in service with their sessions, in memory. Usable from any thread.</summary>
internal sealed class Accounts
{
    private const int SecretBytes = 32;
    private const string Scheme = "Bearer ";
    private const string Taken = "Ник занят";

    private readonly Lock gate = new();
    private readonly Dictionary<Guid, Account> byDevice = [];
    private readonly Dictionary<string, Account> byToken = [];

    /// <summary>An unknown device gets an account; a known one must bring its secret.</summary>
    public OnlineService.LoginResp SignIn(OnlineService.LoginReq request)
    {
        if (!Guid.TryParseExact(request.DeviceId, "D", out var device)
            || !Base64.IsValid(request.Secret, out int size) || size != SecretBytes)
            throw new RefusalException(HttpStatusCode.BadRequest, "Неверный запрос");

        byte[] hash = SHA256.HashData(Convert.FromBase64String(request.Secret));
        lock (gate)
        {
            if (!byDevice.TryGetValue(device, out var account))
                byDevice[device] = account = new Account(byDevice.Count + 1, hash);
            if (!CryptographicOperations.FixedTimeEquals(hash, account.SecretHash))
                throw new RefusalException(HttpStatusCode.Forbidden, "Устройство не опознано");

            string token = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(SecretBytes));
            byToken[token] = account;
            return new OnlineService.LoginResp(account.Id, account.Name, token);
        }
    }

    public Account Authorise(string? header)
    {
        lock (gate)
        {
            return header?.StartsWith(Scheme) == true && byToken.TryGetValue(header[Scheme.Length..], out var account)
                ? account
                : throw new RefusalException(HttpStatusCode.Unauthorized, "");
        }
    }

    public OnlineService.NameCheck Check(Account asker, string name)
    {
        lock (gate)
        {
            bool taken = byDevice.Values.Any(other => other != asker && name.Equals(other.Nick, StringComparison.OrdinalIgnoreCase));
            string? problem = Nickname.Problem(name) ?? (taken ? Taken : null);
            return new OnlineService.NameCheck(name, Ok: problem is null, problem);
        }
    }

    public OnlineService.NameReq Rename(Account account, string name)
    {
        lock (gate)
        {
            if (Check(account, name).Problem is { } problem)
                throw new RefusalException(problem == Taken ? HttpStatusCode.Conflict : HttpStatusCode.BadRequest, problem);

            account.Nick = name;
            return new OnlineService.NameReq(name);
        }
    }
}
