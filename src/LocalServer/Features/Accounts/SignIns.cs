using System.Security.Cryptography;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Plays the providers' sign-in, and remembers which device is signed in to which account. Only the hashes of tokens are kept.</summary>
public sealed class SignIns : Feature
{
    public const string Path = "/sign-in";

    /// <summary>In test mode, Google accounts whose ids begin so need no sign-in.</summary>
    public const string TestAccountPrefix = "test-";

    private const string FriendsPermission = "user_friends";
    private const int LongestText = 200;
    private const int MostPermissions = 20;

    private sealed record Session(Provider Provider, string Device, string Account, List<string> Permissions, string TokenHash);

    private sealed class State
    {
        public List<Session> Sessions = [];
    }

    private sealed record SignInRequest(string? Device, string? Account, List<string>? Permissions);

    [Switch("Nobody who signs in lets the game read his list of friends.")]
    public bool RefusesFriends { get; set; }

    private List<Session> Sessions => Shared<State>().Sessions;

    public override void Map(WebRoutes web)
    {
        foreach (var provider in Enum.GetValues<Provider>())
        {
            var path = $"{Path}/{provider.ToString().ToLowerInvariant()}";
            web.Get(path + "/accounts", () => new { accounts = SampleAccounts.Of(provider).Select(account => new { account.Id, account.Name, account.Email }) });
            web.Post(path + "/begin", (SignInRequest request) => Begin(provider, request));
            web.Post(path + "/resume", (SignInRequest request) => Resume(provider, request.Device));
            web.Post(path + "/end", (HttpRequest request) => new { success = Sessions.Remove(SessionOf(provider, request)) });
        }
    }

    public bool IsSignedIn(Provider provider, string device, string account) => Backend.Run(() =>
        Find(provider, device)?.Account == account
        || (provider == Provider.Google && Backend.IsTestMode && account.StartsWith(TestAccountPrefix, StringComparison.Ordinal)));

    internal void SignOut(string device) => Sessions.RemoveAll(session => session.Device == device);

    internal void SignOutEverywhere(Provider provider, string account) => Sessions.RemoveAll(session => session.Provider == provider && session.Account == account);

    /// <summary>Returns the social account whose token the request carries, and refuses a request without a valid one.</summary>
    internal SampleAccount SocialAccountOf(HttpRequest request) => AccountOf(Provider.Social, SessionOf(Provider.Social, request).Account);

    private static SampleAccount AccountOf(Provider provider, string? id) => SampleAccounts.Of(provider).FirstOrDefault(account => account.Id == id)
        ?? throw new BadRequest("There is no such account. Choose one from the list of accounts.", StatusCodes.Status404NotFound);

    private static BadRequest NotSignedIn() => new("The device is not signed in. Sign in first.", StatusCodes.Status401Unauthorized);

    private Session? Find(Provider provider, string? device) => Sessions.Find(session => session.Provider == provider && session.Device == device);

    private Session SessionOf(Provider provider, HttpRequest request)
    {
        var hash = Accounts.Hash(request.Headers.Authorization.ToString().Replace("Bearer ", ""));
        return Sessions.Find(session => session.Provider == provider && session.TokenHash == hash) ?? throw NotSignedIn();
    }

    private object Begin(Provider provider, SignInRequest request)
    {
        if (request.Device is not { Length: > 0 and <= LongestText })
            throw new BadRequest($"A sign-in needs a device id of at most {LongestText} characters.");
        var account = AccountOf(provider, request.Account);
        // Signing in to the same account again adds permissions.
        var held = Find(provider, request.Device) is { } before && before.Account == account.Id ? before.Permissions : [];
        var permissions = held.Union(request.Permissions ?? [])
            .Where(name => name?.Length <= LongestText && !(RefusesFriends && name == FriendsPermission)).Take(MostPermissions);
        return Open(new(provider, request.Device, account.Id, [.. permissions], TokenHash: ""));
    }

    private object Resume(Provider provider, string? device) => Open(Find(provider, device) ?? throw NotSignedIn());

    private object Open(Session session)
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        Sessions.RemoveAll(other => other.Provider == session.Provider && other.Device == session.Device);
        Sessions.Add(session with { TokenHash = Accounts.Hash(token) });
        var account = AccountOf(session.Provider, session.Account);
        return new { token, account.Id, account.FirstName, account.LastName, account.Name, account.Email, session.Permissions };
    }
}
