using cardGames.views.popups;
using common;
using common.models;
using rummy.models;
using rummy.views;
using rummy.views.popups;

namespace rummy;

public sealed partial class RummyPopupManager
{
    /// <summary>True while cards are being dealt or counted, when their look must not change.</summary>
    public static bool IsBadTableState(RummyTable? table) =>
        table?.State is RummyGameState.Initial or RummyGameState.Deal or RummyGameState.EndRound or RummyGameState.EndGame;

    /// <summary>True without a hand on screen, and while that hand may be rearranged.</summary>
    public static bool IsHandArrangementAllowed() => RummyGTFactory.Instance?.GetHandView() is not { HandArrangementAllowed: false };

    /// <summary>For what the player opens at the table: does it now, or when the card that flies to his hand has landed.</summary>
    public static void WhenHandIsFree(Action open)
    {
        if (IsHandArrangementAllowed())
            open();
        else
            BaseTableAnimationView.Instance?.Gestures.DoWhenFree(open);
    }

    /// <returns>Null while the table can't change its cards. A new deck is always shown.</returns>
    public override CardDeckSelectionPopup? ShowCardDeckSelectionPopup(AddMode addMode, CardDeckModel? newDeck) =>
        newDeck == null && (IsBadTableState(RummyModelManager.Instance.GetTable()) || !IsHandArrangementAllowed())
            ? null
            : base.ShowCardDeckSelectionPopup(addMode, newDeck);

    public override void ShowInitialCardDecksPopup(AddMode addMode) => Show<ShowInitialDeckPopup>(addMode, fill: popup => popup.Init());

    public void FakeShowInitialDeck() => ShowInitialCardDecksPopup(AddMode.ShowAndKeep);
}
