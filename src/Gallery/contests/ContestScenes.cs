/*
 * Shows the contest popups, the hats and the panel at a table, each in a scene whose steps bring
 * about one state after another. Some scenes take their contests from the test server, which
 * Prepare has to bring into the right state before Build runs. Others use SampleContests and hand
 * the data to the views or the panel themselves. The scenes at a played table let their base class
 * build the table first and then act on the panel that it brings.
 */
using cardGames;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.contests;

/// <summary>A scene of the sample player, with the server's contests and the wardrobe.</summary>
public abstract class ContestScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        game.LoadWardrobe();
    }
}

public sealed class ContestsPopupViewScene : ContestScene
{
    /// <summary>
    /// The base logs in first, because the user's ID is needed to play a match on the server. The
    /// win is entered there behind the game's back, so a second login follows to bring the client
    /// up to date.
    /// </summary>
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        var backend = game.World.Backend;
        backend.Get<Contests>().EndIn(600);
        backend.Visit(game.Do(() => ModelManager.Instance.GetUser()!.GetID()), visit => visit.EndMatch(new(MatchOutcome.Won, visit.Brand.Game(), BuyIn: 1_000)));
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        // The steps look into these lists only when they are pressed. They need at least one
        // ongoing and one future contest, so the step that empties the lists comes last.
        var lists = ModelManager.Instance.ContestsLists;
        var popup = CardGamesPopupManager.Instance.ShowContestsPopup(AddMode.ShowAndRemove, close_delegate: null);
        stage.Step("Completed contests", () => popup.Node.GetBelow<ContestsGroupView>()!.btn_ExpandOrShrink());
        stage.Step("Which tables", () => popup.Node.GetBelow<InfoBubbleContainer>(onlyActive: true)!.Button_clicked());
        stage.Step("Leaderboard", () => ContestsController.Instance.ShowContestLeaderboardPopup(lists.OngoingContests[0]));
        // This step and the next work on the leaderboard that the step before them has opened.
        stage.Step("Paytable", () => popup.m_leaderboard.m_paytable_view.BT_Expand_or_shrink_paytable());
        stage.Step("The last places", () => popup.m_leaderboard.m_scroll_rect.Position = new(0, 1));
        stage.Step("Nobody", () => ContestsController.Instance.ShowContestLeaderboardPopup(lists.FutureContests[0]));
        stage.Step("Rules", popup.Button_InfoClicked);
        stage.Step("More rules", () => popup.Node.GetBelow<ContestInfoPopup>()!.Button_Clicked());
        stage.Step("No contests", () =>
        {
            // The event is raised by hand after the clearing, so that listeners find the lists
            // already empty.
            lists.Clear();
            lists.FireContestsDataChangedEvent();
        });
    }
}

public sealed class ContestLeaderboardPopupScene : ContestScene
{
    public override void Build(Stage stage)
    {
        var contest = SampleContests.Live();
        contest.Contest_players = SampleContests.Players(86, ownRank: 12);
        // The keys are player IDs: SampleContests gives a rival the negative of his rank and the
        // player 1001. So -3 is the rival in third place, and 1001 is the player at rank 12.
        ContestsController.SetPlayersRanksMovement(new() { [-3] = 5, [-4] = 6, [-5] = 3, [1001] = 20 }, contest.Contest_players, newIsUp: false);
        var popup = stage.Open<ContestLeaderboardPopup>();
        // The contest is set before the popup is added, so the data is there when it is shown.
        popup.Contest = contest;
        PopupManager.Instance.AddPopup(popup.Node, AddMode.ShowAndRemove);
    }
}

public sealed class ContestWinPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var contests = ContestsController.Instance;
        // The popup is given the list as the controller holds it, so the contest has to be set
        // there first.
        contests.SetContestsToClaim([new(Contest_id: 412, Contest_coins_prize: 14_550, Contest_rank: 1)]);
        var popup = CardGamesPopupManager.Instance.ShowContestsWinPopup(contests.ContestsToClaim, AddMode.ShowAndRemove, popupClosedDelegate: null);
        // The prizes fit the pool of 48,500 in SampleContests.Live: 30 percent is 14,550 for the
        // first, 20 percent 9,700 for the second, 12 percent 5,820 for the third.
        stage.Step("Second", () => popup.SetGraphicsAndPlayAnim(2, 9_700));
        stage.Step("Third", () => popup.SetGraphicsAndPlayAnim(3, 5_820));
        stage.Step("In the money", () => popup.SetGraphicsAndPlayAnim(111, 2_910));
    }
}

