/*
 * Sends the player's requests to the web server and turns a login answer into the client's state.
 * ReadLogin first reads the whole answer; only when that succeeds does onLoginResponse store the
 * user, the worlds and the token and call the completion. One parser instance serves the login,
 * the tables and callers from outside. Two routines run beside this: one reports a login that
 * takes too long and is stopped by a success, the other is started by a successful login to check
 * for the session's timeout.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;
using rummy.models;

namespace rummy.comm;

/// <summary>Speaks with the main interface of the web server, and fills the store when a login has succeeded.</summary>
public sealed class RummyCommManager : CardGamesCommManager
{
    /// <summary>
    /// The names and texts that TimeLogin sends spell out 10 and 20 seconds, so they have to change
    /// together with these two.
    /// </summary>
    private const double FirstLoginReport = 10;
    private const double SecondLoginReport = 20;

    private readonly RummyModelParser parser = new();
    private readonly RummyBonusModelParser bonusParser = new();
    private Routine? loginTimers;
    private Routine? sessionCheck;

    public static new RummyCommManager Instance => Singles.Get<RummyCommManager>();

    public override ModelParser GetModelParser() => parser;

    public RummyModelParser GetRummyModelParser() => parser;

    public override CardGamesBonusModelParser GetBonusModelParser() => bonusParser;

    /// <summary>Reports a login that the player has to wait for.</summary>
    public void StartLoginTimers()
    {
        LoggerController.Write($"starting to time the login at time {Host.Time.Now.LocalDateTime}");
        // A timer left over from an earlier attempt would report this one too early.
        loginTimers?.Stop();
        loginTimers = Run(TimeLogin());
    }

    public override void Login(LoginData data, LoginCompleted completeDelegate, Action? maintenanceDelegate)
    {
        // Tracked before the request goes out, so that 13 precedes 14 and 16, which
        // onLoginResponse tracks on success.
        LoaderTrackerController.instance.TrackLoaderEvent(13, true);
        base.Login(data, completeDelegate, maintenanceDelegate);
    }

    /// <param name="userID">Below 1 for the player's own statistics.</param>
    public void RequestUserStats(UserStatsCompleted? OnComplete, int userID)
    {
        // For the player's own statistics the body carries the level, or null while no user is
        // stored; for another player it names only the id.
        var body = userID < 1 ? new JsonObject { ["lel"] = RummyModelManager.Instance.GetUser()?.GetLevel() } : new() { ["tPId"] = userID };
        SendSigned("playerProfile", body, (success, answer) =>
        {
            var isRead = Answers.TryRead(success, () => ReadStats(answer) as RummyUserStats, out var stats);
            // Called for a failure as well, so the receiver has to look at the flag before it uses
            // the statistics.
            OnComplete?.Invoke(isRead, stats);
        });
    }

    public override UserStats CreateUserStats() => CreateRummyUserStats();

    public RummyUserStats CreateRummyUserStats() => new();

    public void HandleAchievements() => LoggerController.Warning("handling achievements not yet implemented");

    /// <summary>The game server ends this game's rounds, so nothing is sent and the completion is never called.</summary>
    public void EndRound(string tableId, RoundResults rData, CommandCompleted? onComplete) => LoggerController.Warning("handling End Round not yet implemented");

    protected override void HandleEmptyUserStats(UserStats stats) => LoggerController.Warning(
        "handling Empty User Stats not yet implemented but currently there is nothing to implement");

    protected override SingleMatch ParseTable(JsonNode? json) => parser.ParseRummyMatch(json);

    protected override void onLoginResponse(bool success, JsonNode? responseData, LoginCompleted completeDelegate, Action? maintenanceDelegate)
    {
        // During maintenance completeDelegate isn't called from here; maintenanceDelegate has been
        // handed to ReportMaintenance instead.
        if (success && ReportMaintenance(responseData, maintenanceDelegate))
            return;
        // All reading happens before the storing below, so a failed read returns before the user,
        // the worlds and the token are set.
        if (!Answers.TryRead(success, () => ReadLogin(responseData), out var login))
        {
            completeDelegate(false, null);
            return;
        }
        var user = login.Result.User;
        var store = RummyModelManager.Instance;
        StoreResponse(login.Result.Common);
        store.Worlds = [.. login.Worlds];
        // Has to come before ContestsController.OnLogin and completeDelegate, so that whatever
        // they start finds the token and the user in place.
        parser.StoreSession(responseData.Member("plr"));
        store.SetUser(user);
        LoaderTrackerController.instance.TrackLoaderEvent(14, true);
        StateController.Instance.User_id = user.GetID();
        ContestsController.Instance.OnLogin();
        LoaderTrackerController.instance.TrackLoaderEvent(16, true);
        loginTimers?.Stop();
        // A repeated login replaces the running check; without the stop, two would run side by
        // side.
        sessionCheck?.Stop();
        sessionCheck = Run(CheckSessionTimeout());
        completeDelegate(true, login.Result);
    }

    private (LoginResult Result, List<RummyWorld> Worlds) ReadLogin(JsonNode? answer)
    {
        var common = ParseResponse(answer);
        var result = new LoginResult(ReadUser(answer), common, parser.ParseCardDeckModelData(answer.Member("pCDk")));
        // The lobby comes last: once all of it is read, its parser stores where the player begins.
        return (result, parser.ParseLobbyRooms(answer.Member("lby")));
    }

    /// <summary>
    /// Throws a JsonException when the player's block, the id or the login token is missing, since
    /// the login can't go on without them. The referral code lies beside 'plr' and not in it, so it
    /// is read from the whole answer.
    /// </summary>
    private RummyUser ReadUser(JsonNode? answer)
    {
        var player = answer.Member("plr") ?? throw new JsonException("no player info received from server");
        // Written with other escapes, the token would not be recognised as a secret.
        LoggerController.Write("player data: " + RestEnvelope.Write(player));
        var user = parser.ParseUser(player);
        if (user.GetID() == 0)
            throw new JsonException("The player comes without an id ('uky' or 'uId').");
        if (string.IsNullOrWhiteSpace(player.Text("lTn")))
            throw new JsonException("The player comes without a login token ('lTn').");
        if (answer.Has("iNTn"))
            user.SetReferralCode(answer.Text("iNTn"));
        return user;
    }

    private IEnumerator TimeLogin()
    {
        yield return Wait.Seconds(FirstLoginReport);
        LoggerController.Instance.SendLogDataToServer("NoLobby10Sec", "login hasn't finish in 10 seconds", true);
        // The second limit also counts from the start, so only 20 - 10 = 10 seconds are left to
        // wait.
        yield return Wait.Seconds(SecondLoginReport - FirstLoginReport);
        LoggerController.Instance.SendLogDataToServer("NoLobby20Sec", "login hasn't finish in 20 seconds", true);
    }
}
