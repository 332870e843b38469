using cardGames.models;
using Engine;

namespace rummy.views;

// What commands and views ask of any table, and only those with melds on the table answer: Contract and tiles.
public abstract partial class BaseTableAnimationView
{
    /// <summary>Raised after every meld, lay-off or joker switch of the player.</summary>
    public Action? OnMeldAdded { get; set; }

    public Action? OnPlayerSwitch { get; set; }

    public Action? OnCardAdd { get; set; }

    public GamePieceView? lastCardDiscarded { get; protected set; }

    public virtual void StartGame(GamePieceView card) { }

    public virtual void BlockActionsWhileQuitting() { }

    public virtual void Show3DObjects(bool show) { }

    public virtual List<GamePieceView>? GenerateCardView(string cards, Node? parent) => null;

    public virtual void EnableUndoBtn(bool show) { }

    public virtual void OnUndoClicked() { }

    public virtual void UpdateUndoMeldViews(string meldId, string cards) { }

    public virtual void RevertTableState(Dictionary<string, (string Cards, bool Flag)> melds, string hand) { }

    public virtual void RevertSwitch() { }

    public virtual void RevertLayOff() { }

    public virtual void OnMeldAddedOnTable(bool isAdded) { }

    public virtual void OnCardAddResponse(CardsList cards, string meldId, List<int> cardPositions) { }

    public virtual void OnSwitchResponse(Card card, string meldId) { }

    public virtual void CheckCardsAddedOnTable(string cards, int remainingCount) { }

    public virtual void SetMeldValue(List<GamePieceView> pieces) { }

    public virtual void SetSingleCardValue(string meldId, Card card, int cardPosition) { }

    public virtual Node? GetContractIndicationPanel() => null;

    public virtual void EnableMeldViewArea(bool enable) { }

    public virtual void UpdateOppoCurrentCardsInfo(int cardsCount) { }

    public virtual void HideLoserHandCards() { }

    public virtual void ResetHuntParameters() { }

    public virtual void ResetMeldArea() { }

    public virtual void ResetTable() { }

    public virtual void ResetTableBetweenRounds() { }
}
