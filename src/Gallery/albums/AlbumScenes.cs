/*
 * Shows the card albums in the gallery: the album itself, its packs, gifts and wild cards, an
 * earlier album, the archive, the introduction for a new player and the overlay at the table.
 * Scenes derived from AlbumsScene log in with albums, open the lobby and lay the album popup over
 * it at the page they choose; their steps then drive the live screen through SampleAlbums.Screen.
 * That screen is usable only once its Model is there, which is why completeness and several steps
 * wait for it. Many steps build on the state that the step before has left.
 */
using cardGames;
using cardGames.collectibles.views;
using cardGames.comm;
using cardGames.views;
using common;
using common.collectibles;
using common.utils;
using Gallery.rewards;
using Gallery.table;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using static cardGames.collectibles.controllers.CardGamesCollectiblesController;

namespace Gallery.albums;

/// <summary>The lobby of the sample player, with her album over it.</summary>
public abstract class AlbumsScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    protected virtual StartingPage Page => StartingPage.Main;

    /// <summary>
    /// Null until the album popup has made its screen, so only steps that run after that may use
    /// it.
    /// </summary>
    protected static CollectiblesView Screen => SampleAlbums.Screen!;

    public override void Prepare(TestGame game) => game.LogInWithAlbums();

    public override void Build(Stage stage)
    {
        // The lobby comes first, so that the popup lies over it.
        SampleLobby.OpenOnStore(stage.Root);
        Instance.ShowAlbumPopup(AddMode.ShowAndRemove, Page);
        stage.IsComplete = () => SampleAlbums.Screen is { Model: not null };
    }
}

public sealed class AlbumScene : AlbumsScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Locked sets", () =>
        {
            // Changes the very model that the screen shows, so the view must be updated by hand.
            // The 8 stays in place for the steps that follow.
            Screen.Model!.numberOfSets = 8;
            Screen.albumView.UpdateView(wildcard: null, wildcardIndex: 0);
        });
        stage.Step("Packs wait", () => Screen.packsBtnView.SetToolTip());
        stage.Step("A wild card is converted", () =>
        {
            Screen.packsBtnView.Button_HideTooltip();
            Screen.giftsBtnView.ShowTooltip();
        });
        stage.Step("A set", () => Screen.OpenSetView(Screen.Model!.sets[6], wildcard: null, wildcardIndex: 0));
        stage.Step("The next set", () => Screen.setView.OpenNextPage());
        stage.Step("Information", () => Screen.OnInfoClick());
        stage.Step("A set is complete", () => Screen.OpenCompletedView(orderId: 8, id: 8, isSet: true, prize: 3_300));
        // Sets and albums share this view: with isSet false, the id is the album's.
        stage.Step("The album is complete", () => Screen.OpenCompletedView(orderId: 0, id: Screen.Model!.id, isSet: false, prize: 50_000));
    }
}

/// <summary>The album that the sample player has taken up after the season's.</summary>
public sealed class EarlierAlbumScene : AlbumsScene
{
    public override void Prepare(TestGame game)
    {
        // The season's album is filled, album 2 is asked for, and then four cards go into a second
        // set, the one that Build opens as sets[1]. Fetching comes last, so that it brings all
        // these changes to the client.
        game.LogInWithAlbums();
        game.ChangeAlbum((_, album) => album.Fill());
        game.Ask<bool>(answer => CommManagerJava.Instance.GetAssignReactivatedAlbum(albumId: 2, (success, _, _) => answer(success)));
        game.ChangeAlbum((_, album) => album.Fill(album.Plan.Sets[1], cards: 4));
        game.FetchAlbums();
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("A set", () => Screen.OpenSetView(Screen.Model!.sets[1], wildcard: null, wildcardIndex: 0));
    }
}

