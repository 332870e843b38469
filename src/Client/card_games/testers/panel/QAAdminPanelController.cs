/*
 * Turns the commands of the panel's tabs into requests to the server. A typical command looks at
 * its argument, sends the request with a callback made by ThenLogIn, and that callback raises
 * LoginOnSuccess or logs the failure. The login itself must be supplied from outside through
 * LoginOnSuccess. The advert methods report through OnAdsReqComplete instead, the piggy commands
 * go to PiggyController, and some commands for timed events act only while RunningEvent has an id.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.piggy.controllers;
using common;
using common.comm;
using common.utils;
using Engine;

namespace cardGames.controllers;

/// <summary>
/// What the testers' panel does: it changes the player on the server, and then logs in again, because the client learns of such changes
/// only from a login. One request is under way at a time; the next one is refused until its answer has come.
/// </summary>
public sealed partial class QAAdminPanelController : Component
{
    private const float MessageSeconds = 3;
    /// <summary>
    /// The error number that SetMission looks for in a refusal; it gets a popup for the tester
    /// instead of an entry in the log.
    /// </summary>
    private const int MissionIsOver = 500;
    /// <summary>
    /// The end time that means no end. TakeAdsRemovalData must test for it before it makes a date,
    /// since -1 would otherwise come out as one second before 1970.
    /// </summary>
    private const int Forever = -1;

    /// <summary>
    /// The keys that ResetFTUERules sets to 0. A lesson whose flag is not in this list keeps its
    /// state through a reset.
    /// </summary>
    private static readonly string[] rulesFlags =
    [
        "FTUE1stGin", "FTUE2ndRound", "FTUEA23_QKA", "FTUEBestSort", "FTUEPlayerLayoff", "FTUEOpponentLayoff", "IsFTUERulesOver",
        "FTUEPlayerUndercut", "FTUEOpponentUndercut", "FTUEMaxRounds",
    ];

    public static QAAdminPanelController Instance => Singles.Get<QAAdminPanelController>();

    /// <summary>Runs after a successful change.</summary>
    public Action? LoginOnSuccess { get; set; }

    /// <summary>Gets what the adverts' tab has to say.</summary>
    public event Action<string>? OnAdsReqComplete;

    private static CommManagerJava Server => CommManagerJava.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <summary>The id of the timed event that runs, whichever of the two kinds it is; null if there is none.</summary>
    public static int? RunningEvent => NewTopicalsController.instance.CurrentlyActiveTopical?.ID ?? TopicalsController.Instance.GetActiveTopical()?.TopicalId;

    protected override void OnCreated() => Singles.First(this);

    /// <summary>
    /// Does no more than raise LoginOnSuccess, which is read at this moment and not when the
    /// request was sent.
    /// </summary>
    public void LoginAgain() => Host.Raise(LoginOnSuccess);

    public void SetNewUser() => CardGamesCommManager.Instance.NewUser(ThenLogIn("failed to set new user."));

    public void SetBalance(long coins)
    {
        // The warning does not stop anything: 0 or -5 coins are logged as odd and still sent. The
        // other methods that call WarnIf treat their odd values in the same way.
        WarnIf(coins < 1, $"attempting to set balance to {coins} which is probably a mistake");
        Server.UpdateCoins(coins, ThenLogIn($"failed to set balance to {coins}."));
    }

    public void UpdateLevel(int level)
    {
        WarnIf(level < 1, $"attempting to set level to {level} which is probably a mistake");
        Server.UpdateLevel(level, ThenLogIn($"failed to set level to {level}."));
    }

    public void UpdateGamesPlayed(int games)
    {
        // 0 games pass without remark here, while UpdateGamesAndLevel reports them too. In both
        // methods the request goes out all the same.
        if (games < 0)
            ReportOddGames(games);
        Server.UpdateGamesPlayed(games, ThenLogIn($"failed to set games played to {games}."));
    }

    public void UpdateGamesAndLevel(int games)
    {
        if (games < 1)
            ReportOddGames(games);
        Server.UpdateGamesAndLevel(games, ThenLogIn($"failed to set games played to {games}."));
    }

    public void UpdateGPS(int gps)
    {
        WarnIf(gps < 1, $"attempting to set GPS to {gps} which is probably a mistake");
        Server.UpdateGPS(gps, ThenLogIn($"failed to set GPS to {gps}."));
    }

    public void UpdateUvs(int uvs)
    {
        WarnIf(uvs < 1, $"attempting to set uvs to {uvs} which is probably a mistake");
        Server.UpdateUvs(uvs, ThenLogIn($"failed to set uvs to {uvs}."));
    }

    /// <summary>Lets the player meet the rules of Gin anew.</summary>
    public static void ResetFTUERules()
    {
        // The flags are set without a callback, so no login comes from here. A caller that needs
        // one must get it from another request, as the General tab does with the number of games.
        foreach (var flag in rulesFlags)
            ServerPlayerStateController.Instance.Set(flag, 0);
    }

    public void AddAvatarItem(int id)
    {
        WarnIf(id < 1, $"attempting to add item with id {id} which is probably a mistake");
        Server.AddAvatarItem(id, ThenLogIn($"failed to add item {id}."));
    }

    public void RemoveAvatarItem(int id)
    {
        WarnIf(id < 1, $"attempting to remove item with id {id} which is probably a mistake");
        Server.RemoveAvatarItem(id, ThenLogIn($"failed to remove item {id}."));
    }

    public void ProgressStageForQuest(int questId, int stage)
    {
        WarnIf(questId < 1, $"attempting to progress quest with id {questId} which is probably a mistake");
        // Unlike an odd quest id, a negative stage stops the request: -1 is only logged, while 0
        // is sent.
        if (stage < 0)
            LoggerController.Error($"attempting to progress quest with id {questId} to negative stage {stage}");
        else
            Server.ProgressStageForQuest(questId, stage, ThenLogIn($"failed to set progress for quest {questId}."));
    }

    public void ResetAllQuests()
    {
        // Deleted before the answer is known, so the local entry is gone even if the server
        // refuses the reset.
        Host.Preferences.Delete("quest_id");
        Server.ResetAllQuests(ThenLogIn("failed to reset quests."));
    }

    /// <param name="challenge">Counted from 1.</param>
    public void SetMission(int missionId, int challenge, int progress)
    {
        // The usual callback is made first so that the handler below can pass on to it everything
        // but one case. A refusal with error 500 becomes a popup that asks the tester to try
        // again; another failure is logged, and a success logs in.
        var complete = ThenLogIn("failed to set mission.");
        CardGamesCommManager.Instance.SetMission(missionId, challenge, progress, (success, answer) =>
        {
            if (!success && answer.Int("eNr") == MissionIsOver)
                Tell("Current mission just finished, \ntry again with the new mission.");
            else
                complete(success, answer);
        });
    }

    /// <summary>
    /// The answer goes to a public method, which the adverts' tab also calls with a sample answer
    /// in its test mode, so both take the same path to the message.
    /// </summary>
    public void GetAdsRemovalData() => Server.GetAdsRemovalData(TakeAdsRemovalData);

    public void RemoveAds() => Server.RemoveAds(TakeAdsRemoved);

    /// <summary>Writes until when the player sees no adverts. The server's time counts from 1970 in UTC.</summary>
    public void TakeAdsRemovalData(bool success, JsonNode? answer)
    {
        var end = answer.Member("getAdsRemovalData").Member("aRl").Long("exn");
        // The cases are tried in order: a failure wins whatever the end time holds, then comes -1,
        // and only what is left is made into a date. An end of 86400, one day in seconds, shows as
        // 01/02/1970 00:00:00, month first on every device because of the invariant culture.
        Host.Raise(OnAdsReqComplete, (success, end) switch
        {
            (false, _) => "Status: Unabel to get ad removal data",
            (true, Forever) => "Status: Ads disabled for forever",
            _ => $"Status: Ads disabled till {DateTimeOffset.FromUnixTimeSeconds(end).UtcDateTime.ToString(CultureInfo.InvariantCulture)} GMT",
        });
    }

    public void TakeAdsRemoved(bool success, JsonNode? answer)
    {
        // Only the success flag counts here; the content of the answer is not read. The outcome
        // goes both to the log and to the tab.
        if (success)
            LoggerController.Write("Ads Removed");
        else
            LoggerController.Error("Failed to remove ads");
        Host.Raise(OnAdsReqComplete, success ? "Status: Ads removed successfully" : "Status: Unabel to get ad removal data");
    }

    public void FakeFillPiggy() => ChangePiggy(PiggyController.Instance.SetFakeFullPiggy);

    public void FakeBoostPiggy() => ChangePiggy(PiggyController.Instance.SetFakeBoostPiggy);

    public void RefreshPiggy() => ChangePiggy(PiggyController.Instance.RefreshPiggy);

    public void ShowPiggyUnlocked()
    {
        // HidePopup does not say which popup it means, so the panel is hidden before the next
        // popup is shown.
        Popups.HidePopup();
        Popups.ShowPiggyUnlockedPopup(AddMode.ShowAndRemove, close_delegate: null);
    }

    public void PurgeUserTopical() => ForRunningEvent(id =>
    {
        var logIn = ThenLogIn("failed to purge topical plan.");
        Server.PurgePlanTopical(id, (success, answer) =>
        {
            // The progress stored on the device, under TopicalProgress_12 for event 12, is deleted
            // only once the server has purged its part, and before the login, which therefore
            // starts without it. After a refusal it stays.
            if (success)
                Host.Preferences.Delete("TopicalProgress_" + id);
            logIn(success, answer);
        });
    });

    public void ResetBalanceTopical() => ForRunningEvent(id => Server.ResetBalanceTopical(id, ThenLogIn("failed to reset topical balance.")));

    public void GetTopicalItem(int planId, int quantity)
    {
        // A quantity of 0 is sent; one below 0 brings up the popup and sends nothing.
        if (quantity < 0)
            Tell("Id and Quantity can not be negative\n");
        else
            Server.GetTopicalItem(planId, quantity, ThenLogIn($"failed to get {quantity} items of topical plan {planId}."));
    }

    /// <summary>The player's flag is reset even if the server refuses its part.</summary>
    public void ResetTopicalFTUE(int planId)
    {
        if (planId < 0)
        {
            Tell("pId  can not be negative\n");
            return;
        }
        Server.ResetTopicalFTUE(planId, (success, answer) =>
        {
            if (!success)
                Report($"failed to reset the first-time experience of topical plan {planId}.", answer);
            // Called from within the answer, so that the flag is sent only after the first request
            // has ended, as one request at a time demands. The login then comes from the flag's
            // reset, not from this request.
            ResetFlagAndLogIn("Topical_FTUE_Shown");
        });
    }

    public void UpdateProgressBarBalance(int balance) => Server.UpdateTopicalProgressbar(balance, ThenLogIn($"failed to set topical balance to {balance}."));

    /// <summary>A flag that is 0 already is not sent to the server, which would then not answer.</summary>
    public void ResetFlagAndLogIn(string flag)
    {
        var flags = ServerPlayerStateController.Instance;
        // The default of -1 keeps an unknown flag apart from one that is 0. An unknown flag is
        // written like one that is 1, and the login waits for that to finish; a flag that is 0
        // leads straight to the login.
        if (flags.GetInt(flag, -1) == 0)
            LoginAgain();
        else
            flags.Set(flag, 0, LoginAgain);
    }

    private static void ForRunningEvent(Action<int> change)
    {
        // The id is read once and handed on, so the change and its answer concern the same event
        // even if another one starts meanwhile. Without a running event nothing is sent and
        // nothing is said.
        if (RunningEvent is { } id)
            change(id);
    }

    private static void ChangePiggy(Action change)
    {
        // A player without a piggy gets an entry in the log in place of the change. The panel is
        // closed in both cases, after the change has been called.
        if (ModelManager.Instance.GetPiggy() != null)
            change();
        else
            LoggerController.Error("cannot refresh piggy if you're not eligble in the first place!");
        Popups.HidePopup();
    }

    private static void Tell(string message) => Popups.ShowAutoMessagePopup(message, MessageSeconds, AddMode.ShowAndRemove, override_depth: Depths.Notice);

    private static void WarnIf(bool isOdd, string text)
    {
        if (isOdd)
            LoggerController.Warning(text);
    }

    private static void ReportOddGames(int games) =>
        LoggerController.Error($"attempting to set games played to {games} which is probably a mistake- for game 1 please created new user");

    private static void Report(string failure, JsonNode? answer) => LoggerController.Error($"{failure} error number: {answer.Int("eNr")}");

    /// <summary>
    /// Makes the callback for one request and does nothing until the answer comes. The text is put
    /// together when the request is made, so the log shows the values that were sent: "failed to
    /// set level to 7." is followed by the error number. Every request made with it needs
    /// LoginOnSuccess to be set by the time the answer arrives.
    /// </summary>
    private ResponseDelegate ThenLogIn(string failure) => (success, answer) =>
    {
        if (success)
            LoginAgain();
        else
            Report(failure, answer);
    };
}
