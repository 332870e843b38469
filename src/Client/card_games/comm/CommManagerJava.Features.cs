using System.Text.Json.Nodes;
using common;
using common.comm;
using common.utils;

namespace cardGames.comm;

/// <summary>Told what the features have to say at the start of a match, or after coming back to one.</summary>
public delegate void GameFeaturesCompleted(bool success, JsonNode? answer, bool reconnect);

public partial class CommManagerJava
{
    // Timed events
    public RequestSignature GetTopicalPlans(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("topicalactivity", "getActivePlans", completed, shouldSendRequest, ("uId", UserId), ("aSId", AppId));

    /// <summary>An event is being built, and must not wait for ever. So the completion is always called.</summary>
    public RequestSignature GetTopicalDefilter(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Send(Build("topicalactivity", "getInGameConfigurations", completed, false, ("uId", UserId), ("aSId", AppId)) with { AlwaysCompletes = true }, shouldSendRequest);

    /// <summary>Always calls the completion too.</summary>
    public RequestSignature GetTopicalProgressData(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Send(Build("topicalactivity", "getUserPlanProgress", completed, false, ("uId", UserId)) with { AlwaysCompletes = true }, shouldSendRequest);

    public RequestSignature ClaimTopicalRewards(int TopicalRewardId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildClaim("topicalactivity", "collectStagePrizes", completed, shouldSendRequest, ("uId", UserId), ("oId", TopicalRewardId));

    public RequestSignature ClaimTopicalProgressBarRewards(int id, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildClaim("topicalactivity", "collectProgressbarCheckpointPrizes", completed, shouldSendRequest, ("cOId", id));

    // Quests
    public RequestSignature GetQuests(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("quests", "getQuests", completed, shouldSendRequest, ("uId", UserId));

    public void CollectStagePrizes(int questId, IEnumerable<int> stageIds, ResponseDelegate? completed) =>
        BuildClaim("quests", "collectStagePrizes", completed, true, ("qId", questId), ("uId", UserId), ("sIds", Array(stageIds)));

    /// <summary>
    /// Without an active quest there is nothing to ask, and the completion hears that at once. It is always called, because the end
    /// screen of a quit waits for it, and once more for an answer that was lost at first.
    /// </summary>
    public RequestSignature GetEndGameQuestUpdate(
        bool questsActive, int userId, int tableId, long coinsForPointsPayout, int highlowgap, ResponseDelegate? completed, bool shouldSendRequest = true)
    {
        var request = Build("quests", "endGameSingle", completed, false, ("uId", userId), ("tId", tableId), ("cCn", coinsForPointsPayout), ("hLCn", highlowgap));
        if (!questsActive)
            completed?.Invoke(false, null);
        return Send(request with { AlwaysCompletes = true, KeepsTrying = true }, questsActive && shouldSendRequest);
    }

    public RequestSignature GetQuestForGame(bool reconnectCommand, int tableID, long matchTransId, GameFeaturesCompleted? completed, bool shouldSendRequest = true) =>
        BuildGameStart("quests", reconnectCommand, tableID, matchTransId, completed, shouldSendRequest);

    public void GetInGameFeaturesPostBid(int tableID, long matchTransId, GameFeaturesCompleted? completed) =>
        Build("quests", "deliveryPlanPostBid", (success, answer) => completed?.Invoke(success, answer, false), true, Match(tableID, matchTransId));

    public void GetInGameFeatures(bool reconnectCommand, int tableID, long matchTransId, GameFeaturesCompleted? completed) =>
        BuildGameStart("features", reconnectCommand, tableID, matchTransId, completed, true);

    // Albums
    public RequestSignature GetCollectibleForGame(bool reconnectCommand, int tableID, long matchTransId, GameFeaturesCompleted? completed, bool shouldSendRequest = true) =>
        BuildGameStart("collectibles", reconnectCommand, tableID, matchTransId, completed, shouldSendRequest);

    public RequestSignature GetActiveAlbums(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildForAlbums("getAlbumsList", completed, shouldSendRequest, ("uId", UserId));

    public RequestSignature GetAlbumData(int albumId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildForAlbums("getAlbumData", completed, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature GetAlbumsArchive(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildForAlbums("getAlbumsArchive", completed, shouldSendRequest, ("uId", UserId));

    public RequestSignature GetAssignReactivatedAlbum(int albumId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildForAlbums("assignReactivatedAlbum", completed, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature GetClaimAlbumGoods(int albumId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildClaim("collectibles", "claimAlbumGoods", completed, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature GetClaimSetGoods(int albumId, int setId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildClaim("collectibles", "claimSetGoods", completed, shouldSendRequest, ("sId", setId), ("aId", albumId), ("uId", UserId));

    public RequestSignature OpenGift(int albumId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildClaim("collectibles", "openGift", completed, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature OpenPack(int packId, int albumId, ResponseDelegate? completed, bool shouldSendRequest = true)
    {
        var request = BuildClaim("collectibles", "openPack", completed, shouldSendRequest, ("pId", packId), ("aId", albumId), ("uId", UserId));
        LoggerController.Write("returning from openpack commManagerJava");
        return request;
    }

    public RequestSignature GetUseJoker(int cardId, int setId, int packId, int albumId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildClaim("collectibles", "useJoker", completed, shouldSendRequest, ("aId", albumId), ("cId", cardId), ("jId", packId), ("sId", setId), ("uId", UserId));

    public void GetUseJokerAsDuplicates(int packId, int albumId, ResponseDelegate? completed) => GetUseJoker(-1, -1, packId, albumId, completed);

    // The piggy bank
    public RequestSignature GetPiggy(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "getPiggy", completed, shouldSendRequest, ("uId", UserId));

    public RequestSignature GetEndGameSingleMatchPiggyUpdate(
        string tableId, int userID, long c4pContribution, long hiloContribution, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "endGameSingle", completed, shouldSendRequest, ("cCn", c4pContribution), ("hLCn", hiloContribution), ("tId", tableId), ("uId", userID));

    public RequestSignature GetArenaEndGamePiggyUpdate(int xpDelta, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "endGameArena", completed, shouldSendRequest, ("uId", UserId), ("xDa", xpDelta));

    public RequestSignature GetArenaEndGamePiggyUpdate(int arenaID, int xpDelta, int stageID, int userID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "endGameArena", completed, shouldSendRequest, ("aId", arenaID), ("sId", stageID), ("uId", userID), ("xDa", xpDelta));

    // Values that the server keeps for the client
    /// <summary>The login goes on when these are loaded or late, so the completion is always called, and once more for an answer that was lost at first.</summary>
    public RequestSignature GetAllClientCache(int userId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Send(Build("clientcache", "getAll", completed, false, ("uId", userId)) with { AlwaysCompletes = true, KeepsTrying = true }, shouldSendRequest);

    /// <summary>Always calls the completion.</summary>
    public RequestSignature SetClientCache(int userId, string key, JsonNode? value, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Send(Build("clientcache", "set", completed, false, ("uId", userId), ("key", key), ("value", value?.DeepClone())) with { AlwaysCompletes = true }, shouldSendRequest);

    /// <summary>Always calls the completion.</summary>
    public RequestSignature DeleteKeyClientCache(int userId, string key, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Send(Build("clientcache", "delete", completed, false, ("uId", userId), ("key", key)) with { AlwaysCompletes = true }, shouldSendRequest);

    // Support
    public void GetDebugEnabled(Action<bool, bool>? completed) =>
        Build("general", "accessClientLogs", (success, answer) => completed?.Invoke(success, answer.Bool("aCe")), true, ("uId", UserId));

    /// <summary>Gives support what it needs to log in as another player. The server decides who may.</summary>
    public void GetUSerIdentity(int userId, int otherUserID, ResponseDelegate? completed) =>
        Build("agentsmith", "getUserIdentity", completed, true, ("uId", userId), ("oUId", otherUserID));

    /// <summary>The album's screen waits for each answer with a flag, a blocker or the waiting sign.</summary>
    private RequestSignature BuildForAlbums(string command, ResponseDelegate? completed, bool shouldSendRequest, params IEnumerable<(string Key, JsonNode? Value)> body) =>
        Send(Build("collectibles", command, completed, false, body) with { AlwaysCompletes = true }, shouldSendRequest);

    /// <summary>Whoever claims something waits behind locked buttons, so the completion is always called.</summary>
    private RequestSignature BuildClaim(
        string service, string command, ResponseDelegate? completed, bool shouldSendRequest, params IEnumerable<(string Key, JsonNode? Value)> body) =>
        Send(Build(service, command, completed, false, body) with { IsClaim = true }, shouldSendRequest);

    private RequestSignature BuildGameStart(string service, bool isReconnect, int tableID, long matchTransId, GameFeaturesCompleted? completed, bool shouldSendRequest) =>
        Build(service, isReconnect ? "reconnectGame" : "startGame", (success, answer) => completed?.Invoke(success, answer, isReconnect), shouldSendRequest,
            Match(tableID, matchTransId));

    // These services read the ids as texts.
    private static IEnumerable<(string, JsonNode?)> Match(int tableID, long matchTransId) =>
        [("uId", UserId), ("tId", tableID.ToString()), ("mTId", matchTransId.ToString())];

    private static JsonArray Array(IEnumerable<int> ids) => [.. ids.Select(id => JsonValue.Create(id))];
}
