/*
 * Runs the mini-game's socket transport against an adapter that records what is sent and lets the
 * test answer by hand. The constructor logs in as usual and then initialises the mini-game again
 * with this adapter and useSocket set. A request goes out through Send, whose list stays empty
 * until the transport answers, and Adapter.Reply plays the server's part. The tests check that a
 * socket reply fills the model just as JSON does, and that a request's code is free again after
 * each kind of failure.
 */
using common.comm;
using Engine;
using LocalServer;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Minigame;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.SocketNetworking;
using static Gallery.framework.FrameworkGoodsScene;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Client.Tests;

/// <summary>The mini-game over the socket, with an adapter that lends one. This game's own adapter doesn't.</summary>
public sealed class MiniGameSocketTests : IDisposable
{
    /// <summary>
    /// Holds the same progress as the JSON in BothTransportsFillEqualModels, for example {G,145,10}
    /// for 145 gems and a fee of 10. A value changed in one must be changed in the other.
    /// </summary>
    private const string Progress = "{0,624,2,I,10,7,3,{1,5},0,{T,2,1},{G,145,10},{0,10,20},{{{C,500,0}},{{{BF,1,40}},{{T,1,1}}}},{{C,2500,0},{T,1,1}},{{C,100000,0}},{{four-dishes,,}},624,3}";

    private readonly TestWorld world = new(seed: 3);
    private readonly TestGame game;
    private readonly Adapter adapter;
    private readonly MiniGameSocketImpl transport;

