/*
 * Checks the player profile popup, the match figures it shows and the things around it at a table,
 * such as the opponent's profile, the deck menu and its tooltip. TestWorld gives a test both the
 * client and its backend, so data is changed on one side and read on the other; LiveMatch does
 * this for a match in progress. Popups need game time to open, so showing one is followed by a Run
 * before GetOpenPopup is examined. The last test needs no popup and puts a recorder in front of
 * the game center service.
 */
using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using common.comm;
using common.controllers;
using common.controllers.achievementadaptors;
using common.models;
using Engine;
using LocalServer;
using rummy;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views.popups;

namespace Client.Tests;

public sealed class ProfileTests
{
    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    [Fact]
    public void TheFiguresFollowTheMatchesAndAnEmptyAnswerLeavesTheLevelAlone()
    {
        using var world = new TestWorld();
        world.Join().LogIn();
        var user = ModelManager.Instance.GetUser()!;
        Assert.Equal("0/0", Open().statsLoader.winLose.Content);

        // Four matches with 5 rounds won each give 20. The quit counts as a loss and breaks the
        // streak, so the best is 2 and the current one is 1. Knocks are 4 × 3 = 12 and gins 4 × 2
        // = 8, hence 60% and 40%.
        foreach (var outcome in new[] { MatchOutcome.Won, MatchOutcome.Won, MatchOutcome.Quit, MatchOutcome.Won })
            world.Backend.Visit(user.GetID(), visit => visit.EndMatch(new(outcome, "G", BuyIn: 100) { Rounds = 7, RoundsWon = 5, GinsOrHunts = 2, Knocks = 3 }));
        var profile = Open();
        var stats = profile.statsLoader;
        Text[] texts = [stats.winLose, stats.winStreak, stats.bestStreakEver, stats.roundsWon, stats.pGinKnockBig, stats.pGinKnockSmall];
        Assert.Equal(["3/1", "1", "2", "20", "60% Knocker", "40% Ginner"], texts.Select(text => text.Content));
        Assert.True(profile.flag.Node.Active);

        // A late payment may bring coins while the player looks on.
        user.Add_Coins(1_234_000 - user.GetCoins());
        Assert.EndsWith(" 1,234,000", profile.coinsBalance.Content);

        // A level that differs from a new player's, so that an empty statistics answer overwriting
        // it would be noticed.
        user.SetLevel(12, 1200, 5, updateView: false);
        world.Backend.Get<Statistics>().AreNull = true;
        Open();
        Assert.Equal(12, user.GetLevel());

        // With the kept figures gone and the request refused there is nothing to show, so the
        // loader stays visible.
        user.Stats = null;
        world.Backend.Get<Statistics>().AreRefused = true;
        Assert.True(Open().loader.Active);

        // ShowAndRemove lets the helper be called again while an earlier profile is still open.
        RummyPlayerProfilePopup Open()
        {
            Popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true);
            world.Run(.6);
            return Assert.IsType<RummyPlayerProfilePopup>(Popups.GetOpenPopup);
        }
    }

    [Theory]
    [InlineData("FR", "flags/fr")]
    [InlineData("PL", null)]
    [InlineData("", null)]
    public void TheFlagIsThatOfThePlayersSystemOrNoneAndLeavesHisPhotoFree(string region, string? flag)
    {
        using var world = new TestWorld(configure: options => options with { Region = region });
        world.Join().LogIn();
        // This mode shows the photo, which the position check at the end needs.
        ModelManager.Instance.GetUser()!.GetMAvatar()!.Mode = MAvatarModel.MAvatarMode.FacebookAndAvatar;
        Popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true);
        world.Run(.6);
        var profile = Assert.IsType<RummyPlayerProfilePopup>(Popups.GetOpenPopup);
        var shown = profile.flag;
        // A hidden flag is read as null, so a leftover picture on an inactive node does not count.
        Assert.Equal(flag, shown.Node.Active ? shown.Art : null);
        var photo = profile.m_mavatarView.m_facebookDisplaySmall;
        // Compares the flag's far edge with the photo's near edge in canvas coordinates, so that
        // the two cannot overlap vertically.
        Assert.True(photo.IsActive && shown.Node.ToCanvas(shown.Node.Size).Y < photo.ToCanvas(default).Y);
    }

    [Fact]
    public void AtATableTheOpponentHasAProfileAndTheMenuChangesTheDeck()
    {
        using var match = LiveMatch.AtOwnTurn();
        match.Plays = false;
        Popups.ShowOpponentProfile(LiveMatch.Model!.GetPlayer(1)!.User!);
        match.World.Run(.7);
        var profile = Assert.IsType<RummyPlayerProfilePopup>(Popups.GetOpenPopup);
        Assert.True(profile.statsLoader.Node.Active && profile.flag.Node.Active);
        Assert.NotEqual("0", profile.statsLoader.gamesPlayed.Content);
        // What belongs to the player's own profile is hidden for an opponent: editing, coins and
        // the deck choice.
        Assert.False(profile.editButtonOnAvatar.Active || profile.coinsBalance.Node.Active || profile.m_deckButton.Active);
        match.Game.Press("CloseButton");

        // The half second before each press gives the menu time to react to the press before it.
        // "Down" has to come three times before "Deck 1000" is pressed.
        foreach (var button in new[] { "DecksButton", "Down", "Down", "Down", "Deck 1000" })
        {
            match.World.Run(.5);
            match.Game.Press(button);
        }
        match.World.Run(.5);
        Assert.Contains("four", TableGraphicsLoader.Instance.Deck_images[0]);
        Assert.False(match.Game.Host.Root.GetBelow<InGameDecksButton>()!.IsMenuOpen);
        // The choice must reach the backend as well as the table's graphics.
        Assert.Equal("1000", match.World.Backend.Visit(LiveMatch.PlayerId, visit => Decks.PreferredBy(visit.Player)));
    }

    [Fact]
    public void TheDeckTooltipComesOnceAndAKnockClosesTheProfileButNoPopupAboveIt()
    {
        using var match = LiveMatch.AtOwnTurn();
        var button = match.Game.Host.Root.GetBelow<InGameDecksButton>()!;
        Assert.False(button.tooltip.Active);
        // Clears the stored mark that the tooltip has been shown, without which it would not come.
        ServerPlayerStateController.Instance.Set("IN_GAME_DECKS_BUTTON_SHOWN", 0);
        match.Plays = true;
        match.World.RunUntil(() => button.tooltip.IsActive);
        match.Plays = false;
        match.World.Run(3.1);
        // The tooltip has run its time and the mark is set again, so even a direct request must
        // not bring it back.
        button.ShowTooltip();
        Assert.False(button.tooltip.Active);

        Popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: false);
        match.World.Run(.6);
        var profile = Assert.IsType<RummyPlayerProfilePopup>(Popups.GetOpenPopup);
        // ShowAndKeep leaves the profile open underneath, so the knock has to remove a popup that
        // is not on top.
        Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        match.World.Run(.6);
        LiveMatch.Controller.RaiseKnockPressed();
        match.World.Run(.6);
        Assert.False(profile.IsAlive());
        Assert.Equal("Above", LiveMatch.Message);
    }

    [Fact]
    public void AMatchThatWasReallyPlayedCounts()
    {
        using var match = new LiveMatch("gin", TestTables.SingleRound);
        var before = Figures();
        match.World.RunUntil(() => LiveMatch.Model?.State == RummyGameState.EndGame, gameSeconds: 90);
        // Adding one to all five figures is right only for a won match of a single round, which
        // the "gin" script and the table provide. A loss would leave GamesWon as it was.
        Assert.Equal(before.Select(figure => figure + 1), Figures());

        // Asks the server for the figures, so the comparison does not rest on the client's own
        // copy.
        int[] Figures()
        {
            var stats = match.Game.Ask<RummyUserStats>(done =>
                RummyCommManager.Instance.RequestUserStats((_, answer) => done((RummyUserStats)answer!), LiveMatch.PlayerId));
            return [stats.GamesPlayed, stats.GamesWon, stats.CurrentWinStreak, stats.RoundsPlayed, stats.RoundsWon];
        }
    }

    [Fact]
    public void ANameChangedInTheProfileComesWithTheNextLogin()
    {
        using var world = new TestWorld();
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        Popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true);
        world.Run(.6);
        var profile = Assert.IsType<RummyPlayerProfilePopup>(Popups.GetOpenPopup);
        game.Host.Click(profile.m_nameButton.Node);
        world.Run(.5);
        profile.m_nameEditToolTip.m_inputText.Text = "Annelies";
        profile.m_nameEditToolTip.AcceptClicked();
        world.Run(.5);
        Assert.Equal("Annelies", profile.clientName.Content);
        // A second login of the same game reads the user anew, which shows that the name was
        // stored by the server and not only in the popup.
        game.LogIn();
        Assert.Equal("Annelies", ModelManager.Instance.GetUser()!.Nickname);
    }

    [Fact]
    public void TheGameCenterHearsOfProgressOnlyAfterTheSignIn()
    {
        using var world = new TestWorld();
        var game = world.Join();
        var center = GameCentersManager.instance;
        var heard = new HeardProgress(center.Service);
        // Must be in place before the first report, or the absence of "early" would prove nothing.
        center.Service = heard;
        Report("early", total: 4);
        Assert.True(game.Ask<bool>(center.Login));
        Report("wins", total: 4);
        // A total of zero has no percentage, so nothing is reported. For "wins" the counter of 3
        // out of 4 gives 75.
        Report("empty", total: 0);
        Assert.Equal([("wins", 75.0)], heard.Reports);
        world.Run(.2);

        static void Report(string id, int total) =>
            new AndroidAchievementsAdaptor().UpdateAchievement(new(1, 1, id, "", 0, AchievementType.Accumulative, total, "", "", id) { Counter = 3 });
    }

    /// <summary>
    /// Notes the reports and passes everything on to the real service, so that signing in works as
    /// it does without the recorder.
    /// </summary>
    private sealed class HeardProgress(platform.IGameCenter real) : platform.IGameCenter
    {
        public List<(string, double)> Reports { get; } = [];

        public string? UserName => real.UserName;

        public void Authenticate(Action<bool> done) => real.Authenticate(done);

        public void ShowAchievements() => real.ShowAchievements();

        public void ReportProgress(string achievementId, double percent)
        {
            Reports.Add((achievementId, percent));
            real.ReportProgress(achievementId, percent);
        }
    }
}
