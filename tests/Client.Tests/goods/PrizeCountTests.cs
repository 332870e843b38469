/*
 * Runs a whole client against a local server and puts a match, another login or a lost answer
 * between the claim of a prize and its collection. Claim or the album starts each claim, while a
 * fault added beforehand holds the answer back or drops it. The world's clock moves only as the
 * tests run it, so the order of answer, scene change and login is fixed by the seconds given. Each
 * test ends by asking for DifferenceInBalances, where null means that client and server hold the
 * same.
 */
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Gallery.missions;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.utils;

namespace Client.Tests;

/// <summary>A prize may be seen long after the answer that has brought it. Whatever lies in between, the player has what the server says.</summary>
public sealed class PrizeCountTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);
    private readonly TestGame game;

    public PrizeCountTests()
    {
        // Set before the launch, because RunToLobby already plays the first login and the lobby's
        // start under it.
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
    }

    private static LobbyController Lobby => LobbyController.Instance;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    /// <summary>
    /// A chest shows its prize in an overlay and a daily challenge in a popup. Both are asked, so
    /// the tests can wait for a prize without knowing its kind.
    /// </summary>
    private static bool IsPrizeShown =>
        OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() != null || PopupManager.Instance.GetOpenPopup is AdHocMissionClaimPopup;

    public void Dispose() => world.Dispose();

    [Theory]
    // The second chest holds a pack, the third one a voucher.
    [InlineData("chest", 1, false)]
    [InlineData("chest", 2, true)]
    [InlineData("daily challenge", 3, false)]
    public void APrizeThatIsSeenAfterAMatchIsCountedOnce(string prize, int place, bool logsInBefore)
    {
        // The fault has to be in place before Claim presses the button. With After set, it is the
        // answer that comes late, not the work of the server.
        world.Faults.Add(Fault.Delay(Target.Command(prize == "chest" ? "topicalactivity/collectStagePrizes" : "claimChallengePrize"), 8) with { After = true });
        Claim(prize, place);
        Lobby.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("111"));
        world.RunUntil(() => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Game, IsLoading: false }, 10);
        // The delay of 8 seconds started at the press, before the table was joined, so these 8
        // seconds outlast it. The answer thus arrives while the game scene is open, where no prize
        // may appear and no claim may stay marked as running.
        world.Run(8);
        Assert.Equal((false, false), (IsPrizeShown, Events.isCurrentlyCollecting));

        GameController.Instance.SendQuitGameCommand();
        world.Run(2);
        GameController.Instance.GoToLobby(Lobby.OnBackToLobbyAfterGame);
        if (logsInBefore)
        {
            // The login for a timed-out session is called only when the lobby has finished
            // loading, so the prize still waiting has to outlive a second login.
            world.RunUntil(() => Lobby.IsLobbyScene && !AsyncSceneLoader.Instance.IsLoading);
            Lobby.LoginAfterSessionTimeoutFromGameScene();
            world.Step();
            game.RunToLobby();
        }
        TakePrize();
    }

    /// <summary>Either the prize is on the screen before the login, or the login ends the claim that the server has paid. Nobody hears of a failure.</summary>
    [Theory]
    [InlineData(.5)]
    [InlineData(4)]
    public void ASignInToAnotherAccountLeavesNothingOfAPrize(double secondsOfClaim)
    {
        world.Faults.Add(Fault.Delay(Target.Command("topicalactivity/collectStagePrizes"), secondsOfClaim) with { After = true });
        Claim("chest", place: 2);
        PopupManager.Instance.RemoveAllPopups();
        Lobby.FBLogin(callback: null);
        world.Run(1);
        // Only 1 second has passed since the login was asked for. An answer after .5 seconds has
        // already put the prize on the screen, one after 4 seconds is still on its way.
        Assert.Equal(secondsOfClaim < 1, IsPrizeShown);
        var before = ModelManager.Instance.GetUser()!.GetID();
        game.Press(SampleAccounts.Veteran.Name);
        // The user's ID changes only when the other account is in, so the checks below can't pass
        // on the old account's screen.
        world.RunUntil(() => ModelManager.Instance.GetUser()!.GetID() != before);
        world.RunUntil(() => !IsPrizeShown, gameSeconds: 2);
        // Checked frame by frame, so that a prize or message that flashes up briefly is caught
        // too. The 5 seconds also reach past the 4 second delay, when a late answer would come in.
        for (var seconds = 0.0; seconds < 5; seconds += TestWorld.Frame)
        {
            world.Step();
            Assert.False(IsPrizeShown || PopupManager.Instance.GetOpenPopup is GenericMessagePopup);
        }
        Assert.Null(game.DifferenceInBalances());
        game.Host.TakeErrors();
    }

    /// <summary>An album that is read anew no longer offers the gift, and names neither gems nor vouchers.</summary>
    [Fact]
    public void APrizeOfWhichNoAnswerTellsComesWithANewLogin()
    {
        game.ChangeAlbum((_, album) =>
        {
            album.Clear();
            album.Fill(album.Plan.Sets[0], cards: 5);
            album.Gifts = new() { Kavrels = AlbumGifts.Price };
        });
        game.FetchAlbums();
        CardGamesCollectiblesController.Instance.SetShouldRefreshAlbumDataTrue();
        // The gift is opened on the server but its answer is lost, so the client can't learn from
        // it what it has won.
        world.Faults.Add(Fault.CutAfter(Target.Command("collectibles/openGift")));
        game.OpenAlbum(CardGamesCollectiblesController.StartingPage.Gift).giftView._giftItemViews[1].OpenGift();
        world.Run(40);
        // Proves that the case has really come about: the server has paid and the client doesn't
        // know it yet. Without this check the last one could pass for a gift that was never
        // opened.
        Assert.NotNull(game.DifferenceInBalances());
        world.Faults.Clear();
        PopupManager.Instance.RemoveAllPopups();
        game.OpenAlbum();
        PopupManager.Instance.RemoveAllPopups();
        // The test calls no login itself. It waits for the one that the client begins after the
        // album has been opened again.
        world.RunUntil(() => Lobby.IsLoggingIn);
        game.RunToLobby();
        world.Run(2);
        Assert.Null(game.DifferenceInBalances());
        game.Host.TakeErrors();
    }

    /// <summary>
    /// Returns right after the press without running the world, so the caller decides what happens
    /// before the answer comes. For a chest, place is the number of stages already paid; for the
    /// daily challenge it is the progress that is set.
    /// </summary>
    private void Claim(string prize, int place)
    {
        if (prize == "chest")
        {
            game.BeginEvent(points: 1_000);
            // Marks the stages below place as paid, so the next one is the chest to collect: place
            // 2 gives stages 0 and 1, which leaves the third chest.
            game.Change(running => running.Paid = [.. Enumerable.Range(0, place)]);
            game.FetchEvent();
            Events.OpenTopicalPopup(AddMode.ShowAndRemove);
        }
        else
        {
            game.SetProgress(MissionKind.Daily, place);
            CardGamesPopupManager.Instance.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);
        }
        world.Run(2);
        game.Press("Collect");
    }

    private void TakePrize()
    {
        // The condition also acts: on each check it hides whatever popup is open instead of the
        // prize, since the lobby may have others to show first. A popup that is already closing is
        // left alone, so it isn't hidden twice.
        world.RunUntil(() =>
        {
            if (!IsPrizeShown && PopupManager.Instance.GetOpenPopup is { IsClosing: false } other)
                PopupManager.Instance.HidePopup(other);
            return IsPrizeShown;
        });
        world.Run(2);
        if (PopupManager.Instance.GetOpenPopup is AdHocMissionClaimPopup)
            game.TakePrize();
        else
            game.Press("Collect");
        world.Run(4);
        Assert.Null(game.DifferenceInBalances());
    }
}
