/*
 * Plays avatar and deck changes through the lobby as a user would, with sign-ins, popups and
 * button presses, against a simulated backend. Each test prepares the backend, calls Launch to
 * reach a lobby without popups, and then works through Press and the controllers. Popups and
 * Player read the singletons afresh at each use, so after a sign-in they give the current
 * account's objects. Game time passes only through the helpers and the world, so a check has to
 * follow enough of it.
 */
using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.facebook;
using common.ims.views;
using Engine;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.views;
using rummy.views.popups;
using static common.models.MAvatarModel;

namespace Client.Tests;

/// <summary>The avatar and the deck through the real login and lobby.</summary>
public sealed class LooksInLobbyTests : IDisposable
{
    private readonly TestWorld world = new();
    /// <summary>
    /// Stays null until Launch, which each test calls before it uses a helper that touches the
    /// game.
    /// </summary>
    private TestGame game = null!;

    /// <summary>
    /// Set before Launch, so that the client finds it in place when it logs in.
    /// </summary>
    public LooksInLobbyTests() => world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    private static User Player => ModelManager.Instance.GetUser()!;

    public void Dispose() => world.Dispose();

    [Fact]
    public void TheCounterAndTheDeckFollowTheAccountAndASignInOffersTheSocialPicture()
    {
        Launch("newcomer");
        DeckController.Instance.LoadDeck(new() { ID = Decks.Coloured }, deckId => DeckController.Instance.LoadDeckCompleted(deckId));
        AssertCounterFollows();

        LobbyController.Instance.FBLogin(callback: null);
        Press(SampleAccounts.Veteran.Name);
        Settle();
        AssertCounterFollows();

        Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        Press("MenuButton", "BothMode", "Random", "Apply");
        // The applied look must carry the ID of the account just connected, since the photo is
        // found by it.
        Assert.Equal((MAvatarMode.FacebookAndAvatar, FacebookController.Instance.UserFacebookData!.user_id), (Player.GetMAvatar()!.Mode, Player.GetMAvatar()!.FB_ID));

        LobbyController.Instance.FBLogOut(logoutCallback: null);
        Settle();
        Assert.Equal(Decks.Coloured, DeckController.Instance.lastLoadedDeckID);
        // The ID alone would not show which pictures are loaded, so the name of the first one is
        // checked too.
        Assert.Contains("four", TableGraphicsLoader.Instance.Deck_images[0]);
    }

    [Fact]
    public void APhotoCanBeTakenOffAfterTheSignOutAndTheOfferToConnectSavesWhatWasChanged()
    {
        Launch("newcomer");
        LobbyController.Instance.FBLogin(callback: null);
        Press(SampleAccounts.Social[0].Name);
        Settle();
        Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        Press("MenuButton", "PhotoMode", "Apply");
        LobbyController.Instance.FBLogOut(logoutCallback: null);
        Settle();
        // Signing out leaves the photo mode in place; the user has to be able to leave it in the
        // editor without a connected account.
        Assert.Equal(MAvatarMode.Facebook, Player.GetMAvatar()!.Mode);
        Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        Press("MenuButton", "AvatarMode", "MenuButton", "Apply");
        Assert.Equal(MAvatarMode.Avatar, Player.GetMAvatar()!.Mode);

        LobbyController.Instance.GoogleLogin(success => LobbyController.Instance.ContinueLogin(), showWaitIndication: true);
        Press(SampleAccounts.Google[0].Name);
        Settle();
        Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        Press("Random");
        // Read before Connect, while the random look exists only in the editor's temporary model;
        // afterwards the player's saved avatar is compared with it.
        var look = MAvatarController.Instance.TempAvatarModel.Outfit!.ID;
        Press("MenuButton", "Connect", "Save");

        Assert.Equal(look, Player.GetMAvatar()!.Outfit!.ID);
        Assert.True(Assert.IsType<RummySettingsPopup>(Popups.GetOpenPopup).m_facebook_button.Interactable);
    }

    [Fact]
    public void TheFeaturedTabShowsItsBannerAndMinimisingAppliesTheChosenDeckAndBringsAReminder()
    {
        var reminders = new List<string>();
        world.Backend.Get<Messages>().Sample = "banner-avatar-creator";
        world.Backend.Get<Reminders>().AreOn = true;
        Launch(SamplePlayer.Device, platform => platform with { ShowNotification = (header, _) => reminders.Add(header) });
        var creator = Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        // Leaving the featured tab and coming back shows that the banner survives a change of tab.
        Press("FeaturedTab", "HairTab", "FeaturedTab");
        Assert.Contains(creator.Node.GetBelow<BannerSlot>()!.Node.AllBelow<Picture>(onlyActive: true), picture => picture.Art != null);
        Press("CloseButton");

        Popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true);
        world.Run(1);
        var profile = Assert.IsType<RummyPlayerProfilePopup>(Popups.GetOpenPopup);
        game.Host.Click(profile.m_deckButton);
        world.Run(1.5);
        var selection = Assert.IsType<CardDeckSelectionPopup>(Popups.GetOpenPopup);
        game.Host.Click(selection.m_container.Children[1].Get<CardDeckSelectionItem>()!.selectButton);
        // The deck is only selected, with no button pressed to confirm it. Going to the background
        // must close the popup and save the choice, which the last assertion reads from the
        // backend.
        game.Host.SetMinimised(true);
        world.Step();
        world.Skip(TimeSpan.FromSeconds(11));
        Assert.Single(reminders);
        game.Host.SetMinimised(false);
        world.Run(1);
        Assert.False(selection.IsAlive());
        Assert.Equal(Decks.Coloured, world.Backend.Visit(Player.GetID(), visit => Decks.PreferredBy(visit.Player)));
    }

    private void AssertCounterFollows()
    {
        var button = game.Host.Root.AllBelow<GenericLobbyButtonView>().Single(view => LobbyRun.TextsOf(view.Node).Contains("Avatar"));
        // A hidden badge is left out of the search, so an empty string means that no counter is
        // shown.
        string Counter() => button.Node.AllBelow<Badge>(onlyActive: true).FirstOrDefault()?.Text ?? "";
        MAvatarController.Instance.UserLeveledUp(1, 4);
        Assert.Equal($"{Player.GetMAvatar()!.NewItemCount}", Counter());
        var creator = Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        world.Run(.7);
        // Items stop counting as new once their category has been shown, so visiting each one must
        // clear the counter.
        foreach (var type in Enum.GetValues<ItemType>().Where(type => type != ItemType.None))
            creator.m_mainContent.SelectCategoryToShow(type);
        Press("CloseButton");
        world.Run(.5);
        Assert.Equal("", Counter());
    }

    private void Launch(string device, Func<platform.Platform, platform.Platform>? configure = null)
    {
        game = world.Launch(device, configure: configure).RunToLobby();
        Settle();
    }

    private void Settle()
    {
        // Runs 50 steps of .1, five seconds, before clearing: popups that open by themselves in
        // that time would otherwise cover the buttons a test presses next.
        for (var step = 0; step < 50; step++)
            world.Step(.1);
        Popups.RemoveAllPopups();
    }

    private void Press(params string[] buttons)
    {
        foreach (var button in buttons)
        {
            // The pause comes before each press, giving the previous one time to open its popup or
            // menu; four buttons take 4 × .7 + .5 = 3.3 seconds.
            world.Run(.7);
            game.Press(button);
        }
        world.Run(.5);
    }
}
