using cardGames;
using cardGames.models;
using common;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.rules;
using rummy.views;

namespace rummy.controllers;

// The end of a round: the knock, the other side's lay-offs and the score arrive as three messages, and each adds its steps to the
// table screen's sequence. Without a screen only the model changes.
public sealed partial class GameController
{
    private const float EmptyDeckMessageSeconds = 5;
    private const float SecondsUntilSnapBack = 5;

    /// <summary>Null between two round ends. What an older one still reports is ignored.</summary>
    private RoundEnd? roundEnd;

    /// <summary>Null while no table is on screen.</summary>
    private static TableView? Screen => TableView.Instance;

    private static MeldManager? Melds => AnimationView?.MeldManager;

    public void OnPlayerKnock(CardsList leftovers, List<Meld> melds, Card discardedCard)
    {
        LoggerController.Write("OnPlayerKnock");
        var player = GetClientPlayer();
        player.UpdateMelds(player.Deadwood, melds);
        HandView?.LockHand();
        (HandView as HandView)?.DeleteCard(discardedCard);
        player.DeleteCard(discardedCard);
        if (Melds is not { } manager)
            return;
        BeginKnock(manager, playerKnocked: true, leftovers, discardedCard).PlayerMelds = melds;
        AddSteps(AnimationView!.AnimPlayerKnockGin, EndKnock, manager.PlayerBuildMelds, manager.PlayerBuildLeftovers);
        Screen!.AddDelayBetweenAnimationEvents(MeldManager.DELAY_BETWEEN_PLAYERS);
    }

    public void OnOpponentKnock(CardsList leftovers, List<Meld> melds, Card discardedCard, int opponent_position)
    {
        LoggerController.Write("OnOpponentKnock");
        PopupManager.Instance.HidePopup();
        if (Melds is not { } manager)
            return;
        var shown = BeginKnock(manager, playerKnocked: false, leftovers, discardedCard);
        shown.OppoDeadwood = leftovers;
        shown.OppoMelds = melds;
        shown.OppoPositions = opponent_position;
        AddSteps(AnimationView!.OpponentKnocksAnimation, EndKnock, RevealOpponentHand, manager.BuildOppoMelds, manager.BuildOppoLeftovers);
        Screen!.AddDelayBetweenAnimationEvents(MeldManager.DELAY_BETWEEN_PLAYERS);
    }

    public void OnPlayerDone(CardsList leftovers, List<Meld> melds, List<AddOperation> adds)
    {
        if (roundEnd == null || Melds is not { } manager || ReadHand().Count == 0)
        {
            LoggerController.Write("OnPlayerDone - interrupted by reconnect, canceling animations, waiting for next round");
            SkipLayOffs();
            return;
        }
        var shown = manager.CurrGameEndGameData;
        shown.PlayerDeadwood = leftovers;
        shown.PlayerMelds = melds;
        shown.PlayerAdds = adds;
        AddSteps(ArrangeHandForLayoffsAnimationEvent, manager.PlayerBuildMelds, manager.PlayerBuildLeftovers, manager.BuildPlayerAdds);
        LoggerController.Write("OnPlayerDone - animate client adding cards to OP melds");
        ReleaseAfterKnock();
    }

    public void OnOpponentDone(CardsList leftovers, List<Meld> melds, List<AddOperation> adds)
    {
        if (roundEnd == null || Melds is not { } manager)
        {
            ReleaseGameQueue();
            return;
        }
        var shown = manager.CurrGameEndGameData;
        shown.OppoDeadwood = leftovers;
        shown.OppoMelds = melds;
        shown.OppoAdds = adds;
        AddSteps(manager.BuildOppoMelds, manager.BuildOppoLeftovers, manager.BuildOppoAdds);
        ReleaseAfterKnock();
    }

