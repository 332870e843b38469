using cardGames.models;
using common;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The knock, and the other side's lay-offs.
public sealed partial class GameController
{
    public void OnPlayerKnock(CardsList leftovers, List<Meld> melds, Card discardedCard)
    {
        LoggerController.Write("OnPlayerKnock");
        GetClientPlayer().DeleteCard(discardedCard);
        if (AnimationView is not { } view)
            return;
        view.HandView.LockHand();
        view.HandView.GetCardViewFromCard(discardedCard).Node.DestroyNow();
        RecordKnock(view, leftovers, discardedCard, byOpponent: false).PlayerMelds = melds;
        ShowKnock(view.AnimPlayerKnockGin);
    }

    public void OnOpponentKnock(CardsList leftovers, List<Meld> melds, Card discardedCard, int opponent_position)
    {
        LoggerController.Write("OnOpponentKnock");
        if (AnimationView is not { } view)
            return;
        PopupManager.Instance.HidePopup();
        var record = RecordKnock(view, leftovers, discardedCard, byOpponent: true);
        record.OppoDeadwood = leftovers;
        record.OppoMelds = melds;
        record.OppoPositions = opponent_position;
        ShowKnock(view.OpponentKnocksAnimation);
    }

    public void OnPlayerDone(CardsList leftovers, List<Meld> melds, List<AddOperation> adds)
    {
        NotBuilt.Yet();
        ReleaseGameQueue();
    }

    public void OnOpponentDone(CardsList leftovers, List<Meld> melds, List<AddOperation> adds)
    {
        NotBuilt.Yet();
        ReleaseGameQueue();
    }

    private static MeldManager.EndGameData RecordKnock(BaseTableAnimationView view, CardsList leftovers, Card discardedCard, bool byOpponent)
    {
        view.HandView.HideAllMeldIndications();
        view.MeldManager.OpponentKnocked = byOpponent;
        view.MeldManager.StartNewEndGameSequence();
        var record = view.MeldManager.CurrGameEndGameData;
        record.IsGin = leftovers.Count == 0;
        record.KnockGinCard = discardedCard;
        return record;
    }

    private static void ShowKnock(Action knockAnimation)
    {
        if (TableView.Instance is not { } screen)
            return;
        screen.AddAnimationEvent(knockAnimation);
        AddStepsThatOpenTheKnockersHand();
        screen.PlayNextAnimationEvent();
    }

    private static void AddStepsThatOpenTheKnockersHand() => NotBuilt.Yet();
}
