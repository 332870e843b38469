using cardGames;
using cardGames.models;
using cardGames.quests;
using cardGames.views;
using cardGames.views.popups;
using common;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Which quest or timed event a player has: each is followed by the next, wherever he is.</summary>
public sealed class QuestTurnTests : QuestRun
{
    [Fact]
    public void AQuestThatExpiresGoesAlsoFromItsPopupAndFromTheTable()
    {
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.FetchQuests();
        var first = SampleQuests.Held.QuestId;
        var expired = new List<int>();
        Controller.OnQuestTimerExpires += expired.Add;
        Controller.OpenQuestPopup();
        WaitFor<IMSQuestOpenTablePopup>();
        CardGamesPopupManager.Instance.ShowQuestInfoPopup(isBoost: false, close_delegate: null);
        World.Run(62);
        Assert.Equal([first], expired);
        World.RunUntil(() => NewTopicalsController.instance.IsActive && !Popups.IsPopupOfTypeGoingToBeShown<QuestPopup>());
        Assert.Null(Controller.GetActiveQuest());

        Popups.RemovePopups();
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.BeginQuest(QuestKind.Original);
        Game.PlayToEndScreen(Table, _ =>
        {
            World.Run(61);
            SampleQuests.Win(Game);
        });
        Assert.Equal((null, false), (Controller.GetActiveQuest(), Controller.IsQuestPlayedAtTable));
    }