    /// <summary>Shows the score of a Gin round that doesn't end the match, and then the countdown to the next deal.</summary>
    public void EndRound(GinRoundResult result)
    {
        CountRound(result);
        ShowScoreAfterSteps(result, () => UpdateContestPanel(result.RoundData), whenShown: () =>
        {
            ReleaseGameQueue();
            Screen?.AnimationEventDone("On End Round Animation Complete");
        });
        if (Screen is { } screen)
            AddSteps(screen.TableContentsView.ShowCountdownPanel);
    }

    public void HandleHitTheWall(EndGameExtraData? endRoundExtraData, string message)
    {
        Table.State = RummyGameState.EndRound;
        RoundEndedByHittingTheWallOrOnDisconnection = true;
        LoggerController.Warning("currently does not handle end round extra data");
        PopupManager.Instance.ShowAutoMessagePopup(message, EmptyDeckMessageSeconds, AddMode.ShowAndRemove, override_depth: Depths.Notice);
        UpdateContestPanel(endRoundExtraData);
    }

    /// <summary>Drops what is left of a round's end, because a deal, a snapshot or the end of the match has overtaken it.</summary>
    public void CancelRoundEnd()
    {
        roundEnd = null;
        Store.IS_KNOCK_ACTIVE = false;
        Screen?.ResetAnimationSequence();
        AnimationView?.StopEndRoundAnimation();
    }

    private static void AddSteps(params Action[] steps)
    {
        Array.ForEach(steps, Screen!.AddAnimationEvent);
        Screen.PlayNextAnimationEvent();
    }

    private static void LogResults(PlayerRoundResults[] seats)
    {
        LoggerController.Write("round results:");
        LoggerController.Write("players results:");
        for (var seat = 0; seat < seats.Length; seat++)
            LoggerController.Write($"position: {MultiPlayerUtils.IntToTablePosLetter(seat)}\n{seats[seat]}");
    }

    private static void UpdateContestPanel(EndGameExtraData? roundData)
    {
        var comm = RummyCommManager.Instance;
        var contest = comm.m_contestsFakeData ? comm.GetRummyModelParser().HandleContests(ContestsController.Instance.FakeStartGameData) : roundData?.Contest;
        ContestPanelController.Instance?.OnEndRound(contest);
    }

    private MeldManager.EndGameData BeginKnock(MeldManager manager, bool playerKnocked, CardsList leftovers, Card discardedCard)
    {
        roundEnd = new();
        manager.ArrangeMeldsSorting(playerKnocked);
        HandView?.HideAllMeldIndications();
        manager.StartNewEndGameSequence();
        var shown = manager.CurrGameEndGameData;
        shown.IsGin = leftovers.Count == 0;
        shown.KnockGinCard = discardedCard;
        return shown;
    }

    /// <summary>The lay-offs hold the Game queue while the knock is shown. If the line has stalled, they come when it is over.</summary>
    private void ReleaseAfterKnock()
    {
        if (roundEnd!.IsKnockShown)
            ReleaseGameQueue();
        else
            roundEnd.HoldsQueue = true;
    }

    private void EndKnock()
    {
        roundEnd!.IsKnockShown = true;
        // The clip has released the queue shortly before its end, but the lay-offs may have come since.
        if (roundEnd.HoldsQueue)
            ReleaseGameQueue();
        Screen!.AnimationEventDone(nameof(EndKnock));
    }

    private void SkipLayOffs()
    {
        CancelRoundEnd();
        Melds?.FoldCards();
        ReleaseGameQueue(nameof(OnPlayerDone));
        if (AnimationView is { } view)
            view.Delay(SecondsUntilSnapBack, view.SnapTableToNormal);
    }

    private void RevealOpponentHand()
    {
        var shown = Melds!.CurrGameEndGameData;
        Table.GetPlayer(shown.OppoPositions)!.UpdateMelds(OptimalMeldsCalculator.calcDeadwood(shown.OppoDeadwood ?? []), [.. shown.OppoMelds]);
        LoggerController.Write("RevealOpponentHand - animate client adding cards to op melds");
        Screen!.AnimationEventDone(nameof(RevealOpponentHand));
    }

