using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <param name="IsReplaced">The player has logged in again since, perhaps on another device.</param>
public sealed record Login(Player Player, bool IsReplaced);

/// <param name="SocialAccount">The social network's account to which the device is signed in; empty for none.</param>
/// <param name="BonusCode">From the link that has started the client; empty if there is none.</param>
public sealed record LoginDetails(string SocialAccount, string BonusCode)
{
    public bool IsSocial => SocialAccount != "";
}

/// <summary>Knows which devices and linked accounts belong to which player, and who is logged in. Logins outlast a restart.</summary>
public sealed class Accounts : Feature
{
    /// <summary>In characters, for the ids of devices and accounts: one file holds those of everybody.</summary>
    public const int LongestId = 200;

    private const string DeviceKey = "device:";
    private const int KeptLogins = 10;

    // Linked accounts, by the member that names them. They say more about a person than the device does.
    private static readonly string[] links = ["eUy", "eUy2", "eUy3"];

    private sealed class State
    {
        public int LastId = 1000;

        /// <summary>Player ids by device id and by the id of each linked account.</summary>
        public Dictionary<string, int> Players = [];

        /// <summary>The hashes of each player's latest tokens. The last one is valid; by the others a device learns that it was replaced.</summary>
        public Dictionary<int, List<string>> Tokens = [];
    }

    [Switch("Nobody can log in; who is in can go on.")]
    public bool Maintenance { get; set; }

    [Switch("No account can be deleted.")]
    public bool DeletionFails { get; set; }

    [Switch("A client that starts after a sign-out offers to reconnect at once, not half an hour later.")]
    public bool OffersReconnectAtOnce { get; set; }

    private static string[] VeteransKeys =>
        ["eUy:" + SampleAccounts.Veteran.Id, "eUy3:" + SampleAccounts.Google.First(account => account.Name == SampleAccounts.Veteran.Name).Id];

