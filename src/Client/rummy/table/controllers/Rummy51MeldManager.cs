using cardGames.models;
using common;
using Engine;
using rummy.models;
using rummy.rules;
using rummy.views;
using static rummy.views.EntireMeldView;

namespace rummy.controllers;

/// <summary>
/// Every meld on a Contract or tile table exists twice: in the registry and as a view in the meld area. This component changes both together.
/// A meld's "key" is the client's number for it; only members that say "server id" take the id of the messages.
/// </summary>
[Element]
public sealed partial class Rummy51MeldManager : Component
{
    public EntireMeldView entireMeldView = null!;

    private readonly List<GamePieceView> undoCard = [];
    private OnTableMeldsModel registry = null!;

    /// <summary>Null while no such table is on screen.</summary>
    public static Rummy51MeldManager? Instance => Singles.Find<Rummy51MeldManager>();

    /// <summary>The key of the meld that was created or changed last.</summary>
    public string? currentMeldId { get; private set; }

    /// <summary>The pieces that the player has laid in this turn.</summary>
    public IReadOnlyList<GamePieceView> UndoCards => undoCard;

    private static TableAnimationsViewRummy51 Controller =>
        TableAnimationsViewRummy51.Instance ?? throw new InvalidOperationException("The meld manager is not on a Contract or tile table.");

    public static CardsList GetCardListFromCardViews(IEnumerable<GamePieceView> pieces) => new(pieces.Select(CardOf));

    public static Meld? GetMeldFromCardList(IEnumerable<GamePieceView> pieces) => GetMeldFromCardList(GetCardListFromCardViews(pieces));

    /// <returns>Null unless the cards are a meld in the given order.</returns>
    public static Meld? GetMeldFromCardList(CardsList cards) =>
        Meld.TryToCreateMeld(cards, RummyHandToolsContract.GetMeldType(cards)) is { } meld && ContractRummyCalculator_OrderedHand.isMeldValid(meld) ? meld : null;

    /// <summary>Gives each card the first remaining piece that shows it, so that twins get a piece each.</summary>
    /// <returns>Null if a card finds no piece.</returns>
    public static List<GamePieceView>? PiecesOf(IEnumerable<Card> cards, IEnumerable<GamePieceView> pieces)
    {
        var left = pieces.ToList();
        var found = new List<GamePieceView>();
        foreach (var card in cards)
        {
            if (left.Find(piece => piece.CardModel == card) is not { } match)
                return null;
            left.Remove(match);
            found.Add(match);
        }
        return found;
    }

    public EntireMeldView GetEntireMeldView() => entireMeldView;

    public ContractMeldView? GetMeldViewByMeldId(string? key) => entireMeldView.FindMeldView(key);

    /// <returns>The server id; null until the server has confirmed the meld.</returns>
    public string? GetMeldIDByRummmy51Id(string key) => registry.GetMeldIDByRummmy51Id(key);

    /// <summary>An unknown id forces a reconnect and throws.</summary>
    public string GetRummmy51IdByMeldID(string serverId) => registry.GetRummmy51IdByMeldID(serverId);

    /// <summary>Registers a meld whose view the caller makes.</summary>
    public void AddMeld(Meld meld, string key) => registry.AddMeld(meld, key);

    /// <param name="key">Null for the meld that was created or changed last.</param>
    public void UpdateMeldID(string serverId, string? key = null)
    {
        if ((key ?? currentMeldId) is { } meld)
            registry.UpdateMeldID(meld, serverId);
    }

    /// <summary>The player has tapped a meld with one piece selected.</summary>
    /// <returns>False if the meld doesn't take it.</returns>
    public bool AddCardOnMeld(string key, GamePieceView piece)
    {
        if (!Controller.IsContractMet())
            return false;
        if (IsCardFitJokerInMeld(piece, key))
            SwitchJoker(piece, ViewOf(key));
        else if (IsCanAddCardToMeld(key, isLeft: false, piece))
            AddToMeld(piece, key, isPlayer: true, isLeft: false);
        else if (IsCanAddCardToMeld(key, isLeft: true, piece))
            AddToMeld(piece, key, isPlayer: true, isLeft: true);
        else
            return false;
        return true;
    }

    /// <summary>Lays a piece off. The player's move is sent whether it fits or not, so test first.</summary>
    /// <returns>False if it doesn't fit, and the meld is unchanged.</returns>
    public bool AddToMeld(GamePieceView piece, string key, bool isPlayer, bool isLeft)
    {
        var meld = MeldCreatedFromAdding(piece, key, isLeft);
        if (meld != null)
        {
            Replace(key, meld);
            entireMeldView.UpdateMeld(piece, key, isLeft ? ADD_TO_MELD_MODE.LEFT : ADD_TO_MELD_MODE.RIGHT, isPlayer, NoJoker);
        }
        piece.WhenLanded(Controller.PlayAddSFX);
        if (isPlayer)
            Controller.AddCard(key, isLeft, piece);
        return meld != null;
    }

