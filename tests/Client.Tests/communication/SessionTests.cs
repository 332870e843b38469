/*
 * Plays whole sessions of the client against a simulated backend: logins, claims, contest prizes,
 * per-player flags and the deletion of an account. A request's callback appends a line to `told`,
 * `Wait` runs the world until enough lines are there, and the assertions compare their text. The
 * managers are reached through static instances, so the constructor has to join the game before a
 * test body uses them. Entries in `world.Faults` make answers fail, vanish or come late, and stay
 * in force until they are used up or cleared.
 */
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.models;
using common.utils;
using LocalServer;
using rummy.comm;

namespace Client.Tests;

public sealed class SessionTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly List<string> told = [];

    public SessionTests() => game = world.Join("generated-first");

    public void Dispose() => world.Dispose();

    private static RummyCommManager Main => RummyCommManager.Instance;
    private static RummyCommManagerJava Services => (RummyCommManagerJava)CommManagerJava.Instance;
    private static ServerPlayerStateController Flags => ServerPlayerStateController.Instance;
    private static User User => ModelManager.Instance.GetUser()!;

    /// <summary>
    /// Counts the lines since the last login, not new ones: after `LogIn` has left one line, the
    /// next event is `Wait(2)`. The failure text is built before the run, so it shows what had been
    /// heard when the wait began.
    /// </summary>
    private void Wait(int events) => world.RunUntil(() => told.Count >= events, what: $"{events} events after {string.Join(", ", told)}");

    /// <summary>
    /// Empties `told` first, so the login's own line is `told[0]` and tests look at `told[1..]` for
    /// the rest.
    /// </summary>
    private void LogIn(string device = "generated-first")
    {
        told.Clear();
        Main.Login(new(device, "", 2, 1), (success, result) => told.Add(success ? $"in {result!.User.GetCoins()}" : "refused"), () => told.Add("maintenance"));
        // No time has passed since the call, so this shows that `Login` itself drops the token of
        // both clients, before any answer.
        Assert.Equal([RestClient.INVALID_LOGIN_TOKEN, RestClient.INVALID_LOGIN_TOKEN], Tokens);
        Wait(1);
    }

    private string?[] Tokens => [.. LocalDataController.instance.Host.Root.AllBelow<RestClient>().Select(client => client.Login_token)];

    [Fact]
    public void ALoginFillsTheStoreAndOpensBothServers()
    {
        LogIn();
        Assert.Equal(["in 25000"], told);
        Assert.Equal(7, ModelManager.Instance.Worlds!.Count);
        // `Single` on the distinct tokens means that both clients carry the same one, and that it
        // is the one `Main` holds.
        Assert.Equal(Main.LoginToken, Assert.Single(Tokens.Distinct()));
        Services.SendLoginRequest(null, (success, answer) => told.Add($"services {success} {answer.Int("sTr")}"));
        Wait(2);
        // Each part of the answer is told as its command followed by its status, so `getPiggy`
        // with status `S` becomes `getPiggyS`.
        Services.MultiRequest([Services.GetPiggy(null, false), Services.GetQuests(null, false)], (success, answer) =>
            told.Add($"{success} {string.Join(' ', answer.Array("res").Objects().Select(part => part.First().Key + part.First().Value.Text("sts")))}"));
        Wait(3);
        Assert.Equal(["services True 0", "True getPiggyS getQuestsS"], told[1..]);
    }

    [Fact]
    public void ARefusedLoginLocksNobodyOutAndItsReportArrives()
    {
        world.Backend.Get<Accounts>().Maintenance = true;
        LogIn();
        Assert.Equal(["maintenance"], told);
        world.Backend.Get<Accounts>().Maintenance = false;
        // Sent between the refused login and the next one, so the report has to arrive without a
        // login that succeeded.
        Main.SendLoggingData("NoLobby10Sec", "a log");
        world.RunUntil(() => world.Backend.Get<Testers>().Logs.All.Count == 1);
        LogIn();
        Assert.Equal(["in 25000"], told);
    }

    [Fact]
    public void EachClaimHearsItsOwnAnswer()
    {
        world.Backend.Get<Missions>().LeavePrize = true;
        LogIn(SamplePlayer.Device);
        Main.ClaimBonus(new(Bonus.BonusTypes.Hourly), (success, balance, awarded) => told.Add($"hourly {success} {balance} {awarded?.GoodsList.CoinsValue}"));
        Main.ClaimBonus(new(Bonus.BonusTypes.Gift), (success, balance, _) => told.Add($"gift {success} {balance}"));
        Main.ClaimMissionReward(1, (success, balance, awarded) => told.Add($"mission {success} {balance} {awarded?.GoodsList.CoinsValue}"));
        // One line of the login and three of the claims. The claims are under way together, so the
        // checks below look for each line and not for an order.
        Wait(4);
        Assert.Contains("gift False 0", told);
        Assert.Contains(told, line => line.StartsWith("hourly True") && line.EndsWith(" 5000"));
        Assert.Contains(told, line => line.StartsWith("mission True") && line.EndsWith(" 1000"));
        // A fresh login reads the balance from the server, which shows what the claims left there
        // and not what the client added up.
        LogIn(SamplePlayer.Device);
        Assert.Equal(["in 68480"], told);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void ABonusWhoseAnswerWasLostIsStillShown(int times)
    {
        LogIn();
        // The claim's answer is lost once or four times, according to `times`, while the caller
        // still waits for a single result.
        world.Faults.Add(Fault.CutAfter(Target.Command("claimBonus"), times));
        Main.ClaimBonus(new(Bonus.BonusTypes.Hourly), (success, balance, _) => told.Add($"{success} {balance}"));
        Wait(2);
        // 25000 at login and 5000 for the hourly bonus make 30000: however often the claim had to
        // be sent, it was paid once.
        Assert.Equal("True 30000", told[^1]);
    }

    [Fact]
    public void LaterAnswersAgreeWithTheLogin()
    {
        // This login is the one of `TestGame`, which adds nothing to `told`, so the list holds
        // only the answers to the requests below. The two claims name the same contest, and the
        // second must be refused.
        var first = game.LogIn(SamplePlayer.Device);
        var prize = first.Common.ContestsToClaim.Single();
        Action[] requests =
        [
            () => Main.GetChallengesMission(false, (success, _) => told.Add($"mission {success}")),
            () => Main.GetTableData("201", (_, table) => told.Add($"table in room {table?.World_id} for {table?.Buy_in}")),
            () => Main.GetContestsPaytable(2, (_, paytable, _) => told.Add($"paytable {paytable.Id} with {paytable.PayColumns.Count}")),
            () => Main.ClaimContestReward(prize.Contest_id, (_, balance, _) => told.Add($"paid {balance.Coins - first.User.GetCoins() == prize.Contest_coins_prize}")),
            () => Main.ClaimContestReward(prize.Contest_id, (success, _, _) => told.Add($"paid {success}")),
            () => Main.UpdateUserNickname("Mila", (success, _) => told.Add($"name {success}")),
            () => Services.AddAvatarItem(7, (success, _) => told.Add($"item {success}")),
        ];
        foreach (var request in requests)
        {
            request();
            // Waiting after each request fixes the order of the answers. `told.Count` is read
            // after the request was made, so the callback must come while the world runs; one
            // called at once would make this wait for a further line.
            Wait(told.Count + 1);
        }
        Assert.Equal(["mission True", "table in room 2 for 1000", "paytable 2 with 6", "paid True", "paid False", "name True", "item True"], told);
        var second = game.LogIn(SamplePlayer.Device);
        // The second login must bring back what the single answers said: no contest left to claim,
        // the new name, and the item, added as the number 7 and found as the text "7".
        Assert.Equal((0, "Mila", true), (second.Common.ContestsToClaim.Count, second.User.GetMAvatar()?.NickName, second.Common.Inventory.HasItem("7")));
    }

    [Fact]
    public void ARefusedLoginThatIsSentAgainGetsNoOldAnswer()
    {
        LogIn();
        var old = Main.LoginToken;
        world.Faults.Add(Fault.Error(Target.Command(), 1));
        LogIn();
        world.Faults.Clear();
        // Repeats the refused login, now that the fault is gone. Its first callback is called a
        // second time, which gives "in 25000" after "refused".
        Main.Rest_Client.SendRequestAgain();
        Wait(2);
        Assert.Equal(["refused", "in 25000"], told);
        Assert.NotEqual(old, Main.LoginToken);
    }

    [Fact]
    public void AnotherDeviceTakesThePlaceOfThisOne()
    {
        LogIn();
        Main.Rest_Client.DuplicateLoginCallback += () => told.Add("duplicate login");
        var token = Main.LoginToken;
        LogIn();
        // The second login has replaced this token. Putting it back makes the client act as the
        // device that was logged in earlier.
        Main.LoginToken = token;
        Main.GetContestAwards(null);
        Main.StartReconnect(_ => told.Add("not told"));
        // The login's line and at least two more. `Distinct` folds the repeated "duplicate login"
        // into one, while "not told" would remain visible.
        Wait(3);
        Assert.Equal(["in 25000", "duplicate login"], told.Distinct());
    }

    [Fact]
    public void TestersRequestsGoOneByOneAndTheGateOpensAgain()
    {
        LogIn();
        Assert.NotNull(Services.UpdateCoins(123_456_789, (success, _) => told.Add($"coins {success}")));
        // The coins request is still under way, so this one is turned down at once: it returns
        // null and leaves one error in the host.
        Assert.Null(Services.UpdateLevel(20, null));
        Assert.Single(game.Host.TakeErrors());
        Wait(2);
        world.Faults.Add(Fault.Error(Target.Command(), 5002));
        Services.UpdateGPS(1, (success, _) => told.Add($"gps {success}"));
        Wait(3);
        world.Faults.Clear();
        // Goes through only if the failed request before it has opened the gate again, as a
        // successful one does.
        Services.UpdateUvs(1, (success, _) => told.Add($"uvs {success}"));
        Wait(4);
        Assert.Equal(["coins True", "gps False", "uvs True"], told[1..]);
        LogIn();
        Assert.Equal(["in 123456789"], told);
    }

    [Fact]
    public void FlagsMoveFromTheDeviceAndBelongToOnePlayer()
    {
        Flags.Set("Table_Unlock", 1);
        Assert.Single(game.Host.TakeErrors());
        LogIn();
        var host = game.Host;
        // Puts the value where a device keeps it, under the player's id. Reading it gives 7 at
        // once; the move to the server follows, and only then does the entry vanish.
        host.Preferences.SetInt($"{User.GetID()}_Table_Unlock", 7);
        Assert.Equal(7, Flags.GetInt("Table_Unlock", 0));
        world.RunUntil(() => !host.Preferences.Has($"{User.GetID()}_Table_Unlock"));
        // The server keeps this flag under a short key, `tU` for `Table_Unlock`. Others, such as
        // `FTUEBestSort`, keep their name there.
        Assert.Equal(["tU"], world.Backend.Visit(User.GetID(), visit => LocalServer.Flags.Of(visit.Player).Select(flag => flag.Key).ToList()));
        Flags.SaveListData<Rule>("FTUE", [new("knock", 2)]);
        Flags.Set("GemsBalance", 2.5f, () => told.Add("set"));
        Wait(2);
        Flags.Set("GemsBalance", 2.5f, () => told.Add("set again"));
        var first = User.GetID();
        LogIn("generated-second");
        Assert.NotEqual(first, User.GetID());
        Assert.Equal((0, null), (Flags.GetInt("Table_Unlock", 0), Flags.GetListData<Rule>("FTUE")));
        LogIn();
        // Whoever waits for a lost answer goes on without it, and it comes all the same.
        world.Faults.Add(Fault.Cut(Target.Command("clientcache/getAll"), times: 2));
        Flags.GetAll(() => told.Add("loaded"));
        Wait(2);
        // "loaded" has been told although the answer was cut, so the flag still reads as its
        // default. The next line waits for the repeated request to bring the 7.
        Assert.Equal(0, Flags.GetInt("Table_Unlock", 0));
        world.RunUntil(() => Flags.GetInt("Table_Unlock", 0) != 0);
        Assert.Equal(2, game.Host.TakeErrors().Count);
        Assert.Equal((7, 2.5f, new Rule("knock", 2)), (Flags.GetInt("Table_Unlock", 0), Flags.GetFloat("GemsBalance", 0), Flags.GetListData<Rule>("FTUE")!.Single()));
        Flags.DeleteKey("Table_Unlock", () => told.Add("deleted"));
        Wait(3);
        Assert.Equal(0, Flags.GetInt("Table_Unlock", 0));
    }

    [Fact]
    public void WhatIsNotedForAPlayerIsSentUntilTheServerHasIt()
    {
        LogIn();
        Flags.Set("piggyUnlocked", 1, () => told.Add("set"));
        Wait(2);
        world.Faults.Add(Fault.Silence(Target.Command("clientcache/*"), times: 1));
        world.Faults.Add(Fault.Cut(Target.Command("clientcache/*"), times: 4));
        Flags.Set("FTUE2ndRound", 1);
        Flags.DeleteKey("piggyUnlocked", () => told.Add("deleted"));
        Flags.Set("FTUEBestSort", 1);
        world.Run(1);
        world.Faults.Clear();
        Flags.Set("FTUEBestSort", 2);
        world.RunUntil(() => OnServer == "FTUE2ndRound 1, FTUEBestSort 2", gameSeconds: 60);
        // Runs on after the server has the right state, so that a late repeat of the older
        // `FTUEBestSort 1` would show by overwriting the 2.
        world.Run(60);
        Assert.Equal(("FTUE2ndRound 1, FTUEBestSort 2", "deleted"), (OnServer, told[^1]));

        // The older change's connection breaks after the newer one has arrived.
        world.Faults.Add(Fault.Delay(Target.Command("clientcache/*"), seconds: 2, times: 1));
        world.Faults.Add(Fault.Cut(Target.Command("clientcache/*"), times: 1));
        Flags.Set("FTUEBestSort", 1);
        // Shorter than the delay of two seconds, so the older change is still held back when the
        // newer one is made.
        world.Run(1);
        Flags.Set("FTUEBestSort", 2);
        world.Run(5);
        Assert.Equal("FTUE2ndRound 1, FTUEBestSort 2", OnServer);

        // What the login has lost comes after this has been noted, and before it has arrived.
        world.Faults.Add(Fault.Cut(Target.Command("clientcache/*")));
        Flags.GetAll(onGetAll: null);
        world.Run(1);
        Flags.Set("piggyUnlocked", 1);
        Flags.Set("FTUEBestSort", 3);
        // With the two lines above, this covers a new flag, a changed one and a deleted one. None
        // may be undone by the older state that `GetAll` brings: the result has `pU 1` and 3, and
        // no `FTUE2ndRound`.
        Flags.DeleteKey("FTUE2ndRound");
        world.Run(.5);
        world.Faults.Clear();
        world.Run(60);
        Assert.Equal("FTUEBestSort 3, pU 1", OnServer);

        // The same player logs in anew while it is on its way.
        world.Faults.Add(Fault.Silence(Target.Command("clientcache/*"), times: 1));
        Flags.Set("FTUEBestSort", 4);
        LogIn();
        Flags.GetAll(onGetAll: null);
        world.Run(10);
        Assert.Equal(("FTUEBestSort 4, pU 1", 4), (OnServer, Flags.GetInt("FTUEBestSort", 0)));
        game.Host.TakeErrors();
    }

    /// <summary>
    /// Reads the backend's own record of the current player, under the server's keys, and sorts it
    /// so that the order of arrival doesn't matter.
    /// </summary>
    private string OnServer =>
        world.Backend.Visit(User.GetID(), visit => string.Join(", ", LocalServer.Flags.Of(visit.Player).Select(flag => $"{flag.Key} {flag.Value}").Order()));

    [Fact]
    public void ADeletedAccountLeavesNothingAndEndsTheGame()
    {
        LogIn();
        // The id has to be read before the deletion, since the login at the end puts another user
        // in its place.
        var (host, first) = (game.Host, User.GetID());
        world.Faults.Add(Fault.CutAfter(Target.Command("revokeUser"), times: 1));
        Main.DeleteUserAccount();
        world.RunUntil(() => PopupManager.Instance.IsPopupShown);
        // The device's id is emptied by the time the popup shows, but the game is not ending yet;
        // that follows within three seconds.
        Assert.Equal(("", false), (host.Preferences.GetText("device_id"), host.IsEnding));
        host.Run(3);
        Assert.True(host.IsEnding);
        LogIn();
        Assert.NotEqual(first, User.GetID());
    }

    /// <summary>
    /// A record compares by value, so a rule read back from the server equals a newly made one.
    /// </summary>
    private sealed record Rule(string Name, int Times);
}
