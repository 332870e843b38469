/*
 * Connects command addresses with the handlers that answer them. A lookup first passes the address
 * through PathOf, which drops empty pieces: "//admin//admin/updateGps" becomes
 * "admin/admin/updateGps", the form that the keys must have. Batch then finds the command in All,
 * checks its NeedsLogin and puts the answer under the key from NameOf. For a path that isn't in
 * the table, NameOf falls back to the last piece, so that "a/b" is answered under "b" and even a
 * failure has a key.
 */
using static LocalServer.Answers;
using static LocalServer.ServerCommand;

namespace LocalServer;

/// <summary>
/// Every command that the server answers, by its address. A feature that isn't there yet has the least answer that its
/// client understands; whoever builds the feature replaces it here.
/// </summary>
public static class CommandTable
{
    /// <summary>
    /// Keys match exactly, including case, and have no slash at either end; an entry with another
    /// form is never found through PathOf. Adding a key twice raises no error: the later entry
    /// silently replaces the earlier one. Arguments of Always are evaluated once, when the table is
    /// built, whereas lambdas run at each request. So whatever depends on the clock or the player,
    /// such as the running contests, must stay inside a lambda. The text given to Always holds JSON
    /// members without the braces around them. Several paths share a handler, so a change to
    /// BonusCommands.Refuse or MissionCommands.Tell reaches all of theirs.
    /// </summary>
    public static IReadOnlyDictionary<string, ServerCommand> All { get; } = new Dictionary<string, ServerCommand>
    {
        // Accounts
        ["login"] = Open(AccountCommands.LogIn),
        ["saveLog"] = Open(AccountCommands.SaveLog),
        ["updateUserInfo"] = Plain(AccountCommands.ChangeLook),
        ["revokeUser"] = Signed(AccountCommands.Forget),
        ["savePushToken"] = Plain(Always()),
        ["updateExternalTracking"] = Plain(Always()),
        ["addInvitedFriend"] = Plain(Always()),
        ["playerProfile"] = Signed(Always()),
        ["getOpponentStats"] = Plain(Always("""
            "uSs":"null","xp":0,"lel":1,"xTd":100,"cBe":0
            """)),
        ["hybrid/login"] = Signed(AccountCommands.CheckRunningGame),
        ["agentsmith/getUserIdentity"] = Signed(AccountCommands.TellIdentity),
        ["general/accessClientLogs"] = Signed(Always("\"aCe\":false")),
        ["multirequests/getMultiRequests"] = Signed(Batch.Answer),

        // Flags
        ["clientcache/getAll"] = Signed(FlagCommands.GetAll),
        ["clientcache/set"] = Signed(FlagCommands.Set),
        ["clientcache/delete"] = Signed(FlagCommands.Delete),

        // Bonuses, shop and messages
        ["claimBonus"] = Signed(BonusCommands.Claim),
        ["claimDynamicBonus"] = Signed(BonusCommands.Refuse),
        ["createPurchaseInvoice"] = Signed(_ => Success(("iId", Guid.NewGuid().ToString("N")))),
        ["updatePurchaseInvoice"] = Signed(Always()),
        ["buyItem"] = Signed(BonusCommands.Refuse),
        ["ims"] = Plain(_ => new() { ["ims"] = Success() }),
        ["trackImsImpression"] = Signed(Always()),
        ["trackVideoImpressions"] = Plain(Always()),

        // Card designs
        ["getDeckInventory"] = Signed(Always("\"cDINy\":[]")),
        ["setPreferredDeck"] = Signed(Always()),

        // Tables
        ["getTable"] = Plain(TableCommands.Tell),
        ["reconnect"] = Plain(Always()),
        ["buyInArena"] = Plain(_ => Failure(NotThere, "There is no such arena.")),
        ["features/startGame"] = Signed(Always("""
            "qSGRe":{"startGame":{"sts":"S"}},"cSGRe":{"startGame":{"sts":"S","pAd":[]}}
            """)),
        ["features/reconnectGame"] = Signed(Always("""
            "qSGRe":{"reconnectGame":{"sts":"S"}},"cSGRe":{"reconnectGame":{"sts":"S","pAd":[]}}
            """)),

        // Missions and contests
        ["getChallenges"] = Plain(MissionCommands.Tell),
        ["swapChallenge"] = Plain(MissionCommands.Tell),
        ["claimChallengePrize"] = Signed(BonusCommands.Refuse),
        ["claimChallengesPrizes"] = Signed(BonusCommands.Refuse),
        ["claimMissionPrize"] = Signed(MissionCommands.ClaimPrize),
        ["cheatMission"] = Plain(Always()),
        ["claimContestPrize"] = Signed(ContestCommands.ClaimPrize),
        ["getContests"] = Plain(_ => Success(("cOts", Contests.All(DateTimeOffset.UtcNow)))),
        ["getContestsPayTable"] = Plain(ContestCommands.TellPaytables),
        ["getContestsLeaderBoard"] = Plain(ContestCommands.TellLeaderboard),
        ["getContestsMiniLeaderBoard"] = Plain(ContestCommands.TellLeaderboard),
        ["getContestsAwards"] = Plain(request => Success(("cAd", ContestCommands.Prizes(request.Player)))),
        ["getContestsDynamicData"] = Plain(Always()),

        // Quests
        ["quests/getQuests"] = Signed(_ => Success(("uQDa", Quests.Running(DateTimeOffset.UtcNow)))),
        ["quests/collectStagePrizes"] = Signed(BonusCommands.Refuse),
        ["quests/startGame"] = Signed(Always()),
        ["quests/reconnectGame"] = Signed(Always()),
        ["quests/deliveryPlanPostBid"] = Signed(Always()),
        ["quests/endGameSingle"] = Signed(Always()),

        // Timed events
        ["topicalactivity/getActivePlans"] = Signed(Always()),
        ["topicalactivity/getInGameConfigurations"] = Signed(Always()),
        ["topicalactivity/getUserPlanProgress"] = Signed(Always()),
        ["topicalactivity/collectStagePrizes"] = Signed(BonusCommands.Refuse),
        ["topicalactivity/collectProgressbarCheckpointPrizes"] = Signed(BonusCommands.Refuse),

        // Albums
        ["collectibles/startGame"] = Signed(Always("\"pAd\":[]")),
        ["collectibles/reconnectGame"] = Signed(Always("\"pAd\":[]")),
        ["collectibles/getAlbumsList"] = Signed(_ => SuccessWith(Albums.List(DateTimeOffset.UtcNow))),
        ["collectibles/getAlbumData"] = Signed(_ => SuccessWith(Albums.Content(DateTimeOffset.UtcNow))),
        ["collectibles/getAlbumsArchive"] = Signed(Always()),
        ["collectibles/assignReactivatedAlbum"] = Signed(Always()),
        ["collectibles/claimAlbumGoods"] = Signed(BonusCommands.Refuse),
        ["collectibles/claimSetGoods"] = Signed(BonusCommands.Refuse),
        ["collectibles/openGift"] = Signed(BonusCommands.Refuse),
        ["collectibles/openPack"] = Signed(BonusCommands.Refuse),
        ["collectibles/useJoker"] = Signed(BonusCommands.Refuse),

        // The piggy bank
        ["piggy/getPiggy"] = Signed(_ => SuccessWith(PiggyBank.Describe(coins: 10_000))),
        ["piggy/endGameSingle"] = Signed(Always()),
        ["piggy/endGameArena"] = Signed(Always()),

        // For testers
        ["admin/newUser"] = Signed(AccountCommands.Forget),
        ["admin/updateCoins"] = Signed(AdminCommands.SetCoins),
        ["admin/updateLevel"] = Signed(AdminCommands.SetLevel),
        ["admin/setTotalGames"] = Signed(AdminCommands.SetGames),
        ["admin/setTotalGamesAndLevel"] = Signed(AdminCommands.SetGamesAndLevel),
        ["admin/getAdsRemovalData"] = Signed(Always()),
        ["admin/resetAds"] = Signed(Always()),
        ["admin/admin/updateGps"] = Signed(Always(), "/admin/updateGps"),
        ["admin/admin/newUvs"] = Signed(AdminCommands.SetUvs, "/admin/newUvs"),
        ["admin/addAvatarItem"] = Signed(AdminCommands.AddItem),
        ["admin/removeAvatarItem"] = Signed(AdminCommands.RemoveItem),
        ["admin/topicalactivity/resetTopicalItemsBalance"] = Signed(Always()),
        ["admin/topicalactivity/purgeUserPlan"] = Signed(Always()),
        ["admin/topicalactivity/restartFirstTimeUserExperience"] = Signed(Always()),
        ["admin/topicalactivity/awardTopicalItems"] = Signed(Always()),
        ["admin/topicalactivity/setBalance"] = Signed(Always()),
        ["admin/quests/progressStage"] = Signed(Always()),
        ["admin/quests/resetAll"] = Signed(Always()),
        ["admin/collectibles/giveJoker"] = Signed(Always()),
        ["admin/collectibles/fullAlbumAwarded"] = Signed(Always()),
        ["admin/collectibles/fullAlbum"] = Signed(Always()),
        ["admin/collectibles/almostFullAlbum"] = Signed(Always()),
        ["admin/collectibles/clearAlbum"] = Signed(Always()),
        ["admin/collectibles/clearSet"] = Signed(Always()),
        ["admin/collectibles/fullSet"] = Signed(Always()),
        ["admin/collectibles/almostFullSet"] = Signed(Always()),
        ["admin/collectibles/givePack"] = Signed(Always()),
        ["admin/collectibles/clearPacks"] = Signed(Always()),
        ["admin/collectibles/giveKavrels"] = Signed(Always()),
        ["admin/collectibles/setGiftsLevel"] = Signed(Always()),
    };

    /// <summary>Some services and commands of the client bring slashes of their own.</summary>
    public static string PathOf(string address) => string.Join('/', address.Split('/', StringSplitOptions.RemoveEmptyEntries));

    /// <summary>Under which the answer stands.</summary>
    public static string NameOf(string path) => All.GetValueOrDefault(path)?.Name ?? path[(path.LastIndexOf('/') + 1)..];
}
