/*
 * Plays at a table of the local server and checks the chat, the menu, the quit questions, the back
 * key, the deck menu and the note on the multiplier. Each test gets its match from AtOwnTurn, at
 * the moment when the player is to move, and disposes of it at the end. Press clicks buttons by
 * name and gives each some time to take effect; other tests use the pointer or the Escape key
 * directly. Some set the model's state by hand to reach a situation that the server has not dealt.
 */
using cardGames;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static Client.Tests.LiveMatch;

namespace Client.Tests;

/// <summary>The chat and the menu, pressed with the pointer at a table of the real server.</summary>
public sealed class ChatAndMenuTests
{
    private static PopupBase? Popup => PopupManager.Instance.GetOpenPopup;

    [Fact]
    public void APhraseComesBackFromTheServerAndLocksTheOthersForAWhile()
    {
        using var match = AtOwnTurn();
        var chat = ChatController.Instance!;
        var said = new List<string>();
        // Raised for the player's own seat, so a phrase counts as said only when it arrives here.
        Controller.GetClientPlayer().OnChatter += (id, _) => said.Add(id);

        Press(match, "ChatButton", "Hello!");
        Press(match, "ChatButton");
        // Dimmed but still visible: the phrase just said has locked the choices.
        Assert.All(["Thanks", "Angry"], choice => Assert.InRange(OpacityOf(choice), .1f, .9f));
        // During the lock a press closes the menu and says nothing, which is why A6 directly
        // follows T1 in the list below.
        Press(match, "Angry");
        Assert.False(chat.isMenuOpen);
        match.World.Run(2.5);
        Press(match, "ChatButton");
        Assert.Equal(1, OpacityOf("Thanks"));
        Press(match, "Sleepy");
        Assert.Equal(["T1", "A6"], said);

        // The end of a match, a refresh during the lock, and a rematch.
        chat.DisableChat();
        chat.CloseAndHideChat();
        chat.EnableChatControls();
        Press(match, "ChatButton", "Thanks");
        Assert.Equal("T3", said[^1]);

        // Unknown, malformed and empty ids give null, and each logs one error. The count of three
        // also shows that nothing earlier in the test logged an error.
        Assert.All(["T7", "Tx", ""], id => Assert.Null(ChatController.GetText(id)));
        Assert.Equal(3, match.Game.Host.TakeErrors().Count);

        float OpacityOf(string choice) => match.Game.Host.FindButton(choice)!.Node.Get<Group>()!.Opacity;
    }

    /// <summary>The next deal closes whatever is open. The back key then belongs to the table again.</summary>
    [Fact]
    public void AChatThatANewRoundShutsIsClosed()
    {
        using var match = AtOwnTurn();
        Press(match, "ChatButton");
        // Closes the chat from outside, without its own button.
        PopupManager.Instance.HidePopup();
        match.World.Run(.5);
        // One press must be enough. If the chat still counted as open, the key would be spent on
        // closing it and no popup would appear.
        match.Game.Host.PressKey(KeyCode.Escape);
        match.World.Run(1);
        Assert.NotNull(Popup);
    }

    [Theory]
    [InlineData(typeof(QuestionPopup))]
    [InlineData(typeof(C4PQuitPopup))]
    [InlineData(typeof(KavrelsQuitPopup))]
    public void EachKindOfTableAsksItsQuestionAndQuitsOnlyAfterIt(Type question)
    {
        // The kind of table decides which popup asks, so the expected type selects the offer.
        var offer = question == typeof(C4PQuitPopup) ? TestTables.CoinsForPoints : TestTables.Endless;
        using var match = AtOwnTurn(question == typeof(KavrelsQuitPopup) ? TestTables.Kavrels : offer);

        Press(match, "MenuButton", "Leave table");
        Assert.IsType(question, Popup);
        Press(match, "Stay");
        // Stay closes the question and leaves the match running.
        Assert.Equal((null, false), (Popup, Controller.GameEnded));

        Press(match, "MenuButton", "Leave table", "Quit");
        match.World.RunUntil(() => Controller.GameEnded);
    }

