using cardGames;
using common;
using common.models;
using rummy;
using rummy.views;

namespace Client.Tests;

public sealed class DeckChoiceTests
{
    [Fact]
    public void ALockedHandKeepsTheChoiceOfDecksClosed()
    {
        using var match = new LiveMatch("passes") { Plays = false };
        match.RunToOwnTurn();
        match.World.RunUntil(RummyPopupManager.IsHandArrangementAllowed);

        RummyGTFactory.Instance!.GetHandView()!.LockHand();

        Assert.False(RummyPopupManager.IsHandArrangementAllowed());
        Assert.Null(RummyPopupManager.Instance.ShowCardDeckSelectionPopup(AddMode.ShowAndKeep, newDeck: null));
    }

    [Fact]
    public void TheShiningOpeningCardChangesWithTheOthers()
    {
        using var match = new LiveMatch("passes") { Plays = false };
        match.World.RunUntil(() => LiveMatch.Surface is { PileView.shinyCardPlaceHolder.Node.Active: true }, gameSeconds: 60);
        var pile = LiveMatch.Surface!.PileView;
        var before = pile.shinyCardPlaceHolder.Art;

        DeckController.Instance.LoadDeck(new CardDeckModel { ID = DeckController.DEFAULT_DECK_ID_2 });
        match.World.Step();

        Assert.NotEqual(before, pile.shinyCardPlaceHolder.Art);
        Assert.Equal(pile.GetTopCard()!.GetSpriteForShine(), pile.shinyCardPlaceHolder.Art);
    }
}
