using common;
using rummy;
using rummy.views;

namespace Client.Tests;

/// <summary>The cards can't be exchanged for those of another deck while the hand is busy.</summary>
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
}
