/*
 * Offers testers' commands for timed events, users, quests and albums. Each method pairs a service
 * path with a command name and a list of keys and values, and passes them with the callback to
 * BuildAdmin; GiveJokers alone goes to Build. The methods hold no state and do not check their
 * arguments. The keys are the short names the service expects, so renaming a C# parameter is
 * harmless, but changing a key alters the request.
 */
using common.comm;

namespace cardGames.comm;

/// <summary>What testers can do to their own account. None of these is sent while another one is under way.</summary>
public partial class CommManagerJava
{
    // Two of the services are addressed with a slash at their end, two of the commands begin with their service.
    private const string Events = "admin/topicalactivity";
    /// <summary>
    /// Used by the commands that act on one plan of the player, named by pId; awarding items and
    /// setting the balance go to the path without the slash.
    /// </summary>
    private const string EventPlans = "admin/topicalactivity/";
    private const string Users = "admin/";
    private const string Quests = "admin/quests/";
    private const string Albums = "admin/collectibles/";

    // The first brand, whichever is running.
    private const int FirstApp = 1;

    /// <summary>
    /// The signature may be null, so callers have to check it before use; the same holds for the
    /// other methods that go through BuildAdmin.
    /// </summary>
    public RequestSignature? ResetBalanceTopical(int pid, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(EventPlans, "resetTopicalItemsBalance", completed, shouldSendRequest, ("uId", UserId), ("pId", pid));

    public RequestSignature? PurgePlanTopical(int pid, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(EventPlans, "purgeUserPlan", completed, shouldSendRequest, ("uId", UserId), ("pId", pid));

    public RequestSignature? ResetTopicalFTUE(int pId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(EventPlans, "restartFirstTimeUserExperience", completed, shouldSendRequest, ("uId", UserId), ("pId", pId));

    /// <summary>
    /// Although it carries a plan id like the methods above, it is addressed to Events and not to
    /// EventPlans.
    /// </summary>
    public RequestSignature? GetTopicalItem(int pId, int quantity, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Events, "awardTopicalItems", completed, shouldSendRequest, ("uId", UserId), ("qty", quantity), ("pId", pId));

    /// <summary>
    /// Sends iBe, the key that ParseTopicalProgressData reads into TopicalPoints; the progress
    /// bar's own balance is read from pBe. It is also the one command here that names no user.
    /// </summary>
    public RequestSignature? UpdateTopicalProgressbar(int balance, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Events, "setBalance", completed, shouldSendRequest, ("iBe", balance));

    /// <summary>
    /// This and RemoveAds have no shouldSendRequest parameter and pass true, so they cannot be
    /// asked for the signature alone.
    /// </summary>
    public RequestSignature? GetAdsRemovalData(ResponseDelegate? completed) => BuildAdmin(Users, "getAdsRemovalData", completed, true, ("uId", UserId));

    /// <summary>
    /// The command behind this name is resetAds.
    /// </summary>
    public RequestSignature? RemoveAds(ResponseDelegate? completed) => BuildAdmin(Users, "resetAds", completed, true, ("uId", UserId));

    public RequestSignature? NewUser(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "newUser", completed, shouldSendRequest, ("uId", UserId));

    public RequestSignature? UpdateCoins(long coinsAmount, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "updateCoins", completed, shouldSendRequest, ("cos", coinsAmount), ("uId", UserId));

    public RequestSignature? UpdateLevel(int level, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "updateLevel", completed, shouldSendRequest, ("lel", level), ("uId", UserId));

    /// <summary>
    /// Counts the games for the running app by sending AppId, unlike UpdateGamesAndLevel.
    /// </summary>
    public RequestSignature? UpdateGamesPlayed(int games, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "setTotalGames", completed, shouldSendRequest, ("aSId", AppId), ("nGs", games), ("uId", UserId));

    /// <summary>
    /// Sends the fixed app id 1 in aSId, so the result does not depend on which app is running.
    /// Only the number of games is sent; no level goes with it.
    /// </summary>
    public RequestSignature? UpdateGamesAndLevel(int games, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "setTotalGamesAndLevel", completed, shouldSendRequest, ("aSId", FirstApp), ("nGs", games), ("uId", UserId));

    /// <summary>
    /// The command starts with its service path, as does the one in UpdateUvs, so keep the leading
    /// part when editing these two names.
    /// </summary>
    public RequestSignature? UpdateGPS(int gps, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "/admin/updateGps", completed, shouldSendRequest, ("gps", gps), ("uId", UserId));

    public RequestSignature? UpdateUvs(int uvs, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "/admin/newUvs", completed, shouldSendRequest, ("uvs", uvs), ("uId", UserId));

    public RequestSignature? AddAvatarItem(int itemID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "addAvatarItem", completed, shouldSendRequest, ("iId", itemID), ("uId", UserId));

    public RequestSignature? RemoveAvatarItem(int itemID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Users, "removeAvatarItem", completed, shouldSendRequest, ("iId", itemID), ("uId", UserId));

    /// <summary>
    /// The quest is chosen by qId, the same key from which ParseQuest takes QuestId.
    /// </summary>
    public RequestSignature? ProgressStageForQuest(int questID, int stageNum, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Quests, "progressStage", completed, shouldSendRequest, ("qId", questID), ("sNr", stageNum), ("uId", UserId));

    public RequestSignature? ResetAllQuests(ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Quests, "resetAll", completed, shouldSendRequest, ("uId", UserId));

    /// <summary>Needs not wait for other requests.</summary>
    public RequestSignature GiveJokers(int maxRarity, int numOfPacks, int puckNumOfCards, int albumId, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        Build(Albums, "giveJoker", completed, shouldSendRequest,
            ("aId", albumId), ("mRy", maxRarity), ("nCs", puckNumOfCards), ("nPs", numOfPacks), ("uId", UserId));

    public RequestSignature? FullAlbumAwarded(int albumID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "fullAlbumAwarded", completed, shouldSendRequest, ("aId", albumID), ("uId", UserId));

    public RequestSignature? FullAlbum(int albumID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "fullAlbum", completed, shouldSendRequest, ("aId", albumID), ("uId", UserId));

    public RequestSignature? AlmostFullAlbum(int albumID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "almostFullAlbum", completed, shouldSendRequest, ("aId", albumID), ("uId", UserId));

    public RequestSignature? ClearAlbum(int albumID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "clearAlbum", completed, shouldSendRequest, ("aId", albumID), ("uId", UserId));

    public RequestSignature? ClearSet(int albumID, int setID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "clearSet", completed, shouldSendRequest, ("aId", albumID), ("sId", setID), ("uId", UserId));

    /// <summary>
    /// Sends fullSet, and AlmostFinishSet sends almostFullSet: the service says "full" where the
    /// method names say "finish".
    /// </summary>
    public RequestSignature? FinishSet(int albumID, int setID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "fullSet", completed, shouldSendRequest, ("aId", albumID), ("sId", setID), ("uId", UserId));

    public RequestSignature? AlmostFinishSet(int albumID, int setID, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "almostFullSet", completed, shouldSendRequest, ("aId", albumID), ("sId", setID), ("uId", UserId));

    /// <summary>
    /// Uses the same four album keys as GiveJokers, but takes the number of packs before the
    /// rarity, so calls cannot be copied from one to the other by position.
    /// </summary>
    public RequestSignature? GetPacks(int albumID, int numOfPacks, int packMaxRarity, int numberOfCards, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "givePack", completed, shouldSendRequest,
            ("aId", albumID), ("nPs", numOfPacks), ("mRy", packMaxRarity), ("nCs", numberOfCards), ("uId", UserId));

    /// <summary>
    /// Packs are selected by album and rarity; no number of packs is sent.
    /// </summary>
    public RequestSignature? ClearPacks(int albumID, int packMaxRarity, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "clearPacks", completed, shouldSendRequest, ("aId", albumID), ("mRy", packMaxRarity), ("uId", UserId));

    /// <summary>
    /// The amount travels as nSt, not as nPs, which is the key for packs.
    /// </summary>
    public RequestSignature? GetKavrels(int albumID, int numOfKavrels, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "giveKavrels", completed, shouldSendRequest, ("aId", albumID), ("nSt", numOfKavrels), ("uId", UserId));

    public RequestSignature? SetGiftsLevel(int albumID, int giftsLevel, ResponseDelegate? completed, bool shouldSendRequest = true) =>
        BuildAdmin(Albums, "setGiftsLevel", completed, shouldSendRequest, ("aId", albumID), ("gLl", giftsLevel), ("uId", UserId));
}