    [Theory]
    [InlineData("time", true)]
    [InlineData("own turn", true)]
    [InlineData("cancel", false)]
    [InlineData("another popup", false)]
    public void AQuitInTheOpponentsTurnCountsDownAndAsksAtMostOnce(string end, bool asks)
    {
        using var match = AtOwnTurn();
        var table = Model!;
        var ownTurn = table.State;
        // Changes the client's model only. The server still waits for this player, so no move of
        // the opponent disturbs the countdown.
        table.CurrentPlayer = 1;
        table.State = rummy.models.RummyGameState.OppoPass;
        Press(match, "MenuButton", "Leave table");
        Assert.IsType<QuitBriskoGamePopup>(Popup);

        if (end == "own turn")
            table.State = ownTurn;
        if (end == "cancel")
            Press(match, "Cancel");
        if (end == "another popup")
            PopupManager.Instance.ShowMessagePopup("News", AddMode.ShowAndRemove);
        // Ten and a half seconds let the countdown run out; in the other cases two seconds are
        // enough for the event to show.
        match.World.Run(end == "time" ? 10.5 : 2);

        Assert.Equal(asks, Popup is QuestionPopup);
        if (asks)
            Press(match, "Stay");
        // Together both waits exceed the countdown in every case, so a second question, or one
        // after a cancel, would have appeared by now.
        match.World.Run(end == "time" ? 2 : 10);
        Assert.Equal(end == "another popup" ? nameof(MessagePopup) : null, Popup?.GetType().Name);
    }

    [Fact]
    public void TheBackKeyAsksWhetherToQuitAndThenMeansStay()
    {
        using var match = AtOwnTurn();

        // The key opens the question, then answers it with Stay, then opens it again.
        foreach (var expected in new[] { nameof(QuestionPopup), null, nameof(QuestionPopup) })
        {
            match.Game.Host.Input.KeyDown(KeyCode.Escape);
            match.World.Run(1);
            Assert.Equal((expected, false), (Popup?.GetType().Name, Controller.GameEnded));
        }
    }

    [Fact]
    public void TheQuestionBeforeAQuitOpensWithTheDoorAlone()
    {
        using var match = AtOwnTurn();
        match.Game.Host.Input.KeyDown(KeyCode.Escape);
        match.World.RunUntil(() => Popup != null);
        match.World.Step();
        // Intersect leaves out music and other sounds. Panel-open is in the list to show that it
        // is not played.
        Assert.Equal(["cues/door"], match.Game.Host.Sound.Sounds.Select(sound => sound.Clip.Name).Intersect(["cues/door", "cues/panel-open"]));
    }

    [Fact]
    public void TheNoteOnTheMultiplierLeavesWithTheBackKeyAndWithTheTurn()
    {
        using var match = AtOwnTurn(TestTables.Kavrels);
        var status = TableView.Instance!.TableContentsView.kavrelsStatus!;
        status.KavrelsButtonClicked();
        match.Game.Host.Input.KeyDown(KeyCode.Escape);
        match.World.Run(.5);
        // The key is used up by closing the note, so no question about quitting appears.
        Assert.Equal((false, null), (status.m_kavrels_status_tool_tip.Node.Active, Popup));

        status.KavrelsButtonClicked();
        match.World.Run(.5);
        Assert.True(status.m_kavrels_status_tool_tip.Node.Active);
        // The end of the turn closes the note within a single step.
        Model!.CurrentPlayer = 1;
        match.World.Step();
        Assert.False(status.m_kavrels_status_tool_tip.Node.Active);
    }

    [Fact]
    public void APressBesideTheNoteOnTheMultiplierCountsAndOneOnItsButtonClosesIt()
    {
        using var match = AtOwnTurn(TestTables.Kavrels);
        var host = match.Game.Host;
        var note = TableView.Instance!.TableContentsView.kavrelsStatus!.m_kavrels_status_tool_tip.Node;
        var button = host.FindButton("KavrelsButton")!.Node.Middle;
        foreach (var isOpen in new[] { true, false, true })
        {
            // Press and release are separate because they fall into different frames. In the
            // second round, a note that closed on the press and was switched by the release would
            // be open again.
            host.MoveTo(button);
            host.Press(button);
            match.World.Run(.1);
            host.Release(button);
            match.World.Step();
            Assert.Equal(isOpen, note.Active);
            // Keeps the rounds about half a second apart, so that each counts as a click of its
            // own. Two clicks .1 apart count as one, as the next test shows.
            match.World.Run(.4);
        }
        // The note is open after the third round. This click both closes it and draws the card,
        // which the discard state proves.
        host.Click(Surface!.PileView.GetTopCard()!.Node.Middle);
        match.World.Run(1);
        Assert.Equal((false, RummyGameState.PlayerTurnDiscard), (note.Active, Model!.State));
    }

    [Fact]
    public void ADoubleClickOpensTheNoteOnTheMultiplierAndAnotherClosesIt()
    {
        using var match = AtOwnTurn(TestTables.Kavrels);
        var note = TableView.Instance!.TableContentsView.kavrelsStatus!.m_kavrels_status_tool_tip.Node;
        foreach (var isOpen in new[] { true, false })
        {
            // The pair must switch the note once. If both clicks counted, it would end as it
            // began.
            for (var click = 0; click < 2; click++)
            {
                match.Game.Host.Click(match.Game.Host.FindButton("KavrelsButton")!.Node);
                match.World.Run(.1);
            }
            match.World.Run(1);
            Assert.Equal(isOpen, note.Active);
        }
    }

