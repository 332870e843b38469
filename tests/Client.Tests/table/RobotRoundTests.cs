using common.comm;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Robots play Gin with the pointer at the real table, against the real server.</summary>
public sealed class RobotRoundTests : IDisposable
{
    private readonly TestWorld world = new(seed: 3);
    private readonly List<string> moves = [];

    public RobotRoundTests()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        Tables.SecondsBetweenRounds = 1;
    }

    public static TheoryData<int> Variants => [.. TestTables.Variants.Select(table => table.Id)];

    private Tables Tables => world.Backend.Get<Tables>();

    public void Dispose() => world.Dispose();

    [Theory]
    [MemberData(nameof(Variants))]
    public void TwoRobotsAgreeWithTheServerBeforeEveryMove(int tableId)
    {
        TestGame[] games = [LogIn("ann"), LogIn("bob")];
        var matches = Array.ConvertAll(games, game => game.FetchTable(TestTables.All.Single(table => table.Id == tableId)));
        foreach (var (game, match) in games.Zip(matches))
            SitDown(game, match);
        world.RunUntil(() => games.All(game => RoundOf(game) == 2) || games[0].MatchOnServer()?.State == MatchState.GameOver, gameSeconds: 300);
        Assert.Equal(games[0].MatchOnServer()!.GameId, games[1].MatchOnServer()!.GameId);
        Assert.Equal(["N", "W"], games.Select(game => game.MatchOnServer()!.Seat).Order());
        Assert.Contains("Discard", moves);
    }

    [Theory]
    [InlineData("gin", true)]
    [InlineData("knock", true)]
    [InlineData("undercut", false)]
    [InlineData("opponent-gin", false)]
    [InlineData("opponent-knock", false)]
    [InlineData("jokers", true)]
    public void ARoundEndsWithAKnockAndTheNextIsDealt(string deal, bool playerScores)
    {
        Tables.Prepare(deal);
        var game = SitDownAlone(deal == "jokers" ? TestTables.Jokers : TestTables.Endless);
        world.RunUntil(() => game.MatchOnServer()?.State >= MatchState.BetweenRounds, gameSeconds: 60);
        Assert.Equal((playerScores, !playerScores), (game.MatchOnServer()!.Score > 0, game.MatchOnServer()!.OpponentScore > 0));
        Assert.Equal(!deal.StartsWith("opponent", StringComparison.Ordinal), moves.Contains("Knock"));
        if (game.MatchOnServer()!.State != MatchState.GameOver)
            world.RunUntil(() => RoundOf(game) == 2 && GameController.Instance.currentTable!.IsPlayerTurn);
    }

    [Theory]
    [InlineData("passes", "W", "Pass Draw Discard")]
    [InlineData("passes", "N", "Pass Draw Discard")]
    [InlineData("draw-discard", "W", "Pass Draw Discard")]
    [InlineData("pickup-discard", "N", "Draw Discard")]
    public void TheFirstTurnsGoAsDealt(string deal, string seat, string expected)
    {
        Tables.Prepare(deal);
        world.Backend.Get<Matchmaking>().PlayerSeat = seat;
        var game = SitDownAlone(TestTables.Regular);
        world.RunUntil(() => moves.Contains("Discard"));
        Assert.Equal((expected, seat), (string.Join(' ', moves), game.MatchOnServer()!.Seat));
    }

    [Fact]
    public void TheServerPlaysForARobotThatWaitsUntilTheDeckRunsOut()
    {
        Tables.Prepare("empty-deck");
        var game = LogIn("ann");
        var robot = SitDown(game, game.FetchTable(TestTables.Regular));
        robot.Strategy = _ => null;
        world.RunUntil(() => game.MatchOnServer()?.DeckCount < 26 && IsQuietOwnTurn(), gameSeconds: 300);
        Assert.Null(game.DifferenceFromServer());
        robot.Strategy = _ => new(Move.DrawDiscard);
        world.RunUntil(() => RoundOf(game) == 2, gameSeconds: 300);
        Assert.Equal((0, 0), (game.MatchOnServer()!.Score, game.MatchOnServer()!.OpponentScore));
    }

    [Fact]
    public void ARefusedMoveIsLoggedAndChangesNothingOnTheServer()
    {
        Tables.Prepare("refused-move");
        var game = LogIn("ann");
        SitDown(game, game.FetchTable(TestTables.Regular)).Strategy = table => table.State == RummyGameState.PlayerPass ? new(Move.Pass) : null;
        world.RunUntil(() => GameController.Instance.currentTable?.State == RummyGameState.PlayerTurnDraw);
        // The table itself would not let the player take a card that both have passed.
        GameController.Instance.SendPickUpCardFromDiscardPile();
        world.Run(.2);
        Assert.Contains("response status received", Assert.Single(game.Host.TakeErrors()).Text);
        Assert.Equal(("0S", 20), (game.MatchOnServer()!.Pile, game.MatchOnServer()!.Hand.Length));
    }

    private static bool IsQuietOwnTurn() => GameController.Instance.currentTable is { IsPlayerTurn: true } && BaseTableAnimationView.Instance!.IsAtRest
        && !GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);

    private static int? RoundOf(TestGame game) => game.Do(() => GameController.Instance.currentTable?.GetRoundNumber());

    private TestGame LogIn(string device)
    {
        var game = world.Join(device);
        game.LogIn();
        SampleLesson.PutBehind(game);
        return game;
    }

    private TestGame SitDownAlone(TableOffer table)
    {
        var game = LogIn("ann");
        SitDown(game, game.FetchTable(table));
        return game;
    }

    private GinRobot SitDown(TestGame game, RummySitAndGoMatch match)
    {
        var robot = GinRobot.SitDown(game, match);
        robot.Strategy = table =>
        {
            // An error here is logged by the robot's host, which fails the test.
            Assert.Null(game.DifferenceFromServer());
            var move = GinStrategy.Choose(table);
            moves.Add($"{move?.Kind}");
            return move;
        };
        return robot;
    }
}