    /// <summary>Below the level of timed events the next quest follows at once.</summary>
    [Fact]
    public void AMatchWhoseQuestEndsMeanwhileCountsForNone()
    {
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Turns.FirstEventLevel - 3);
        World.Backend.Get<Quests>().EndsInAMinute = true;
        var ended = Game.BeginQuest(QuestKind.Boost);
        Game.PlayToEndScreen(Table, _ =>
        {
            World.RunUntil(() => Controller.questBoostAwardsList.Count == 3);
            World.Run(63);
            var isBannerShown = TableBannerView.Instance!.GetQuestBannerLocation().Children.Any(panel => panel.IsActive);
            Assert.Equal((0, false, null), (Controller.questBoostAwardsList.Count, isBannerShown, MatchItems.OfThisMatch().Boost));
            SampleQuests.Win(Game);
        });
        // A rematch would count for the next one.
        World.RunUntil(() => Controller.GetActiveQuest() is { } next && next.QuestId != ended.QuestId);
        Assert.Equal((CoinsOnServer, "Original Active 1: 0 "), (Coins, State));
    }

    [Fact]
    public void TheNextQuestComesAlsoIfTheAnswerWithItIsLost()
    {
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Turns.FirstEventLevel - 3);
        World.Backend.Get<Quests>().EndsInAMinute = true;
        var ended = Game.BeginQuest(QuestKind.Boost);
        World.Run(50);
        World.Faults.Add(Fault.Cut(Target.Command("quests/getQuests"), times: 4));
        World.RunUntil(() => Controller.GetActiveQuest() is { } next && next.QuestId != ended.QuestId);
        Game.Host.TakeErrors();
    }

    /// <param name="leavesOnPoorLine">The server doesn't hear that the player has quit, and goes on with the match for some minutes.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuestThatEndsInAMatchWithoutAnEndScreenIsFollowedByAnEvent(bool leavesOnPoorLine)
    {
        World.Backend.Get<Quests>().EndsInAMinute = true;
        Game.FetchQuests();
        PopupManager.Instance.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(Game.FetchTable(Table));
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        World.Run(62);
        if (leavesOnPoorLine)
        {
            World.Faults.Add(Fault.Silence(Target.FromClient()));
            GameController.Instance.SendQuitGameCommand();
        }
        else
        {
            World.Backend.Get<TableEvents>().AutoWin(ModelManager.Instance.GetUser()!.GetID());
        }
        GameController.Instance.GoToLobby();
        World.RunUntil(() => NewTopicalsController.instance.IsActive, gameSeconds: leavesOnPoorLine ? 400 : 30);
    }

    [Fact]
    public void ALobbyWithoutQuestAndEventAsksAFewTimesAndTheNextLobbyAgain()
    {
        const int MostRequests = 1000;
        var level = ModelManager.Instance.GetUser()!.GetLevel();
        SetLevelOnServer(1);
        // The delay does no harm. It counts the requests.
        World.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), .1, MostRequests));
        Controller.EraseQuest(Controller.GetActiveQuest()!.QuestId, shouldUseReactivation: true);
        for (var minute = 0; minute < 90; minute++)
        {
            World.Skip(TimeSpan.FromMinutes(1));
            World.Run(.5);
        }
        Assert.InRange(MostRequests - World.Faults.All.Single().Times!.Value, 4, 12);
        Assert.True(TurnsController.Instance.IsNextDue);

        SetLevelOnServer(level);
        PopupManager.Instance.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(Game.FetchTable(Table));
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        GameController.Instance.SendQuitGameCommand();
        GameController.Instance.GoToLobby();
        World.RunUntil(() => !TurnsController.Instance.IsNextDue);

        void SetLevelOnServer(int newLevel) => World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit =>
        {
            World.Backend.Get<Turns>().EndAt(visit, visit.Now);
            visit.Player.Level = newLevel;
        });
    }

    /// <summary>The lobby announces a first quest also to a player whom testers have raised beyond the level of timed events.</summary>
    [Fact]
    public void EverybodyBeginsWithAQuest()
    {
        var newcomer = World.Join().LogIn().User.GetID();
        World.Backend.Visit(newcomer, visit =>
        {
            visit.Player.Level = Turns.FirstEventLevel;
            Assert.Equal(TurnKind.Quest, World.Backend.Get<Turns>().Bring(visit)?.Kind);
        });
    }

    /// <summary>Ends are told in whole seconds, so the server's own comes up to a second later.</summary>
    [Theory]
    [InlineData(TurnKind.Quest)]
    [InlineData(TurnKind.TimedEvent)]
    public void WhatHasEndedIsFollowedByTheNext(TurnKind kind)
    {
        if (kind == TurnKind.TimedEvent)
            BeginEvent();
        World.Backend.Get<Quests>().EndsInAMinute = World.Backend.Get<Topicals>().EndsInAMinute = true;
        foreach (var tenth in new[] { 8, 2 })
        {
            World.RunUntil(() => World.Now.Millisecond / 100 == tenth);
            Controller.CheckIfNeedToGetQuests();
            NewTopicalsController.instance.InitializeTopical();
        }
        World.Run(70);
        Assert.Equal((kind == TurnKind.TimedEvent, kind == TurnKind.Quest), (Controller.GetActiveQuest() != null, NewTopicalsController.instance.IsActive));
    }

    [Fact]
    public void AQuestThatFollowsAnEventGetsItsButtonInTheLobby()
    {
        BeginEventThatEndsInAMinute();
        World.Faults.Add(Fault.Delay(Target.Command("quests/getQuests"), 1));
        World.RunUntil(() => Controller.GetActiveQuest() != null, gameSeconds: 90);
        World.Run(1);
        Assert.True(LobbyFooterView.Instance!.questsFooterButtonView.Node.IsActive);
    }

    [Fact]
    public void ARematchCountsForTheQuestThatFollowsAnEventOnTheEndScreen()
    {
        World.Backend.Get<Tables>().OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        BeginEventThatEndsInAMinute();
        var screen = Game.PlayToEndScreen(Table, SampleQuests.Win);
        var panel = TableBannerView.Instance!.topicalsInGameView.Node;
        Assert.True(panel.IsActive);
        World.RunUntil(() => Controller.GetActiveQuest() != null, gameSeconds: 70);
        Assert.False(panel.IsActive);
        screen.EndGameUserControls.RematchClicked();
        World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal });
        Assert.Equal((true, false), (Controller.IsQuestPlayedAtTable, panel.IsActive));
    }
}