    public override void Map(Commands commands)
    {
        commands.Open("login", AnswerLogin);
        commands.Signed("revokeUser", Delete);
        commands.Admin("admin/newUser", Delete);
        commands.Signed("agentsmith/getUserIdentity", TellIdentity);

        // A client asks this way whether its login still holds, and that has been checked by now.
        commands.Plain("reconnect", (_, _) => Success());
    }

    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        // A newcomer plays at once, as a guest.
        settings["BlockWelcomeButtons"] = true;
        if (OffersReconnectAtOnce)
            settings["MinutesUntilReconnectPopup"] = 0;
    }

    /// <summary>Logs in as a guest without a web request, and returns the whole answer.</summary>
    public JsonObject LogIn(string device, Brand brand = Brand.Kavrels) =>
        Backend.Run(() => AnswerLogin(new(new() { ["dId"] = device, ["aSId"] = (int)brand })));

    /// <summary>Returns null for a token that the server doesn't know.</summary>
    public Login? FindLogin(string token)
    {
        var hash = Hash(token);
        foreach (var (id, hashes) in Shared<State>().Tokens)
        {
            if (hashes.Contains(hash))
                return new(new(Backend.Store, id), IsReplaced: hashes[^1] != hash);
        }
        return null;
    }

    /// <summary>True if somebody plays with this account.</summary>
    internal bool IsLinked(Provider provider, string account) => Shared<State>().Players.ContainsKey($"{KeyOf(provider)}:{account}");

    /// <summary>Returns the first player whose id fits; null if there is none.</summary>
    internal Player? Find(Func<int, bool> fits) => Shared<State>().Players.Values.Where(fits).Select(Backend.FindPlayer).FirstOrDefault();

    internal bool IsSamplePlayer(Player player) => Shared<State>().Players.GetValueOrDefault(DeviceKey + SamplePlayer.Device) == player.Id;

    /// <summary>Returns the sample player, who is made now if she has never logged in.</summary>
    internal Player MeetSamplePlayer()
    {
        var player = FindOrAdd([DeviceKey + SamplePlayer.Device]);
        if (player.Joined == null)
            Welcome(new(Backend, player), isSample: true);
        return player;
    }

    /// <summary>The keys by which the player logs in, each with its kind in front.</summary>
    private List<string> KeysOf(int playerId) => [.. Shared<State>().Players.Where(entry => entry.Value == playerId).Select(entry => entry.Key)];

    private JsonObject AnswerLogin(Request request)
    {
        if (Maintenance)
            return Success(("mae", 1));
        var device = request.Text("dId");
        if (device == "")
            return Failure(NotAllowed, "A login needs a device id.");
        if (links.Append("dId").Any(id => request.Text(id).Length > LongestId))
            return Failure(NotAllowed, $"The ids of a device and its accounts have at most {LongestId} characters.");
        var linked = links.Where(link => Counts(link, request.Text(link), device)).Select(link => $"{link}:{request.Text(link)}");
        if (linked.Intersect(VeteransKeys).Any())
            AddVeteran();
        var player = FindOrAdd([.. linked, DeviceKey + device]);
        player.Brand = Brands.ByNumber(request.Int("aSId"));
        var visit = new Visit(Backend, player);
        if (player.Joined == null)
            Welcome(visit, isSample: device == SamplePlayer.Device);
        var socialAccount = Counts("eUy", request.Text("eUy"), device) ? request.Text("eUy") : "";
        var details = new LoginDetails(socialAccount, BonusCode: request.Text("bTn"));
        foreach (var feature in Backend.Features)
            feature.BeforeLogin(visit, details);

        var answer = Success(("plr", new JsonObject { ["uId"] = player.Id, ["lTn"] = NewToken(player) }));
        foreach (var feature in Backend.Features)
            feature.AtLogin(visit, answer);
        return answer;
    }

    /// <summary>An account's id is no secret: opponents get it with the avatar. So it counts only from a device that has signed in to it.</summary>
    private bool Counts(string link, string account, string device) =>
        account != "" && (ProviderOf(link) is not { } provider || Get<SignIns>().IsSignedIn(provider, device, account));

    private static string KeyOf(Provider provider) => provider == Provider.Social ? "eUy" : "eUy3";

    /// <summary>Returns null for a provider that this server doesn't play.</summary>
    private static Provider? ProviderOf(string link) => link switch
    {
        "eUy" => Provider.Social,
        "eUy3" => Provider.Google,
        _ => null,
    };

    /// <summary>
    /// Finds the player by the first of the keys that is known, or makes a new one. Unknown accounts lead to that player from now on.
    /// But a new device on which somebody has signed in stays without a player: after his sign-out it gets a guest of its own.
    /// </summary>
    private Player FindOrAdd(string[] keys)
    {
        var state = Shared<State>();
        var known = keys.FirstOrDefault(state.Players.ContainsKey);
        var isNew = known == null || (IsDevice(known) && BelongsToAnother(state.Players[known], accounts: keys.Where(key => !IsDevice(key))));
        var id = isNew ? ++state.LastId : state.Players[known!];
        foreach (var key in keys.Where(key => keys.Length == 1 || !IsDevice(key)))
            state.Players.TryAdd(key, id);
        return new(Backend.Store, id);
    }

    private static bool IsDevice(string key) => key.StartsWith(DeviceKey, StringComparison.Ordinal);

    /// <summary>True for a device's guest who is linked to another account of the same provider: two people use this device.</summary>
    private bool BelongsToAnother(int guest, IEnumerable<string> accounts)
    {
        static string ProviderIn(string key) => key.Split(':')[0];
        return KeysOf(guest).Select(ProviderIn).Intersect(accounts.Select(ProviderIn)).Any();
    }

    /// <summary>She is made when her account is first used, so that the ids of other players don't depend on her.</summary>
    private void AddVeteran()
    {
        var player = FindOrAdd(VeteransKeys);
        if (player.Joined != null)
            return;
        Welcome(new(Backend, player), isSample: true);
        Avatars.Dress(player, SampleAccounts.Veteran.FirstName, "1|1|0||1_hf02|1_ff02|1_of02|||");
    }

    private void Welcome(Visit visit, bool isSample)
    {
        visit.Player.Joined = visit.Now;
        visit.Player.IsSample = isSample;
        if (visit.Player.IsSample)
            SamplePlayer.SetUp(visit.Player);
        foreach (var feature in Backend.Features)
            feature.AtFirstLogin(visit);
    }

    private string NewToken(Player player)
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        var tokens = Shared<State>().Tokens;
        tokens[player.Id] = [.. tokens.GetValueOrDefault(player.Id, []).TakeLast(KeptLogins - 1), Hash(token)];
        return token;
    }

    internal static string Hash(string token) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(token)));

    /// <summary>The next login with the player's keys makes a new player.</summary>
    private JsonObject Delete(Visit visit, Request request)
    {
        if (DeletionFails)
            return Failure(NotAllowed, "Accounts can't be deleted now.");
        foreach (var feature in Backend.Features)
            feature.AtDeletion(visit);
        var state = Shared<State>();
        foreach (var key in KeysOf(visit.Player.Id))
        {
            state.Players.Remove(key);
            SignOut(key);
        }
        state.Tokens.Remove(visit.Player.Id);
        visit.Player.Delete();
        return Success();
    }

    /// <summary>An account may be signed in on devices that belong to other guests. Their next start would use it again.</summary>
    private void SignOut(string key)
    {
        var signIns = Get<SignIns>();
        var parts = key.Split(':', count: 2);
        if (IsDevice(key))
            signIns.SignOut(device: parts[1]);
        else if (ProviderOf(link: parts[0]) is { } provider)
            signIns.SignOutEverywhere(provider, account: parts[1]);
    }

    /// <summary>Lets support look at another player's game. Whoever knows the answer can log in as that player.</summary>
    private JsonObject TellIdentity(Visit visit, Request request)
    {
        var support = Get<Settings>().Text(visit.Brand, "LoginAsOtherUserEnabledIds").Split(',');
        if (!support.Contains(visit.Player.Id.ToString()))
            return Failure(NotAllowed, "Only support may ask for this.");
        var keys = KeysOf(request.Int("oUId"));
        if (keys.Count == 0)
            return Failure(NotThere, "There is no such player.");
        string? Find(string kind) => keys.FirstOrDefault(key => key.StartsWith(kind, StringComparison.Ordinal))?[kind.Length..];
        return Success(("dId", Find(DeviceKey) ?? AddDevice(request.Int("oUId"))), ("eUId", Find("eUy:") ?? ""));
    }

    /// <summary>Whoever has signed in on every machine that he uses has no device of his own, and support could not log in as him.</summary>
    private string AddDevice(int playerId)
    {
        var device = "support-" + Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        Shared<State>().Players.Add(DeviceKey + device, playerId);
        return device;
    }
}
