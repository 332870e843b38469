/*
 * Plays the server's part in messages to a connected client and checks what the client does with
 * them. The constructor joins a game, connects it and from then on notes the class name of each
 * popup that opens. Receive sends messages over the first connection and lets half a second pass,
 * after which a test looks at the noted popups, at events or at handler calls. The last test goes
 * the other way and checks the text of the client's own requests.
 */
using System.Text;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;
using LocalServer;

namespace Client.Tests;

/// <summary>The messages that every connection to the game server knows, with answers scripted on the server.</summary>
public sealed class BaseCommandTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly List<string> shown = [];

    public BaseCommandTests()
    {
        game = world.Join();
        game.Ask<bool>(Connection.Connect);
        // Subscribed after connecting, so popups from before that are not in the list.
        Popups.OnPopupShown += isShown =>
        {
            if (isShown)
                shown.Add(Popups.GetOpenPopup!.GetType().Name);
        };
    }

    private static GameServerManager Connection => GameServerManager.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public void Dispose() => world.Dispose();

    private void Receive(params SocketMessage[] messages)
    {
        // The messages are sent together before the world runs, so later ones can already wait
        // while the first is handled.
        foreach (var message in messages)
            world.Backend.Peers[0].Send(message);
        world.Run(.5);
    }

    private void Receive(params string[] messages) => Receive([.. messages.Select(message => SocketMessage.Parse(message)!)]);

    [Theory]
    [InlineData("C1{0}", "accepted")]
    [InlineData("C1{1}", "not found")]
    [InlineData("C1{2,77,g-1}", "in game g-1 at 77")]
    [InlineData("C1{2,77}", "")]
    [InlineData("C1{3}", "searching")]
    [InlineData("C1{9}", "")]
    [InlineData("CG{0}", "")]
    [InlineData("CJ{0,AB12}", "")]
    [InlineData("CJ{2}", "")]
    [InlineData("CK{0,7,{a,b,c,{d}}}", "")]
    [InlineData("CK{1}", "")]
    [InlineData("CL{0}", "")]
    public void AnAnswerReachesItsHandlerAndLetsTheNextOneThrough(string answer, string handled)
    {
        var seat = new NotedSeat();
        // Replaces the handler for C1 with one that notes which of its hooks were called.
        Connection.Commands_manager.OverrideCommand("C1", seat);
        // The second message shows that the first did not block the queue. For example, C1{2,77}
        // lacks the game's id and calls no hook, so just "accepted" is noted, and Trim removes the
        // space before it.
        Receive(answer, "C1{0}");
        Assert.Equal($"{handled} accepted".Trim(), string.Join(' ', seat.Handled));
    }

    [Fact]
    public void MissingCoinsReplaceTheShownPopupByAnOffer()
    {
        // Gives the cashier a package that can be offered.
        ModelManager.Instance.SetCashier(new() { Cashier_packages = [new() { Id = "1", Price = "1.99" }] });
        Popups.ShowMessagePopup("Searching", AddMode.ShowAndRemove);
        Receive("C1{4,2500}");
        Assert.Equal(["MessagePopup", "InsufficientFundsPopup"], shown);
        // A count of one shows that the offer took the message's place instead of lying on top of
        // it.
        Assert.Equal(1, Popups.ActivePopupCount);
    }

    [Fact]
    public void AnOpponentsFiguresArriveWhole()
    {
        var figures = new List<string>();
        GetOpponentStatsCommand.OnStatsDataArrived += (status, level, xp, threshold, coins, statistics) =>
            figures.Add($"{status} {level} {xp} {threshold} {coins} {(statistics == null ? "-" : FormatUtils.ConvertJSONChars(statistics))}");
        // The coins are 2 to the power of 53 plus 1, which a double would turn into ...992. The
        // experience 3456.7 is cut to 3456, not rounded. The JSON holds braces and commas, which
        // also structure a message. The second message has a status alone, so its figures are 0
        // and its statistics null.
        Receive(new SocketMessage("CI", "g", 0, 12, "3456.7", 5000, new JsonObject { ["a"] = 1, ["b"] = 2 }, 9_007_199_254_740_993), new SocketMessage("CI", "g", 3));
        Assert.Equal(["""0 12 3456 5000 9007199254740993 {"a":1,"b":2}""", "3 0 0 0 0 -"], figures);
    }

    [Theory]
    [InlineData("E1", "GameServerGeneralErrorPopup DisconnectPopup", "playing elsewhere")]
    [InlineData("E2", "GameServerGeneralErrorPopup DisconnectPopup", "playing elsewhere")]
    [InlineData("E3", "GameServerGeneralErrorPopup DisconnectPopup", "playing elsewhere")]
    [InlineData("E4", "GameServerGeneralErrorPopup DisconnectPopup", "playing elsewhere")]
    [InlineData("E6", "GameServerGeneralErrorPopup DisconnectPopup", "playing elsewhere")]
    [InlineData("E5", "DisconnectPopup", "playing elsewhere")]
    [InlineData("E7", "DisconnectPopup", "under maintenance")]
    [InlineData("E8", "BanUserPopup", "suspended")]
    [InlineData("E9", "DisconnectPopup", "something went wrong")]
    public void AnErrorIsShownAtOnceAlsoWhileTheQueuesAreHeld(string code, string popups, string text)
    {
        // Ordinary messages would wait now, but an error has to get past the locked queues.
        Connection.Commands_manager.LockAllQueues();
        Receive(code);
        Assert.Equal(popups, string.Join(' ', shown));
        Assert.Contains(Popups.GetOpenPopup!.Node.AllBelow<Text>(), line => line.Content.Contains(text));
        // Exactly one error is logged, and its text ends with the code.
        Assert.EndsWith(code, Assert.Single(game.Host.TakeErrors()).Text);
    }

    [Fact]
    public void AnErrorAtTheTableLeadsToTheLobbyFirst()
    {
        var scenes = rummy.utils.AsyncSceneLoader.Instance;
        scenes.LoadGameScene(null);
        game.World.RunUntil(() => !scenes.IsLoading);
        Receive("E9");
        // Half a second has passed and the way back to the lobby is still loading. A popup shown
        // now would come before the change of scene.
        Assert.Empty(shown);
        game.World.RunUntil(() => !scenes.IsLoading);
        Assert.Equal(BaseAsyncSceneLoader.ActiveScene.Lobby, scenes.CurrentScene);
        // In the lobby the same E9 says that something went wrong; coming from the table it gives
        // this text.
        Assert.Contains("playing elsewhere", ((DisconnectPopup)Popups.GetOpenPopup!).m_message.Content);
        game.Host.TakeErrors();
    }

    [Fact]
    public void RequestsAreWrittenAsTheServerReadsThem()
    {
        var build = CardGamesCommandsBuilder.Instance;
        // The shortest list decides how many bots there are: with two names, two numbers and one
        // avatar only {W,av,12} is built, and N is dropped.
        var bots = build.GenerateStoreBotsParam(["W", "N"], ["av"], [12, 13]);
        // BuildReconnectCommand is not given a token and takes it from here.
        CommManager.Instance.LoginToken = "tok";
        (MMessage, string)[] cases =
        [
            (build.BuildEchoCommand(""), "XX{}"),
            (build.BuildConnectTableCommand(42, "tok", 7, true, bots), "C1{42,tok,7,1,{{W,av,12}}}"),
            (build.BuildStoreAvatarBotsCommand([], [], [], 1), "CG{{},1}"),
            (build.BuildRematchCommand("g", true, false, null), "CE{g,1,0}"),
            (build.BuildRematchCommand("g", false, true, bots), "CE{g,0,1,{{W,av,12}}}"),
            (build.BuildSendDataCommand("data", "g", "code"), "C100{g,code,data}"),
            (build.BuildChatCommand("g", "5", "Hello, you"), "CA{g,{5}}"),
            (build.BuildReconnectCommand("g", 42), $"C8{{g,42,tok,{build.LatestReconnectGuid}}}"),
        ];
        // A tuple's parts are evaluated from left to right, so the reconnect command is built
        // before its expected text reads LatestReconnectGuid. The chat case shows that the id is
        // sent and the phrase is not.
        Assert.All(cases, each => Assert.Equal(each.Item2, Encoding.UTF8.GetString(new common.comm.Encoder('{', '}', ',').Encode(each.Item1))));
        Assert.Matches("^[A-Za-z0-9]{5}$", build.LatestReconnectGuid);
    }

    /// <summary>
    /// Notes the hook that the base class picks for an answer. The ids are read from ModelManager,
    /// so the base class must have stored both before it calls HandleAlreadyInGame.
    /// </summary>
    private sealed class NotedSeat : ConnectToTableCommand
    {
        public List<string> Handled { get; } = [];

        protected override void HandleStoreBotAvatars() => Handled.Add("accepted");

        protected override void HandleGameNotFound() => Handled.Add("not found");

        protected override void HandleAlreadyInGame() => Handled.Add($"in game {ModelManager.Instance.LastGameID} at {ModelManager.Instance.LastTableID}");

        protected override void HandleAlreadyInMatchMaking() => Handled.Add("searching");
    }
}