    /// <summary>The player takes the joker whose place the piece fits.</summary>
    public void SwitchJoker(GamePieceView piece, ContractMeldView meldView)
    {
        var index = GetJokerIndex(piece, meldView.MeldId);
        var joker = meldView.CardViews[index];
        ReplaceJoker(piece, meldView.MeldId, index, isPlayer: true);
        Controller.SwitchJoker(meldView.MeldId, joker, index, piece);
    }

    /// <summary>The caller takes the joker's piece away.</summary>
    public void ReplaceJoker(GamePieceView piece, string key, int index, bool isPlayer)
    {
        var old = MeldOf(key);
        Replace(key, new(old, old.Type) { [index] = CardOf(piece) });
        entireMeldView.UpdateMeld(piece, key, ADD_TO_MELD_MODE.TAKE_JOKER, isPlayer, index);
        piece.WhenLanded(Controller.PlaySwitchJokerSFX);
    }

    /// <returns>The new meld's key; null if the pieces are no meld in this order.</returns>
    public string? AddMeldOnTable(IReadOnlyList<GamePieceView> pieces, bool isPlayer)
    {
        if (GetMeldFromCardList(pieces) is not { } meld)
            return null;
        var key = currentMeldId = registry.AddMeld(meld);
        entireMeldView.CreateMeld([.. pieces], key, meld.Type, isPlayer, fromUndo: false);
        pieces[0].WhenLanded(Controller.PlayDropMeldSFX);
        return key;
    }

    /// <summary>Takes a piece out of a meld, which goes with its last piece. The caller gives the piece a new parent in the same frame.</summary>
    /// <param name="key">Null for the meld that was created or changed last.</param>
    public void RemoveCardsFromMeld(GamePieceView piece, string? key = null)
    {
        key ??= currentMeldId;
        if (key == null || registry.GetMeldById(key) is not { } meld)
        {
            LoggerController.Error("Couldn't find meld");
            return;
        }
        // By place and not by card, since a meld can hold the same joker twice.
        meld.RemoveAt(ViewOf(key).CardViews.IndexOf(piece));
        entireMeldView.RemoveCardFromMeldView(key, piece);
        if (meld.Count == 0)
            registry.RemoveMeldById(key);
    }

    /// <summary>Puts a joker back, after the piece that had replaced it has been removed.</summary>
    public void RevertSwitch(string key, int jokerIndex, GamePieceView jokerPiece)
    {
        MeldOf(key).Insert(jokerIndex, CardOf(jokerPiece));
        entireMeldView.RevertSwitchJoker(key, jokerIndex, jokerPiece);
    }

    public bool IsHasUndoCards() => undoCard.Count > 0;

    /// <summary>Marks the meld's pieces of these cards as ones that undo takes back.</summary>
    public void UpdateUndoMeldViews(string serverId, CardsList cards)
    {
        if (string.IsNullOrEmpty(serverId))
            throw new ArgumentException("no meld ID supplied to highlight melds valid for Undo");
        MarkForUndo(entireMeldView.GetCards(GetRummmy51IdByMeldID(serverId), cards));
    }

    public void MarkForUndo(IEnumerable<GamePieceView> pieces)
    {
        foreach (var piece in pieces.Where(piece => piece.IsAlive()))
        {
            undoCard.Add(piece);
            piece.ShowMeldIndication(false);
            piece.ShowAddIndication(true, entireMeldView.undoHighlighter);
        }
    }

    public void RemoveUndoMeldView()
    {
        foreach (var piece in undoCard.Where(piece => piece.IsAlive()))
            piece.ShowAddIndication(false);
        ClearUndoCards();
    }

    /// <summary>Forgets the pieces; their marks stay.</summary>
    public void ClearUndoCards() => undoCard.Clear();

    public void ClearExistingMelds()
    {
        RemoveUndoMeldView();
        DisableAllHighlights();
        registry.Clear();
        entireMeldView.InitMeldViews();
        currentMeldId = null;
    }

    protected override void OnCreated()
    {
        // While one table replaces another both exist for a moment, and the new one must take over.
        Singles.Newest(this);
        registry = OnTableMeldsModel.Instance;
    }

    protected override void OnDestroyed() => registry.Clear();

    private static Card CardOf(GamePieceView piece) => piece.CardModel ?? throw new InvalidOperationException($"{piece} has no card, so it can't be part of a meld.");

    private Meld MeldOf(string key) => registry.GetMeldById(key) ?? throw new ArgumentException($"No meld on the table has the key {key}.");

    private ContractMeldView ViewOf(string key) => GetMeldViewByMeldId(key) ?? throw new ArgumentException($"No meld view has the key {key}.");

    private void Replace(string key, Meld meld)
    {
        meld.ID = MeldOf(key).ID;
        registry.RemoveMeldById(key);
        currentMeldId = registry.AddMeld(meld, key);
    }
}
