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
        Send(Build("topicalactivity", "getActivePlans", completed, false, ("uId", UserId), ("aSId", AppId)) with { IsRefresh = true }, shouldSendRequest);

    public RequestSignature GetTopicalDefilter(RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("topicalactivity", "getInGameConfigurations", completed, Tries.Twice, shouldSendRequest, ("uId", UserId), ("aSId", AppId));

    public RequestSignature GetTopicalProgressData(RequestEnded? completed, bool shouldSendRequest = true) =>
        Send(Build("topicalactivity", "getUserPlanProgress", completed, Tries.Twice, false, ("uId", UserId)) with { IsRefresh = true }, shouldSendRequest);

    public RequestSignature ClaimTopicalRewards(int TopicalRewardId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("topicalactivity", "collectStagePrizes", completed, Tries.AsClaim, shouldSendRequest, ("uId", UserId), ("oId", TopicalRewardId));

    public RequestSignature ClaimTopicalProgressBarRewards(int id, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("topicalactivity", "collectProgressbarCheckpointPrizes", completed, Tries.AsClaim, shouldSendRequest, ("cOId", id));

    // Quests
    public RequestSignature GetQuests(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("quests", "getQuests", completed, shouldSendRequest, ("uId", UserId));

    public void CollectStagePrizes(int questId, IEnumerable<int> stageIds, RequestEnded? completed) =>
        Build("quests", "collectStagePrizes", completed, Tries.AsClaim, true, ("qId", questId), ("uId", UserId), ("sIds", Array(stageIds)));

    /// <summary>Without an active quest there is nothing to ask, and the completion hears that at once.</summary>
    public RequestSignature GetEndGameQuestUpdate(
        bool questsActive, int userId, int tableId, long coinsForPointsPayout, int highlowgap, RequestEnded? completed, bool shouldSendRequest = true)
    {
        if (!questsActive)
            completed?.Invoke(false, null, null);
        var request = Build("quests", "endGameSingle", completed, Tries.UntilAnswered, false,
            ("uId", userId), ("tId", tableId), ("cCn", coinsForPointsPayout), ("hLCn", highlowgap));
        return Send(request with { HasShortTimeout = true }, questsActive && shouldSendRequest);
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

    public RequestSignature GetActiveAlbums(RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "getAlbumsList", completed, Tries.Twice, shouldSendRequest, ("uId", UserId));

    public RequestSignature GetAlbumData(int albumId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Send(Build("collectibles", "getAlbumData", completed, Tries.Twice, false, ("aId", albumId), ("uId", UserId)) with { IsRefresh = true }, shouldSendRequest);

    public RequestSignature GetAlbumsArchive(RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "getAlbumsArchive", completed, Tries.Twice, shouldSendRequest, ("uId", UserId));

    public RequestSignature GetAssignReactivatedAlbum(int albumId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "assignReactivatedAlbum", completed, Tries.Twice, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature GetClaimAlbumGoods(int albumId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "claimAlbumGoods", completed, Tries.AsClaim, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature GetClaimSetGoods(int albumId, int setId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "claimSetGoods", completed, Tries.AsClaim, shouldSendRequest, ("sId", setId), ("aId", albumId), ("uId", UserId));

    public RequestSignature OpenGift(int albumId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "openGift", completed, Tries.AsClaim, shouldSendRequest, ("aId", albumId), ("uId", UserId));

    public RequestSignature OpenPack(int packId, int albumId, RequestEnded? completed, bool shouldSendRequest = true)
    {
        var request = Build("collectibles", "openPack", completed, Tries.AsClaim, shouldSendRequest, ("pId", packId), ("aId", albumId), ("uId", UserId));
        LoggerController.Write("returning from openpack commManagerJava");
        return request;
    }

    public RequestSignature GetUseJoker(int cardId, int setId, int packId, int albumId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("collectibles", "useJoker", completed, Tries.AsClaim, shouldSendRequest, ("aId", albumId), ("cId", cardId), ("jId", packId), ("sId", setId), ("uId", UserId));

    public void GetUseJokerAsDuplicates(int packId, int albumId, RequestEnded? completed) => GetUseJoker(-1, -1, packId, albumId, completed);

    // The piggy bank
    public RequestSignature GetPiggy(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "getPiggy", completed, shouldSendRequest, ("uId", UserId));

    public RequestSignature GetEndGameSingleMatchPiggyUpdate(
        string tableId, int userID, long c4pContribution, long hiloContribution, ResponseDelegate? completed, bool shouldSendRequest = true)
    {
        var request = Build("piggy", "endGameSingle", completed, false, ("cCn", c4pContribution), ("hLCn", hiloContribution), ("tId", tableId), ("uId", userID));
        return Send(request with { HasShortTimeout = true }, shouldSendRequest);
    }

    public RequestSignature GetArenaEndGamePiggyUpdate(int xpDelta, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "endGameArena", completed, shouldSendRequest, ("uId", UserId), ("xDa", xpDelta));

    public RequestSignature GetArenaEndGamePiggyUpdate(int arenaID, int xpDelta, int stageID, int userID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build("piggy", "endGameArena", completed, shouldSendRequest, ("aId", arenaID), ("sId", stageID), ("uId", userID), ("xDa", xpDelta));

    // Values that the server keeps for the client
    public RequestSignature GetAllClientCache(int userId, RequestEnded? completed, bool shouldSendRequest = true) =>
        Send(Build("clientcache", "getAll", completed, Tries.UntilAnswered, false, ("uId", userId)) with { IsQuiet = true, HasShortTimeout = true }, shouldSendRequest);

    public RequestSignature SetClientCache(int userId, string key, JsonNode? value, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("clientcache", "set", completed, Tries.Twice, shouldSendRequest, ("uId", userId), ("key", key), ("value", value?.DeepClone()));

    public RequestSignature DeleteKeyClientCache(int userId, string key, RequestEnded? completed, bool shouldSendRequest = true) =>
        Build("clientcache", "delete", completed, Tries.Twice, shouldSendRequest, ("uId", userId), ("key", key));

    // Support
    public void GetDebugEnabled(Action<bool, bool>? completed) =>
        Build("general", "accessClientLogs", (success, answer) => completed?.Invoke(success, answer.Bool("aCe")), true, ("uId", UserId));

    /// <summary>Gives support what it needs to log in as another player. The server decides who may.</summary>
    public void GetUSerIdentity(int userId, int otherUserID, ResponseDelegate? completed) =>
        Build("agentsmith", "getUserIdentity", completed, true, ("uId", userId), ("oUId", otherUserID));

    private RequestSignature BuildGameStart(string service, bool isReconnect, int tableID, long matchTransId, GameFeaturesCompleted? completed, bool shouldSendRequest) =>
        Build(service, isReconnect ? "reconnectGame" : "startGame", (success, answer) => completed?.Invoke(success, answer, isReconnect), shouldSendRequest,
            Match(tableID, matchTransId));

    // These services read the ids as texts.
    private static IEnumerable<(string, JsonNode?)> Match(int tableID, long matchTransId) =>
        [("uId", UserId), ("tId", tableID.ToString()), ("mTId", matchTransId.ToString())];

    private static JsonArray Array(IEnumerable<int> ids) => [.. ids.Select(id => JsonValue.Create(id))];
}