public sealed class AlbumPacksScene : AlbumsScene
{
    protected override StartingPage Page => StartingPage.Inventory;

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Open a pack", () => Open(stage, seconds: 2));
        stage.Step("The cards", () => Open(stage, seconds: 4));
        stage.Step("They fly away", () => stage.Host.Run(4.5));
    }

    private static void Open(Stage stage, double seconds)
    {
        // Clicks only when no pack is opening. After "Open a pack" the next step therefore lets
        // the same animation run on, to 2 + 4 = 6 seconds, and "They fly away" to 10.5; run while
        // nothing is opening, it starts a pack itself.
        if (!Screen.packsView.InOpeningAnimation)
            Screen.packsView._packViews[1].OnClick();
        stage.Host.Run(seconds);
    }
}

public sealed class AlbumGiftsScene : AlbumsScene
{
    protected override StartingPage Page => StartingPage.Gift;

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Choose a gift", () =>
        {
            // The gift must be open before the next step can collect it, so time passes here until
            // its animation has got going.
            Screen.giftView._giftItemViews[1].OpenGift();
            stage.Host.Run(3);
        });
        stage.Step("Collect it", () =>
        {
            Screen.giftView.OnCollectClick();
            stage.Host.Run(2);
        });
        // Plays the overlay directly with fixed pictures and level, without the player reaching
        // that level.
        stage.Step("The next level", () => Screen.giftView._giftLevelUpOverlay.InitAndPlay("gift-4-2-lid", "gift-4-2-box", 4, Screen.giftView));
    }
}

/// <summary>The album with the id 1 has a page of its own for its gifts.</summary>
public sealed class GiftsOfFirstAlbumScene : AlbumsScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Its gifts", () => Show(album => album.cooldownEndDate = 0));
        stage.Step("The pause", () => Show(album => album.cooldownEndDate = DateUtils.UnixTimestamp() + 3_000));
        // Both values are set, because the step before may have left the pause 3 000 seconds
        // ahead.
        stage.Step("Too few duplicates", () => Show(album => (album.cooldownEndDate, album.disposedKavrels) = (0, 12)));

        void Show(Action<CollectiblesAlbumModel> change)
        {
            // The model must be there before it is changed, and the view is opened last, so that
            // it is built from the changed values. The id becomes 1 because that alone leads to
            // the page shown here.
            stage.Game.World.RunUntil(() => SampleAlbums.Screen is { Model: not null });
            Screen.Model!.id = 1;
            change(Screen.Model);
            Screen.OpenGiftView();
        }
    }
}

public sealed class AlbumWildCardsScene : AlbumsScene
{
    protected override StartingPage Page => StartingPage.WildCard;

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Choose a place", () => Screen.wildcardView.m_wildCardItem[1].ButtonClick());
        // Hands on the screen's own wild card and index, where the other scenes pass null and 0.
        // The swap steps need the set view opened this way.
        stage.Step("A set", () => Screen.OpenSetView(Screen.Model!.sets[6], Screen.wildcard, Screen.wildcardIndex));
        stage.Step("Swap it?", () => Screen.setView.cardViews[8].OnSwapWithWildClick());
        stage.Step("Swap", () =>
        {
            Screen.setView.wildcardSwapConfirmPopup.Button_OnWildConfirmSwap();
            stage.Host.Run(2);
        });
    }
}

/// <summary>What a table says on the turn that brings a pack.</summary>
public sealed class CollectibleDeckOverlayScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        new SampleTable(stage.Root, SampleEnd.KavrelsMatch()).Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        Show("A pack", rarity: 3);
        Show("With bonus cards", rarity: 5, hasBonusCards: true);
        Show("Improved", rarity: 3, upgrade: 1);
        Show("A wild card", rarity: 102);

        // Adds one step per call. Earlier overlays are hidden first, so each step shows just its
        // own, and a second passes for it to appear.
        void Show(string name, int rarity, bool hasBonusCards = false, int upgrade = 0) => stage.Step(name, () =>
        {
            RummyOverlaysManager.Instance.HideAllOverlays();
            RummyOverlaysManager.Instance.ShowCollectibleDeckOverlay(rarity, hasBonusCards, upgrade, overlayClosedDelegate: null);
            stage.Host.Run(1);
        });
    }
}

/// <summary>A lobby with the announcement of the albums, and what follows it.</summary>
public sealed class AlbumIntroductionScene : GalleryScene
{
    public override string Player => "newcomer";

