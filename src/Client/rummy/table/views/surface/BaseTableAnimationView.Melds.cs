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

    public virtual void UpdateUndoMeldViews(string ID, string cards) { }

    /// <summary>Lays out exactly these melds.</summary>
    /// <param name="allMelds">By their server ids, which begin with the owner's seat letter. Each has those of its cards that undo takes back.</param>
    /// <param name="handCards">Null leaves the player's hand alone.</param>
    public virtual void RevertTableState(Dictionary<string, (string Cards, string Undoable)> allMelds, string? handCards) { }

    public virtual void RevertSwitch() { }

    public virtual void RevertLayOff() { }

    public virtual void OnMeldAddedOnTable(bool isValid) { }

    public virtual void OnCardAddResponse(string cards, string id, string cardPos) { }

    public virtual void OnSwitchResponse(string card, string id) { }

    /// <returns>True if a meld was laid.</returns>
    public virtual bool CheckCardsAddedOnTable(string cards, int remainingCardsCount) => false;

    public virtual void SetMeldValue(List<GamePieceView> pieces) { }

    public virtual void SetSingleCardValue(string meldId, string singleCard, string cardPos) { }

    public virtual ContractIndicationPanelView? GetContractIndicationPanel() => null;

    public virtual void EnableMeldViewArea(bool enable) { }

    public virtual void UpdateOppoCurrentCardsInfo(int cardsCount) { }

    public virtual void HideLoserHandCards() { }

    public virtual void ResetHuntParameters() { }

    public virtual void ResetMeldArea() { }

    public virtual void ResetTable() { }

    public virtual void ResetTableBetweenRounds() { }
}
