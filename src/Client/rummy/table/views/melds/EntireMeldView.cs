using cardGames.models;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The area that shows the melds on the table. It finds their views by the melds' keys; where they lie is left to its subclasses.</summary>
[Element]
public abstract class EntireMeldView : Component
{
    /// <summary>As a joker's index: there is none.</summary>
    public const int NoJoker = -1;

    public enum ADD_TO_MELD_MODE { LEFT = 0, RIGHT = 1, TAKE_JOKER = 2 }

    public Template meldViewPrefab = null!;

    /// <summary>The mark of pieces that undo takes back.</summary>
    public MeldMark undoHighlighter = new();

    public abstract void FadeOutMeldArea(float time);

    public abstract void FadeInMeldArea(float time);

    public abstract void FadeOutTableElementsForEndRound();

    public abstract void SetMeldAreaGlow(bool enable);

    public abstract Node? GetMeldAreaImageFotTutorial();

    public abstract void RepositionMeldViewAfterUpdate();

    public abstract bool IsOverMeld(PointerEvent eventData, ContractMeldView meld);

    /// <summary>A copy.</summary>
    public abstract List<ContractMeldView> GetAllMeldViews();

    /// <summary>Destroys all melds.</summary>
    public void InitMeldViews()
    {
        foreach (var view in GetAllMeldViews().Where(view => view.IsAlive()))
            view.Node.DestroyNow();
        ClearAllMeldViews();
    }

    public ContractMeldView? FindMeldView(string? meldId) => GetAllMeldViews().Find(view => view.MeldId == meldId);

    /// <param name="cardViews">The view keeps this list.</param>
    /// <param name="fromUndo">The pieces jump to their places.</param>
    public void CreateMeld(List<GamePieceView> cardViews, string meldId, Meld.MeldType meldType, bool isPlayer, bool fromUndo)
    {
        if (cardViews.Count == 0)
            return;
        var view = meldViewPrefab.Open<ContractMeldView>(Node);
        view.Init(this, meldId, meldType, cardViews);
        InitMeldView(meldId, view, isPlayer, fromUndo);
    }

    /// <summary>Adds a piece to a meld.</summary>
    public void UpdateMeld(GamePieceView cardView, string meldId, ADD_TO_MELD_MODE addMode, bool isPlayer, int jokerIndex)
    {
        if (FindMeldView(meldId) is not { } view)
            return;
        SetCardVisualAfterAdd(cardView, isPlayer);
        cardView.ShowMeldIndication(false);
        var anchor = view.CardViews[0];
        var differenceFromAnchor = view.UpdateMeldView(cardView, addMode, jokerIndex);
        UpdateMeldArea(addMode, cardView, anchor, differenceFromAnchor, view);
        RepositionMeldViewAfterUpdate();
    }

    public void AddHighlight(string meldId, ADD_TO_MELD_MODE addMode, int jokerIndex) => FindMeldView(meldId)?.AddHighlight(addMode, jokerIndex);

    /// <summary>The meld's pieces that show one of the cards.</summary>
    public List<GamePieceView> GetCards(string rummy51Id, CardsList cards) => Existing(rummy51Id).CardViews.FindAll(piece => cards.Contains(piece.CardModel!));

    /// <summary>A meld that loses its last piece is destroyed at the end of the frame, with every piece that has no new parent by then.</summary>
    public void RemoveCardFromMeldView(string rummy51ID, GamePieceView card)
    {
        var view = Existing(rummy51ID);
        view.CardViews.Remove(card);
        if (view.CardViews.Count > 0)
        {
            RepositionMeldViewAfterUpdate();
            return;
        }
        RemoveMeldView(view);
        view.Node.Destroy();
    }

    public void RevertSwitchJoker(string switchedDoneOnRummy51Id, int jokerIndex, GamePieceView jokerCardView)
    {
        if (FindMeldView(switchedDoneOnRummy51Id) is not { } view)
            return;
        view.RevertSwitchJoker(jokerIndex, jokerCardView);
        RepositionMeldViewAfterUpdate();
    }

    /// <returns>The key of the meld under the pointer, or null.</returns>
    public string? GetCurrentMeldOver(PointerEvent eventData) => GetAllMeldViews().Find(view => IsOverMeld(eventData, view))?.MeldId;

    public void DisableAllHighlightedSlots() => GetAllMeldViews().ForEach(view => view.DisableHighlightSlots());

    public void ClearJokerHighlightFromMelds() => GetAllMeldViews().ForEach(view => view.ClearJokerHighlightFromMeld());

    /// <summary>Takes a new meld into the area, and brings its pieces there.</summary>
    protected abstract void InitMeldView(string meldId, ContractMeldView meldView, bool isPlayer, bool fromUndo);

    /// <summary>Forgets one view.</summary>
    protected abstract void RemoveMeldView(ContractMeldView meldView);

    /// <summary>Forgets all views.</summary>
    protected abstract void ClearAllMeldViews();

    protected abstract void SetCardVisualAfterAdd(GamePieceView cardView, bool isPlayer);

    /// <param name="anchorTile">The meld's first piece before the change.</param>
    /// <param name="differenceFromAnchor">How many places to its right the new piece lies.</param>
    protected abstract void UpdateMeldArea(ADD_TO_MELD_MODE addToMeldMode, GamePieceView cardView, GamePieceView anchorTile, int differenceFromAnchor, ContractMeldView meldView);

    private ContractMeldView Existing(string meldId) => FindMeldView(meldId) ?? throw new ArgumentException($"No meld view has the key {meldId}.");
}