    public MiniGameSocketTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogInWithMiniGame();
        adapter = new Node(game.Host.Root).Add<Adapter>();
        // Comes after the login, which has set up the game's usual transport. Only the sixth
        // argument is the test's adapter, the other roles stay with the game's own. The cast below
        // fails if the socket was not chosen.
        MiniGamesController.Initialize(GameAdapter.Instance, GameAdapter.Instance, GameAdapter.Instance, GameAdapter.Instance, GameAdapter.Instance, adapter,
            GameAdapter.Instance, useSocket: true, miniGameHost: "", loginHost: null);
        transport = (MiniGameSocketImpl)MiniGamesController.Instance.Comms;
    }

    private static MiniGameModel Model => MiniGameModel.Instance;

    /// <summary>
    /// Puts the model into one text, so that two fillings can be compared by value. A property that
    /// is missing here is not compared.
    /// </summary>
    private static string Everything => string.Join('|', Model.Plan, Model.State, Model.StagesAmount, Model.MaxStageReached, Model.CurrentStage, string.Join(',', Model.SafeStages),
        Model.CooldownEndDate, Model.MainCurrency.balance, Model.MainCurrency.entryFeeThreshold, Model.SecondaryItemCurrency.balance, Model.SecondaryItemCurrency.entryFeeThreshold,
        string.Join(',', Model.ReviveCostList), Model.RevivesLeft, Model.RevivesTotal, Words(Model.NextStageWonGoods), string.Join('+', Model.NextStageOtherGoods.Select(Words)),
        Words(Model.TierGoods), Words(Model.JackpotGoods), string.Join(',', Model.Assistant));

    public void Dispose() => world.Dispose();

    [Fact]
    public void BothTransportsFillEqualModels()
    {
        var request = Send(() => transport.GetUserPlanProgress(PlanType.Ticket));
        game.Do(() => adapter.Reply("NB", Progress));
        var bySocket = Everything;
        // Without this, a value that the JSON reader forgot would still be there from the socket's
        // reply and the comparison would pass.
        Model.Clear();
        var json = """
            {"sts":"S","pId":624,"pTe":"T","sTe":"I","nSs":10,"tMSr":7,"cSe":3,"sSs":[1,5],"cEn":0,"uMb":{"id":"T","quy":2},"mEFt":1,"uGb":{"id":"G","quy":145},"gEFt":10,
             "rCs":[0,10,20],"tRs":3,"sPs":{"gLt":[{"gTe":"C","quy":500}],"rmGs":[[{"gTe":"BF","id":40,"quy":1}],[{"gTe":"T","id":1,"quy":1}]]},
             "uATp":[{"gTe":"C","quy":2500},{"gTe":"T","id":1,"quy":1}],"tJp":{"jts":[{"gTe":"C","quy":100000}]},"aSe":{"ses":[{"sntcId":"four-dishes","oId":"","cId":""}]}}
            """;
        MiniGameRestImpl.ReadProgress(System.Text.Json.Nodes.JsonNode.Parse(json)!).StoreIn(Model);
        Assert.Equal(Everything, bySocket);
        // The reply fills the model at once, but the awaiting caller may get its answer only when
        // the game runs on.
        world.Run(.1);
        Assert.Equal([true], request);
        Assert.Equal(["NB 2"], adapter.Sent);
    }

    /// <summary>
    /// The two cheats share the code X4. While the first waits, the second is refused with false
    /// and not sent, so X4 appears just once in Sent.
    /// </summary>
    [Fact]
    public void EachCodeHasOneRequestAndEveryEndFreesIt()
    {
        var first = Send(() => transport.AwardGemsCheat(PlanType.Ticket, 5));
        Assert.Equal([false], Send(() => transport.SkipStagesCheat(PlanType.Ticket, 2)));
        Assert.StartsWith("MinigameSocketImpl Error - Trying to invoke command X4", game.Host.TakeErrors().Single().Text);
        // After about five seconds without a reply the request ends with false and logs an error.
        world.Run(5.1);
        Assert.Equal([false], first);
        Assert.Contains("has not come", game.Host.TakeErrors().Single().Text);

        // Nobody waits for it any more.
        game.Do(() => adapter.Reply("X4", "{0}"));
        game.Do(() => adapter.Reply("NC", "{0}"));
        foreach (var (reply, error) in new[] { ("{4}", "'Invalid Game Flow'"), ("{0,624,2,9,I,3,1,1}", "has no supported conversion into a UserAction") })
        {
            var play = Send(() => transport.UserPlay(PlanType.Ticket, UserAction.PLAY_NEXT_STAGE));
            game.Do(() => adapter.Reply("NC", reply));
            world.Run(.1);
            Assert.Equal([false], play);
            Assert.Contains(game.Host.TakeErrors(), logged => logged.ToString()!.Contains(error));
        }
        Assert.Equal(["X4 2 2 5", "NC 2 2", "NC 2 2"], adapter.Sent);
        // Locks and unlocks balance out, so neither the timeout nor a bad reply leaves the command
        // queue locked.
        Assert.Equal(0, adapter.Locks);
    }

    /// <returns>The request's answer, as soon as it has come.</returns>
    private List<bool> Send(Func<Task<bool>> send)
    {
        // The list is returned at once and filled later by Await, so a test can look at it both
        // before and after the answer.
        var answers = new List<bool>();
        game.Do(Await);
        return answers;

        async void Await() => answers.Add(await send());
    }

    private static string Words(VelmoraGoodsList goods) => string.Join(' ', goods.Goods);

    private sealed class Adapter : GameAdapter
    {
        private readonly Dictionary<string, ExecuteDelegate> commands = [];

        public List<string> Sent { get; } = [];

        public int Locks { get; private set; }

        /// <summary>
        /// Calls the registered handler directly, as if the message had come from the server. A
        /// code that nobody has registered throws.
        /// </summary>
        public void Reply(string code, string parameters) => commands[code](new(code, Decode(parameters).Params));

        public override void RegisterCommand(string code, ExecuteDelegate executeDelegate, QueueTypes queueType) => commands[code] = executeDelegate;

        /// <summary>
        /// Keeps the message as text instead of sending it. Trim removes the blank that is left
        /// when there are no parameters.
        /// </summary>
        public override void SendMessage(MMessage message) => Sent.Add($"{message.Code} {string.Join(' ', message.Params.Select(parameter => parameter.Value))}".Trim());

        public override void LockCommandQueue(QueueTypes queueType) => Locks++;

        public override void UnlockCommandQueue(QueueTypes queueType) => Locks--;

        /// <summary>
        /// Empty, so the base class's own OnCreated does not run for this second adapter beside the
        /// game's.
        /// </summary>
        protected override void OnCreated() { }
    }
}