    [Fact]
    public void TheNoteOnTheMultiplierCoversNeitherThePileNorSort()
    {
        using var match = AtOwnTurn(TestTables.Kavrels);
        match.World.Run(1);
        var sort = match.Game.Host.FindButton("Sort")!.Node.CanvasBounds;
        var status = TableView.Instance!.TableContentsView.kavrelsStatus!;
        status.KavrelsButtonClicked();
        var note = status.m_kavrels_status_tool_tip.Node.CanvasBounds;
        // The note has to begin to the right of the pile's top card and end above the Sort button.
        Assert.True(note.Left > Surface!.PileView.GetTopCard()!.Node.CanvasBounds.Right);
        Assert.True(note.Bottom < sort.Top);
    }

    [Fact]
    public void TheBackKeyFirstClosesWhatIsOpen()
    {
        using var match = AtOwnTurn();
        var menu = TableView.Instance!.HeaderView.menuView.panelSlider;
        var decks = match.Game.Host.Root.GetBelow<InGameDecksButton>()!;
        Press(match, "MenuButton");
        // Each press of the key closes one open thing, and only with nothing left to close does
        // the third bring up the question.
        Escape();
        Assert.Equal((false, null), (menu.IsOpen, Popup));
        decks.Button_Clicked();
        Escape();
        Assert.Equal((false, null), (decks.IsMenuOpen, Popup));
        Escape();
        Assert.IsType<QuestionPopup>(Popup);

        void Escape()
        {
            match.Game.Host.Input.KeyDown(KeyCode.Escape);
            match.World.Run(1);
        }
    }

    [Fact]
    public void MenuAndDecksLookSwitchedOffWhileTheyWouldDoNothing()
    {
        using var match = AtOwnTurn();
        var ownTurn = Model!.State;
        // The player's own turn stands between the other two states, so the buttons must come back
        // as well as go.
        foreach (var state in new[] { rummy.models.RummyGameState.EndRound, ownTurn, rummy.models.RummyGameState.Deal })
        {
            Model.State = state;
            match.World.Step();
            // The check relies on FindButton giving null for a button that is switched off.
            Assert.All(["MenuButton", "DecksButton"], name => Assert.Equal(state == ownTurn, match.Game.Host.FindButton(name) != null));
        }
    }

    [Fact]
    public void ADeckThatHasComeMeanwhileIsInTheTablesMenu()
    {
        using var match = AtOwnTurn();
        var decks = match.Game.Host.Root.GetBelow<InGameDecksButton>()!;
        // Opens the menu once before the gift, so that a list built at the first opening and then
        // kept would be found out of date.
        decks.Button_Clicked();
        decks.Button_CloseMenu();
        match.World.Backend.Visit(PlayerId, visit => visit.Give(new() { Decks = [DeckDesign.Orchard.Id] }));
        DeckController.Instance.RequestOwnedDecks();
        match.World.RunUntil(() => ModelManager.Instance.GetUser()!.DeckIDs.Contains(DeckDesign.Orchard.Id));
        decks.Button_Clicked();
        // At once, or the menu would scroll to the active deck among old and new ones.
        Assert.Equal(["0", "23", "22", "21", "1000"], decks.Node.AllBelow<InGameDecksMenuItem>().Select(item => item.ID));
    }

    [Fact]
    public void TheMatchGoesOnWhileANewlyChosenDeckIsOnItsWay()
    {
        using var match = AtOwnTurn();
        // Holds back the deck's content for three seconds, so that after one second it is surely
        // still loading.
        match.World.Faults.Add(Fault.Delay(Target.Content("Decks/*"), 3));
        match.Game.Host.Root.GetBelow<InGameDecksButton>()!.SetSelected(DeckDesign.Seaside.Id);
        match.World.Run(1);
        // No waiting sign may cover the table meanwhile; the deck changes once its content is
        // there.
        Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        match.World.RunUntil(() => ModelManager.Instance.ActiveDeck!.ID == DeckDesign.Seaside.Id);
    }

    private static void Press(LiveMatch match, params string[] buttons)
    {
        foreach (var button in buttons)
        {
            match.Game.Press(button);
            // Callers look at the popup right after the last press, so the wait has to cover its
            // arrival. Leaving the table gets longer than the other buttons.
            match.World.Run(button == "Leave table" ? .7 : .4);
        }
    }
}
