using Engine;
using rummy.models;
using SkiaSharp;
using static rummy.views.EntireMeldView;

namespace rummy.views;

/// <summary>One meld on a Contract or tile table: its pieces, and the slots at which another piece can join it.</summary>
[Element]
public abstract class ContractMeldView : Component
{
    /// <summary>The parent of the pieces.</summary>
    public Node meldHolder = null!;

    public Rummy51Highlight? leftHighlight;
    public Rummy51Highlight? rightHighlight;
    public Rummy51Highlight? jokerHighlight;

    /// <summary>The meld's key, which is not the server's id.</summary>
    public string MeldId { get; private set; } = "";

    public Meld.MeldType meldType { get; private set; }

    /// <summary>From left to right.</summary>
    public List<GamePieceView> CardViews { get; private set; } = [];

    /// <summary>All slots, lit or not.</summary>
    public virtual IEnumerable<Rummy51Highlight> Slots => new[] { leftHighlight, rightHighlight, jokerHighlight }.OfType<Rummy51Highlight>();

    public IEnumerable<Rummy51Highlight> LitSlots => Slots.Where(slot => slot.Node.IsActive);

    /// <summary>Its pieces and lit slots.</summary>
    public IEnumerable<Node> Places => [.. CardViews.Select(piece => piece.Node), .. LitSlots.Select(slot => slot.Node)];

    /// <summary>Where they lie on the canvas.</summary>
    public SKRect Bounds => Places.Select(place => place.CanvasBounds).Aggregate(SKRect.Union);

    protected EntireMeldView entireMeldView { get; private set; } = null!;

    public void Init(EntireMeldView area, string meldId, Meld.MeldType type, List<GamePieceView> cardViews)
    {
        entireMeldView = area;
        Node.Name = MeldId = meldId;
        meldType = type;
        CardViews = cardViews;
    }

    /// <summary>Starts or stops a slot's pulse.</summary>
    public abstract void ShowHideHighlightAnimation(Rummy51Highlight highlight, bool isOn);

    public abstract void FadeOut();

    public abstract void ClearJokerHighlightFromMeld();

    public virtual void ToggleLeftHighlight(bool isOn) => Toggle(leftHighlight, isOn);

    public virtual void ToggleRightHighlight(bool isOn) => Toggle(rightHighlight, isOn);

    public void ToggleJokerHighlight(bool isOn, int index)
    {
        Toggle(jokerHighlight, isOn);
        if (isOn && index != NoJoker && jokerHighlight != null)
            PlaceJoker(index);
    }

    /// <summary>The slot at which a piece joins the meld in this way, lit or not.</summary>
    public virtual Rummy51Highlight? GetHighlight(ADD_TO_MELD_MODE addMode) => addMode switch
    {
        ADD_TO_MELD_MODE.LEFT => leftHighlight,
        ADD_TO_MELD_MODE.RIGHT => rightHighlight,
        _ => jokerHighlight,
    };

    public void AddHighlight(ADD_TO_MELD_MODE addMode, int jokerIndex)
    {
        switch (addMode)
        {
            case ADD_TO_MELD_MODE.LEFT: ToggleLeftHighlight(true); break;
            case ADD_TO_MELD_MODE.RIGHT: ToggleRightHighlight(true); break;
            case ADD_TO_MELD_MODE.TAKE_JOKER: ToggleJokerHighlight(true, jokerIndex); break;
        }
    }

    public void DisableHighlightSlots()
    {
        ToggleLeftHighlight(false);
        ToggleRightHighlight(false);
        ToggleJokerHighlight(false, NoJoker);
        ClearJokerHighlightFromMeld();
    }

    /// <summary>Takes a piece in. A joker that it replaces leaves the list, and the caller takes it away.</summary>
    /// <returns>The piece's place, counted from the piece that was the first.</returns>
    public int UpdateMeldView(GamePieceView addedCard, ADD_TO_MELD_MODE addMode, int jokerIndex)
    {
        switch (addMode)
        {
            case ADD_TO_MELD_MODE.LEFT:
                Insert(0, addedCard);
                return -1;
            case ADD_TO_MELD_MODE.RIGHT:
                Insert(CardViews.Count, addedCard);
                return CardViews.Count - 1;
            case ADD_TO_MELD_MODE.TAKE_JOKER:
                CardViews.RemoveAt(jokerIndex);
                Insert(jokerIndex, addedCard);
                return jokerIndex;
            default:
                throw new ArgumentOutOfRangeException(nameof(addMode), addMode, "A piece joins a meld on the left, on the right or in a joker's place.");
        }
    }

    public void RevertSwitchJoker(int jokerIndex, GamePieceView jokerCardView) => Insert(jokerIndex, jokerCardView);

    /// <summary>Moves the joker slot to a piece.</summary>
    protected abstract void PlaceJoker(int index);

    protected void Toggle(Rummy51Highlight? slot, bool isOn)
    {
        if (slot == null || slot.Node.Active == isOn)
            return;
        slot.Node.Active = isOn;
        slot.indication.Active = false;
        ShowHideHighlightAnimation(slot, isOn);
    }

    private void Insert(int index, GamePieceView piece)
    {
        // The joker's slot may lie among the pieces, and would count as one of them.
        DisableHighlightSlots();
        CardViews.Insert(index, piece);
        piece.LeaveFor(meldHolder, Math.Min(index, meldHolder.Children.Count));
    }
}
