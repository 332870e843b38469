/*
 * Lays both hands open on a sample table and checks where each card ends up and how often the
 * completion callback runs. The constructor builds the table and the knock data; a test may change
 * that data, and then LayOpen starts the steps and the world is run for a fixed time. Read turns
 * one side's cards into text by their place on screen, so the expected strings describe what is
 * seen and not the model. The last test does the same for the score overlay and the ways it can
 * end.
 */
using common;
using Engine;
using Gallery.table;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Both hands are laid open and scored, and the queue of steps always goes on.</summary>
public sealed class OpenHandsTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly SampleTable table;
    /// <summary>
    /// Begun in the constructor and read by LayOpen, so a test has to change it before that call.
    /// </summary>
    private readonly MeldManager.EndGameData knock;
    /// <summary>
    /// Counts the callbacks of the steps or of the overlay: one means done once, zero that they
    /// were dropped.
    /// </summary>
    private int reports;

    public OpenHandsTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.LoadWardrobe();
        table = new(game.Host.Root);
        world.Step();
        // Comes last, as it needs the table, which is built under the running game's root and
        // stepped once before.
        knock = SampleRoundEnd.Begin(table);
    }

    private static MeldManager Manager => SampleRoundEnd.Manager;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("lay-off", "2D3D4D5D6D KHKDKC AS2C5S", "9S9D9C 5H6H7H8H AC3S", 0)]
    [InlineData("unknown meld last", "2D3D4D5D6D KHKDKC AS2C5S", "9S9D9C 5H6H7H8H AC3S", 0)]
    [InlineData("unknown card last", "2D3D4D5D6D KHKDKC AS2C5S", "9S9D9C 5H6H7H8H AC3S", 1)]
    [InlineData("no melds, gin", "3D4D5D6D KHKDKC", "5H6H7H8H9C9D9SAC2D3S", 0)]
    public void EveryCardFindsItsPlaceAndTheStepsGoOnOnce(string variation, string opponent, string player, int errors)
    {
        // No meld has the key 9, so AC stays in the deadwood beside 3S and no error is logged.
        if (variation == "unknown meld last")
            knock.PlayerAdds.Add(new(new("AC"), "9", attachToLeft: false, order: 1));
        // KS is in neither hand, so this lay-off can't be carried out: it logs one error, and the
        // steps still go on.
        if (variation == "unknown card last")
            knock.PlayerAdds.Add(new(new("KS"), "2", attachToLeft: false, order: 1));
        if (variation == "no melds, gin")
        {
            // Without melds and lay-offs the player's ten cards lie in one group, among them the
            // 2D that otherwise joins the opponent's run. The opponent has no deadwood, and Read
            // leaves out the empty group.
            knock.PlayerMelds = [];
            knock.PlayerAdds = [];
            knock.OppoDeadwood = [];
        }

        SampleRoundEnd.LayOpen(table, () => reports++);
        world.Run(9);

        // Zero would mean a stuck queue, two a step that was released twice.
        Assert.Equal(1, reports);
        Assert.Equal(opponent, Read(Manager.opponentMeldsHolder, Manager.opponentDeadwoodHolder));
        Assert.Equal(player, Read(Manager.clientMeldsHolder, Manager.clientDeadwoodHolder));
        Assert.Equal(errors, game.Host.TakeErrors().Count);
        // The cards have to lie to the right of the player's plate and must not start beyond 1700.
        var plateEdge = table.Screen.TableContentsView.Player.CanvasBounds.Right;
        Assert.All(Manager.Node.AllBelow<GamePieceView>(), card => Assert.InRange(card.Node.CanvasBounds.Left, plateEdge, 1700));

        table.Screen.ResetCards(withAnimation: true);
        // With animation the cards are still there right after the call and go while it plays.
        Assert.NotEmpty(Manager.Node.AllBelow<GamePieceView>());
        world.Run(1.5);
        Assert.Empty(Manager.Node.AllBelow<GamePieceView>());
    }

    [Theory]
    [InlineData(.5)]
    [InlineData(1.5)]
    [InlineData(3)]
    public void ARefreshEndsTheStepsWithTheirCards(double after)
    {
        // The three times stop the steps at different stages; the callback must not come
        // afterwards at any of them.
        SampleRoundEnd.LayOpen(table, () => reports++);
        world.Run(after);

        BaseTableAnimationView.Instance!.HideAndDestroyToRefresh(false);
        world.Run(8);

        Assert.Equal(0, reports);
        Assert.Empty(Manager.Node.AllBelow<GamePieceView>());
    }

    [Theory]
    [InlineData("clip", true, "30", 1)]
    [InlineData("clip", false, "5", 1)]
    [InlineData("tap", true, null, 1)]
    [InlineData("covered", true, null, 1)]
    [InlineData("deal", true, null, 0)]
    public void EveryEndOfTheScoreShowsThePointsAndClearsTheKnock(string end, bool isUndercut, string? total, int completions)
    {
        var scoresShown = 0;
        GameController.Instance.OnScoresUpdated += () => scoresShown++;
        RummyModelManager.Instance.IS_KNOCK_ACTIVE = true;
        var popups = RummyPopupManager.Instance;
        var overlay = popups.ShowGinEndRound(client_win: true, 4, 9, isGin: false, isUndercut, releaseQueue: false)!;
        overlay.OnEndRoundAnimationCompleted = () => reports++;
        // Two seconds let the clip count up to its total; the other endings interrupt it early.
        world.Run(end == "clip" ? 2 : .3);
        // The hands count 4 and 9, which gives 5, and an undercut brings it to 30.
        if (total != null)
            Assert.Equal(total, overlay.totalPoints.Content);

        if (end == "tap")
            overlay.ButtonClicked();
        if (end == "covered")
            popups.ShowAutoMessagePopup("Over it", 1, AddMode.ShowAndKeep);
        if (end == "deal")
            table.Screen.ResetTable(false);
        world.Run(5);

        // The score is reported once and the knock flag cleared for each ending, even when a new
        // deal removes the overlay and its completion never runs.
        Assert.Equal((completions, 1, false, 0), (reports, scoresShown, RummyModelManager.Instance.IS_KNOCK_ACTIVE, popups.ActivePopupCount));
    }

    /// <summary>One side's groups, each as its cards lie on screen from left to right.</summary>
    private static string Read(Node melds, DeadwoodView deadwood) => string.Join(' ', melds.Children.Append(deadwood.Node)
        .Select(group => string.Concat(group.AllBelow<GamePieceView>().OrderBy(card => card.Node.CanvasPosition.X).Select(card => card.CardModel)))
        .Where(cards => cards != ""));
}
