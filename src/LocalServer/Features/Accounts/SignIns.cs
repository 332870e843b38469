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
    private const int LongestPermission = 200;
    private const int MostPermissions = 20;
    private const int KeptSessions = 50;

    /// <summary>One run of a game. Several can go on side by side on a device: two brands, or two windows.</summary>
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
            web.Post(path + "/resume", (SignInRequest request) => Resume(provider, request));
            web.Post(path + "/end", (HttpRequest request) => End(SessionOf(provider, request)));
        }
    }

    public bool IsSignedIn(Provider provider, string device, string account) => Backend.Run(() =>
        Find(provider, device, account) != null
        || (provider == Provider.Google && Backend.IsTestMode && account.StartsWith(TestAccountPrefix, StringComparison.Ordinal)));

    internal void SignOut(string device) => Sessions.RemoveAll(session => session.Device == device);

    internal void SignOutEverywhere(Provider provider, string account) => Sessions.RemoveAll(session => session.Provider == provider && session.Account == account);

    /// <summary>Returns the social account whose token the request carries, and refuses a request without a valid one.</summary>
    internal SampleAccount SocialAccountOf(HttpRequest request) => AccountOf(Provider.Social, SessionOf(Provider.Social, request).Account);

    private static SampleAccount AccountOf(Provider provider, string? id) => SampleAccounts.Of(provider).FirstOrDefault(account => account.Id == id)
        ?? throw new BadRequest("There is no such account. Choose one from the list of accounts.", StatusCodes.Status404NotFound);

    private static BadRequest NotSignedIn() => new("The device is not signed in. Sign in first.", StatusCodes.Status401Unauthorized);

    /// <param name="account">Null for the one that has signed in last.</param>
    private Session? Find(Provider provider, string? device, string? account = null) =>
        Sessions.FindLast(session => session.Provider == provider && session.Device == device && (account == null || session.Account == account));

    private Session SessionOf(Provider provider, HttpRequest request)
    {
        var hash = Accounts.Hash(request.Headers.Authorization.ToString().Replace("Bearer ", ""));
        return Sessions.Find(session => session.Provider == provider && session.TokenHash == hash) ?? throw NotSignedIn();
    }

    private object Begin(Provider provider, SignInRequest request)
    {
        if (request.Device is not { Length: > 0 and <= Accounts.LongestId })
            throw new BadRequest($"A sign-in needs a device id of at most {Accounts.LongestId} characters.");
        var account = AccountOf(provider, request.Account);
        // Signing in to the same account again adds permissions.
        var held = Find(provider, request.Device) is { } before && before.Account == account.Id ? before.Permissions : [];
        var permissions = held.Union(request.Permissions ?? [])
            .Where(name => name?.Length <= LongestPermission && !(RefusesFriends && name == FriendsPermission)).Take(MostPermissions);
        return Open(new(provider, request.Device, account.Id, [.. permissions], TokenHash: ""));
    }

    /// <param name="request">Names the account if the game knows it: another one may have signed in beside it since.</param>
    private object Resume(Provider provider, SignInRequest request) => Open(Find(provider, request.Device, request.Account) ?? throw NotSignedIn());

    /// <summary>Signs the account out of the device, with what its earlier runs have left.</summary>
    private object End(Session session) => new
    {
        success = Sessions.RemoveAll(other => other.Provider == session.Provider && other.Device == session.Device && other.Account == session.Account) > 0,
    };

    private object Open(Session session)
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        var earlier = Sessions.FindAll(other => other.Provider == session.Provider && other.Device == session.Device);
        Sessions.RemoveAll(earlier.SkipLast(KeptSessions - 1).Contains);
        Sessions.Add(session with { TokenHash = Accounts.Hash(token) });
        var account = AccountOf(session.Provider, session.Account);
        return new { token, account.Id, account.FirstName, account.LastName, account.Name, account.Email, session.Permissions };
    }
}
