using System.Collections;
using System.Net;
using System.Security.Cryptography;

namespace Kelvo.Client;

// The device's identity, and the session token that it is exchanged for.
public static partial class OnlineService
{
    private const string SignInFailed = "Не удалось войти";
    private const string KeyUnreadable = "Ключ аккаунта не читается";
    private const int SecretBytes = 32;

    /// <summary>Makes the call with the session token; signs in when there is none, and once more when it is refused.</summary>
    private static IEnumerator Authorised(Call call, Action<Reply> done, Action<string> signInFailed)
    {
        if ((WhyUnusable(Url) ?? (Secrets.Locked ? KeyUnreadable : null)) is { } why)
        {
            // A frame later, like every other answer.
            yield return null;
            done(new Reply(Reply.None, NetworkError: why));
            yield break;
        }

        string? token = Secrets.Get(SessionKey);
        for (int attempt = 0; attempt < 2; attempt++)
        {
            if (!IsToken(token))
            {
                call.Status?.Invoke(SigningIn);
                yield return Login(call.Name, issued => token = issued, signInFailed);
                if (!IsToken(token))
                    yield break;
            }

            call.Status?.Invoke(call.WaitText);
            var reply = new Reply(Reply.None);
            yield return Http(call, token, answer => reply = answer);
            if (reply.Status != HttpStatusCode.Unauthorized)
            {
                done(reply);
                yield break;
            }

            Secrets.Delete(SessionKey);
            token = null;
        }
        done(new Reply(HttpStatusCode.Unauthorized));
    }

    /// <summary>It goes into a header, so it may hold only visible ASCII.</summary>
    private static bool IsToken(string? token) => !string.IsNullOrEmpty(token) && !token.AsSpan().ContainsAnyExceptInRange('!', '~');

    private static IEnumerator Login(string name, Action<string> signedIn, Action<string> failed) =>
        Http(new Call(HttpMethod.Post, "/v1/auth/device", Identity(name), LoginTimeout), token: null, reply =>
        {
            if (reply.Read<LoginResp>()?.Token is { } token && IsToken(token))
            {
                Secrets.Set(SessionKey, token);
                signedIn(token);
            }
            else
            {
                failed(reply.Error ?? SignInFailed);
            }
        });

    /// <summary>The id and the secret are only ever made together.</summary>
    private static LoginReq Identity(string name)
    {
        string device = Settings.GetString(DeviceKey);
        if (Guid.TryParse(device, out _) && Secrets.Get(SecretKey) is { Length: > 0 } known)
            return new LoginReq(device, known, name);

        var fresh = new LoginReq(Guid.NewGuid().ToString(), Convert.ToBase64String(RandomNumberGenerator.GetBytes(SecretBytes)), name);
        Settings.SetString(DeviceKey, fresh.DeviceId);
        Secrets.Set(SecretKey, fresh.Secret);
        return fresh;
    }
}