    public override void Prepare(TestGame game)
    {
        game.LogInWithAlbums();
        // The level changes on the server between two logins; the second brings it to the client.
        game.ChangeAlbum((visit, _) => visit.Player.Level = 13);
        game.LogInWithAlbums();
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        CardGamesPopupManager.Instance.ShowCollectiblesUnlockedPopup(AddMode.ShowAndRemove, close_delegate: null);
        stage.Step("The button", () =>
        {
            // The announcement has to go before the lobby's introduction takes its place.
            PopupManager.Instance.RemovePopups();
            CardGamesPopupManager.Instance.ShowCollectiblesLobbyFTUE(AddMode.ShowAndRemove, close_delegate: null);
        });
        stage.Step("First steps", () =>
        {
            OverlaysManager.Instance.EndScene();
            Instance.ShowAlbumPopup(AddMode.ShowAndRemove, StartingPage.Main);
            // Set only here, since no album screen is open before this step and the condition
            // couldn't be met.
            stage.IsComplete = () => SampleAlbums.Screen is { Model: not null };
        });
        stage.Step("Packs", () => NextStep(stage));
        stage.Step("Open a pack", () => NextStep(stage));
    }

    private static void NextStep(Stage stage)
    {
        // Needs "First steps" to have opened the album, or there is no screen to wait for. The
        // extra second lets the introduction settle before it moves on.
        stage.Game.World.RunUntil(() => SampleAlbums.Screen is { Model: not null });
        stage.Host.Run(1);
        SampleAlbums.Screen!.FTUElayer!.Get<CollectiblesFTUE>()!.PlayNextStep();
    }
}

/// <summary>The albums that can be taken up again, in their three colours, and an archive of seven.</summary>
public sealed class AlbumArchiveScene : AlbumsScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Earlier albums", () =>
        {
            stage.Game.World.RunUntil(() => SampleAlbums.Screen is { Model: not null });
            // Put into the model before the view is switched on and initialised from the
            // controller.
            Instance.Basecontroller.collectiblesModel.reactivationAlbums = [Sample(1, sets: 4), Sample(2, sets: 8), Sample(3, sets: 16, state: "A")];
            Screen.reactivation!.Node.Active = true;
            Screen.reactivation.Init(Instance.Basecontroller, Screen);
        });
        stage.Step("Archive", () =>
        {
            // Replaces the base's condition, as what counts now is a popup and not the album's
            // model.
            stage.IsComplete = () => PopupManager.Instance.IsPopupShown;
            CardGamesPopupManager.Instance.ShowAlbumsArchive();
        });
        stage.Step("Seven albums", () =>
        {
            stage.IsComplete = () => PopupManager.Instance.IsPopupShown;
            var popup = stage.Host.Templates.Open<AlbumsArchivePopup>(stage.Root);
            // Fills the popup before it is added. Of the ids 1 to 7 only 4 gets the state "I"; the
            // others get "R" and so an end date of 0.
            popup.ShowAlbums([.. Enumerable.Range(1, 7).Select(id => Sample(id, sets: 12, state: id == 4 ? "I" : "R"))]);
            PopupManager.Instance.AddPopup(popup.Node, AddMode.ShowAndRemove);
        });
    }

    /// <summary>
    /// Derives varied but repeatable albums from the id. Sample(2, sets: 8) has asset 2, 14 of 80
    /// cards and 40 000 coins; Sample(3, sets: 16) has asset 1 and, as 3 divides its id, all 160
    /// cards. Unless the state is "R", the end lies 400 000 seconds ahead, about four and a half
    /// days.
    /// </summary>
    private static CollectiblesAlbumModel Sample(int id, int sets, string state = "I") => new()
    {
        id = id,
        clientAsset = 2 - id % 2,
        albumName = id % 2 == 1 ? "Small Wonders" : "A Sea Journey",
        state = state,
        numberOfSets = sets,
        endDate = state == "R" ? 0 : DateUtils.UnixTimestamp() + 400_000,
        totalNumberOfCards = 10 * sets,
        collectedNumberOfCards = id % 3 == 0 ? 10 * sets : 7 * id,
        AlbumGoods = new() { CoinsValue = 5_000 * sets },
    };
}