public sealed class ContestsUnlockPopupScene : GalleryScene
{
    public override void Build(Stage stage) => CardGamesPopupManager.Instance.ShowContestsUnlockPopup(AddMode.ShowAndRemove, close_delegate: null);
}

/// <summary>A hat with a rank and one without, below the header.</summary>
public sealed class ContestHatScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var ranked = SampleContests.Live();
        ContestsController.Instance.SetContestsToClaim([new(410, 2_910, 7), new(411, 5_820, 3)]);
        var header = stage.Open<ContestHeaderView>();
        header.Node.Y = -160;
        header.SetData(ranked);
        // The header and the left hat share one contest object, so the step below changes the data
        // of both. The right hat has its own contest with rank 0, which stays as it is.
        foreach (var (x, contest) in new[] { (-200, ranked), (200, SampleContests.Live(id: 413, rank: 0, pool: 1_264_000)) })
        {
            var hat = stage.Open("ContestHat").Get<ContestHatView>()!;
            hat.Node.X = x;
            hat.InitAndLink(contest);
        }
        stage.Step("A better rank", () => ranked.UpdateDynamicData(curr_jackpot_value: 52_000, rank: 9, total_players: 90));
    }
}

/// <summary>The panel at a table: its pages, and every placement.</summary>
public sealed class ContestPanelScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        // The table has to stand before the panel's instance is read.
        new SampleTable(stage.Root).Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        var panel = ContestPanelController.Instance!;
        var view = panel.Contest_panel_view;
        Open(rank: 12);
        stage.Step("Top three", view.TOP3Clicked);
        stage.Step("Prizes", view.OpenPaytableClicked);
        stage.Step("Info", view.InfoClicked);
        stage.Step("Closed", panel.ClosePanel);
        stage.Step("Before the first match", () => Open(rank: 0));
        stage.Step("Among the best", () => Open(rank: 2));
        stage.Step("Last", () => Open(rank: 86));
        // Each step keeps its own ranks, number of players and clip, as the loop variables are new
        // in every round. The clip only gives the step its name; which clip plays is left to the
        // panel.
        foreach (var (startRank, rank, players, clip) in SampleContests.Placements)
            stage.Step(clip.Replace('_', ' '), () => SampleContests.PlayPlacement(panel, startRank, rank, players));

        void Open(int rank)
        {
            // Contests from the step before are cleared, and each call makes a new one, so no rank
            // carries over. With rank 0 the rows around the player are empty. The panel is opened
            // only after it has its data.
            ModelManager.Instance.ContestsLists.ClearActiveContests();
            panel.OnGameStarted(SampleContests.Live().At(rank), animateRanking: false, SubVariant.Regular);
            view.SetOpenPanel(true);
        }
    }
}

/// <summary>The panel at a table that the server plays.</summary>
public abstract class ContestAtTableScene(TableOffer offer) : PlayedTableScene(offer)
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // The instance is looked up when the step is pressed, not while the scene is built. The
        // contest is a sample at rank 12, not one of the server's.
        stage.Step("The tab", () => ContestPanelController.Instance!.OnEndRound(SampleContests.Live().At(rank: 12)));
        stage.Step("The panel", () => ContestPanelController.Instance!.Contest_panel_view.BT_ShowContestPanel());
    }
}

public sealed class ContestAtContractScene() : ContestAtTableScene(TestTables.Classic)
{
    public override string Brand => "brisko";
}

public sealed class ContestAtTilesScene() : ContestAtTableScene(TestTables.Tiles)
{
    public override string Brand => "tessora";
}

/// <summary>A Gin match that counts for the short contest. Who quits it has entered.</summary>
public sealed class PlayForAContestScene() : PlayedTableScene(Rooms.Tables.First(table => table is { Game: "G", BuyIn: 2_500 }))
{
    public override string Brand => "kavrels";

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Quit", () =>
        {
            // Quitting is answered later, so the step counts as complete only when the panel is on
            // its Entering page and an animation whose state begins with "Entering" has run to its
            // end. While there is no panel, the condition is simply false.
            GameController.Instance.SendQuitGameCommand();
            stage.IsComplete = () =>
                ContestPanelController.Instance?.Contest_panel_view is { Page: ContestPanelView.Pages.Entering } view
                && view.Anim.Progress >= 1 && view.Anim.State!.StartsWith("Entering");
        });
    }
}
