using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Gives each player a code for his friends, and pays both sides when one of them uses it.</summary>
public sealed class Invitations : BonusSource
{
    /// <summary>The sample player's code. Those of all others follow from their ids.</summary>
    public const string SampleCode = "friend";

    private const int CodeLength = 6;
    private const int Letters = 26;
    private const long CoinsForAFriend = 5_000;
    private const long CoinsForACode = 5_000;
    private const int MostFriends = 5;

    /// <summary>Clients have the same limit.</summary>
    private const int FirstLevelWithoutCodes = 20;

    private sealed class State
    {
        public bool HasUsedCode;

        /// <summary>The player who has brought this one; 0 if nobody has.</summary>
        public int Inviter;

        /// <summary>The friends who have come by this player's invitation, and for whom he has not been paid yet.</summary>
        public List<int> Joined = [];

        public int FriendsPaid;
    }

    [Switch("A friend has joined by the invitation of this player, whose next login says so: 1001.")]
    public void AddFriendOf(int player) => Backend.Visit(player, visit => Join(visit.Player, friend: 0));

    public override void Map(Commands commands) => commands.Plain("addInvitedFriend", NoteInviter);

    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        // 0 is the channel, 1 the player's id, 2 his code.
        settings["InviteTitleV2"] = $"Play {brand} with me!";
        settings["InviteBodyV2"] = "Let's play rummy together!\nMy code for your free coins: {2}\nMy player number: {1}";
        settings["InviteLinkV2"] = $"{Backend.Address}{SharePages.Invitation}/{brand.ToString().ToLowerInvariant()}?iNTn={{2}}";
        settings["MaxInvite"] = MostFriends;
    }

    public override void AtLogin(Visit visit, JsonObject answer) => answer.Part("plr")["iNTn"] = CodeOf(visit.Player);

    /// <summary>Clients promise coins for an invitation as long as they get its record.</summary>
    public override IEnumerable<JsonObject> Describe(Visit visit)
    {
        var code = Record(BonusType.Redeem, isEntitled: MayUseCode(visit.Player), CoinsForACode);
        var state = visit.Player.Of<State>();
        if (state.FriendsPaid >= MostFriends)
            return [code];
        var invite = Record(BonusType.Invite, isEntitled: state.Joined.Count > 0, CoinsForAFriend);
        invite["gLt"] = PrizeOf(state).Describe();
        invite["eUD"] = new JsonArray([.. state.Joined.Select(friend => new JsonObject
        {
            ["uky"] = friend,
            ["avr"] = Backend.FindPlayer(friend) is { } player ? Avatars.Of(player) : null,
        })]);
        return [invite, code];
    }

    public override Award? TryClaim(Visit visit, BonusType type, Request request) => type switch
    {
        BonusType.Redeem => UseCode(visit.Player, request.Text("iCe")),
        BonusType.Invite => CollectForFriends(visit.Player),
        _ => null,
    };

    public string CodeOf(Player player) => Backend.Run(() => Get<Accounts>().IsSamplePlayer(player) ? SampleCode : CodeOf(player.Id));

    /// <summary>Spreads the ids over all words of six letters, so that neighbours look different and no two are the same.</summary>
    private static string CodeOf(int playerId)
    {
        const long Words = 308_915_776;
        const long Step = 187_654_321;
        var word = playerId * Step % Words;
        return string.Create(CodeLength, word, static (letters, rest) =>
        {
            for (var place = 0; place < letters.Length; place++, rest /= Letters)
                letters[place] = (char)('a' + rest % Letters);
        });
    }

    private static bool MayUseCode(Player player) => !player.Of<State>().HasUsedCode && player.Level < FirstLevelWithoutCodes;

    private static Reward PrizeOf(State state) => new() { Coins = CoinsForAFriend * state.Joined.Count };

    private static Award? CollectForFriends(Player player)
    {
        var state = player.Of<State>();
        if (state.Joined.Count == 0)
            return null;
        var prize = PrizeOf(state);
        state.FriendsPaid += state.Joined.Count;
        state.Joined = [];
        return new(prize);
    }

    private static void Join(Player inviter, int friend)
    {
        var state = inviter.Of<State>();
        if (state.FriendsPaid + state.Joined.Count < MostFriends)
            state.Joined.Add(friend);
    }

    /// <summary>Only the first inviter counts.</summary>
    private static void Bring(Player player, Player inviter)
    {
        var state = player.Of<State>();
        if (state.Inviter != 0 || inviter.Id == player.Id)
            return;
        state.Inviter = inviter.Id;
        Join(inviter, player.Id);
    }

    private Award? UseCode(Player player, string code)
    {
        code = code.ToLowerInvariant();
        if (!MayUseCode(player) || FindOwner(code) is not { } owner || owner.Id == player.Id)
            return null;
        player.Of<State>().HasUsedCode = true;
        Bring(player, owner);
        return new(new() { Coins = CoinsForACode });
    }

    private Player? FindOwner(string code)
    {
        var accounts = Get<Accounts>();
        return code == SampleCode ? accounts.MeetSamplePlayer() : accounts.Find(id => CodeOf(id) == code);
    }

    /// <summary>Succeeds also if it changes nothing: a client that is refused reports the invitation again every 30 seconds.</summary>
    private JsonObject NoteInviter(Visit visit, Request request)
    {
        if (Backend.FindPlayer(request.Int("frd")) is { } inviter)
            Bring(visit.Player, inviter);
        return Success();
    }
}