    private void ArrangeHandForLayoffsAnimationEvent()
    {
        var shown = Melds!.CurrGameEndGameData;
        var loose = shown.PlayerAdds.Select(add => add.Card).Concat(shown.PlayerDeadwood ?? []).Order(new AceLowCardRunComparer());
        CardsList order = [.. shown.PlayerMelds.SelectMany(meld => meld), .. loose];
        if (!order.SequenceEqual(ReadHand()))
            RummySoundsController.Instance.PlayBestSortCardsReorder();
        UpdateCardsOrderInHand(order);
        ShowOrder(order, InThisRoundEnd(() =>
        {
            HandView?.LockHand();
            Screen!.AnimationEventDone(nameof(ArrangeHandForLayoffsAnimationEvent));
        }), detectMeldsOnDone: false);
    }

    private void CountRound(GinRoundResult result)
    {
        LoggerController.Write("EndRound");
        LogResults(result.Seats);
        ClientPoints += ResultOf(result, CLIENT).RoundPoints;
        OpponentPoints += ResultOf(result, OPPONENT).RoundPoints;
        ruleController?.RegistrateRule([FTUERule.UNDERCUT_CLIENT, result.IsUndercut, ClientPoints, OpponentPoints]);
        ruleController?.RegistrateRule([FTUERule.UNDERCUT_OPONENT, result.IsUndercut, ClientPoints, OpponentPoints]);
    }

    private PlayerRoundResults ResultOf(GinRoundResult result, int localSeat) => result.Seats[Table.LocalToServerPos(localSeat)];

    /// <param name="beforeOverlay">Runs when both hands lie open.</param>
    /// <param name="whenShown">Runs when the score overlay has ended, or if there is none.</param>
    private void ShowScoreAfterSteps(GinRoundResult result, Action beforeOverlay, Action whenShown)
    {
        // After a reconnect the score may come without its knock.
        roundEnd ??= new() { IsKnockShown = true };
        var finish = InThisRoundEnd(() =>
        {
            Store.IS_KNOCK_ACTIVE = false;
            whenShown();
        });
        if (Screen is not { } screen)
        {
            finish();
            return;
        }
        var show = InThisRoundEnd(() =>
        {
            LoggerController.Write("EndRound - animation event after delay");
            screen.TableContentsView.UpdateButtonKavrelsMultiplier();
            beforeOverlay();
            ShowScoreOverlay(result, finish);
        });
        AddSteps(() =>
        {
            LoggerController.Write("EndRound - animation event");
            screen.Delay(MeldManager.m_DELAY_BETWEEN_ALL_MELDS_AND_DEADWOOD_POINTS_APPEAR, show, Clock.Real);
        });
    }

    private void ShowScoreOverlay(GinRoundResult result, Action completed)
    {
        var own = ResultOf(result, CLIENT);
        var other = ResultOf(result, OPPONENT);
        // The overlay never releases the queue itself: when the next deal closes it, that would let the first moves into the deal.
        var overlay = RummyPopupManager.Instance.ShowGinEndRound(
            other.RoundPoints < own.RoundPoints, own.Deadwood, other.Deadwood, result.IsGin, result.IsUndercut, releaseQueue: false);
        if (overlay != null)
        {
            overlay.OnEndRoundAnimationCompleted = completed;
            return;
        }
        RaiseScoresUpdated();
        completed();
    }

    /// <summary>Returns an action that does nothing once the current round end has been cancelled.</summary>
    private Action InThisRoundEnd(Action action)
    {
        var current = roundEnd;
        return () =>
        {
            if (roundEnd == current)
                action();
        };
    }

    private sealed class RoundEnd
    {
        public bool IsKnockShown { get; set; }

        /// <summary>The lay-offs have come while the knock was being shown.</summary>
        public bool HoldsQueue { get; set; }
    }
}
