using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The steps that lay the hands open. Each reports to the table screen's queue once, also with nothing to show; the queue itself skips a step that throws.
public sealed partial class MeldManager
{
    private const float MeldsSpacing = 112;
    private const float CardsSpace = -76;
    private const float MeldHeight = 250;
    private const float GapToDeadwood = 32;
    private const float PauseBeforeCards = .3f;

    /// <summary>The player's cards are drawn this much higher when they answer a knock.</summary>
    private const int AnswerOrder = 3;

    /// <summary>The record whose melds have already left the player's hand. Taking them out twice could take a second joker.</summary>
    private EndGameData? meldsTakenFrom;

    private int PlayerOrder => OpponentKnocked ? AnswerOrder : 0;

    public static float CalculateMeldAnimationTime(int numOfCardsInLastMeld, bool playerMeld) => MeldView.TimeToBuild(numOfCardsInLastMeld, playerMeld);

    public void PlayerBuildMelds()
    {
        var melds = CurrGameEndGameData.PlayerMelds;
        handOrder ??= Surface.HandView.Node.GetOrAdd<Canvas>().Order;
        Surface.HandView.ChangeSortingOrder(BASE_SORTING_LAYER_FOR_MELDS - 1);
        PlaceRow(clientMeldsHolder, clientDeadwoodHolder, melds, TakeMeldsFromHand().Count);
        BuildMelds([.. melds.Select(meld => meld.ID)], melds, player_meld: true, meldsScale: null, MeldsSpacing, CardsSpace);
    }

    public void BuildOppoMelds()
    {
        var knock = CurrGameEndGameData;
        Surface.HideDeckAndPile();
        TableBannerView.Instance?.IsHandOpen = true;
        OppoHandCardsInfo.Instance?.Show(false);
        // The server lists the lay-offs apart, but on screen they set off from the deadwood.
        knock.OppoDeadwood = new([.. knock.OppoDeadwood ?? [], .. knock.OppoAdds.Select(add => add.Card)]);
        PlaceRow(opponentMeldsHolder, opponentDeadwoodHolder, knock.OppoMelds, knock.OppoDeadwood.Count);
        BuildMelds([.. knock.OppoMelds.Select(meld => meld.ID)], knock.OppoMelds, player_meld: false, meldsScale: null, MeldsSpacing, CardsSpace);
    }

    public void PlayerBuildLeftovers() => BuildLeftovers(TakeMeldsFromHand(), player_meld: true);

    public void BuildOppoLeftovers()
    {
        Surface.HideDeckAndPile();
        BuildLeftovers(CurrGameEndGameData.OppoDeadwood ?? [], player_meld: false);
    }

    public void BuildPlayerAdds() => LayOff(CurrGameEndGameData.PlayerAdds, clientDeadwoodHolder, m_oppo_melds);

    public void BuildOppoAdds()
    {
        Surface.HideDeckAndPile();
        LayOff(CurrGameEndGameData.OppoAdds, opponentDeadwoodHolder, m_client_melds);
    }

    public static void BuildMeldsDone() => TableView.Instance?.AnimationEventDone(nameof(BuildMeldsDone));

    public static void BuildLeftoverDone() => TableView.Instance?.AnimationEventDone(nameof(BuildLeftoverDone));

    public static void DoAddsDone() => TableView.Instance?.AnimationEventDone(nameof(DoAddsDone));

    /// <summary>Lays out one side's melds in a row.</summary>
    /// <param name="cardsLayer">-1 for <see cref="BASE_SORTING_LAYER_FOR_MELDS"/>.</param>
    /// <param name="meldsDictionary">The player's pieces by their card's instance id, for cards that two decks have twice.</param>
    /// <returns>The delay with which a further meld would start.</returns>
    public float BuildMelds(List<string?> meld_ids, List<Meld> melds, bool player_meld, Vector2? meldsScale, float meldsSpacing, float cardsSpace,
        int cardsLayer = -1, Dictionary<string, GamePieceView>? meldsDictionary = null)
    {
        var layer = cardsLayer == -1 ? BASE_SORTING_LAYER_FOR_MELDS : cardsLayer;
        var hud = TableView.Instance?.TableContentsView;
        // All pieces are found before the first one moves, so that a missing card leaves no meld half built.
        var pieces = PiecesOf(melds.SelectMany(meld => meld), player_meld, meldsDictionary);
        var delay = 0f;
        var cardsBefore = 0;
        for (var i = 0; i < melds.Count; i++)
        {
            var count = melds[i].Count;
            var view = new Node(player_meld ? clientMeldsHolder : opponentMeldsHolder, "Meld").Add<MeldView>();
            view.Meld_id = meld_ids[i];
            view.Node.Pivot = new(0, .5f);
            view.Node.Size = new(WidthOf(count, cardsSpace), MeldHeight);
            view.Node.Position = new(i * meldsSpacing + WidthOf(cardsBefore, cardsSpace), 0);
            view.Node.Scale = meldsScale ?? Vector2.One;
            (player_meld ? m_client_melds : m_oppo_melds).Add(view);
            view.Init(pieces.GetRange(cardsBefore, count), delay, sortingOrder: i + layer + (player_meld ? PlayerOrder : 0), oppoMeld: !player_meld,
                animDone: i == melds.Count - 1 ? BuildMeldsDone : null,
                cardMoveDone: player_meld && i == 0 ? () => hud?.ChangePlayerAvatarSortingOrder() : null, cardsSpace);
            delay += CalculateMeldAnimationTime(count, player_meld);
            cardsBefore += count;
        }
        if (player_meld && melds.Count > 0)
            Host.Raise(OnPlayersMeldsInit, PlayerOrder + AnswerOrder);
        else if (player_meld)
            hud?.ChangePlayerAvatarSortingOrder(layer + PlayerOrder + AnswerOrder + 1);
        if (melds.Count == 0)
            BuildMeldsDone();
        return delay;
    }

    public void BuildLeftovers(CardsList leftovers, bool player_meld)
    {
        if (leftovers.Count == 0)
        {
            BuildLeftoverDone();
            return;
        }
        var deadwood = player_meld ? clientDeadwoodHolder : opponentDeadwoodHolder;
        deadwood.Node.GetOrAdd<Canvas>().Order = BASE_SORTING_LAYER_FOR_MELDS + (player_meld ? m_client_melds.Count + PlayerOrder : m_oppo_melds.Count);
        deadwood.Init(PiecesOf(leftovers, player_meld, known: null), PauseBeforeCards, oppoMeld: !player_meld, BuildLeftoverDone);
    }

    /// <summary>Makes a card face up, which grows from nothing when it flies.</summary>
    public GamePieceView BuildCard(Node parent, Card card)
    {
        var piece = Surface.cardPrefab.Open<GamePieceView>(parent);
        piece.Node.Scale = Vector2.Zero;
        piece.SetCard(card, changeName: true, showFace: true);
        return piece;
    }

    private static float WidthOf(int cards, float cardsSpace) => cards * OpenCards.Width + (cards - 1) * cardsSpace;

    private static void PlaceRow(Node meldsHolder, DeadwoodView deadwood, List<Meld> melds, int deadwoodCards)
    {
        var rowEnd = (melds.Count - 1) * MeldsSpacing + WidthOf(melds.Sum(meld => meld.Count), CardsSpace) - CardsSpace;
        meldsHolder.X = deadwood.Node.X - DeadwoodView.FrameWidth(deadwoodCards) - GapToDeadwood - rowEnd;
    }

    /// <returns>What is left in the hand.</returns>
    private CardsList TakeMeldsFromHand()
    {
        var hand = GameController.Instance.GetPlayerHand();
        if (meldsTakenFrom == CurrGameEndGameData)
            return hand;
        meldsTakenFrom = CurrGameEndGameData;
        foreach (var card in CurrGameEndGameData.PlayerMelds.SelectMany(meld => meld))
            hand.Remove(card);
        return hand;
    }

    private List<GamePieceView> PiecesOf(IEnumerable<Card> cards, bool ofPlayer, Dictionary<string, GamePieceView>? known)
    {
        if (!ofPlayer)
            return [.. cards.Select(card => BuildCard(Surface.opponentHolder, card))];
        var hand = Surface.HandView;
        var pieces = new List<GamePieceView>();
        // Two jokers are equal, and each needs its own piece.
        foreach (var card in cards)
            pieces.Add(
                known?.GetValueOrDefault(card.GetID())
                ?? hand.Pieces.Except(pieces).FirstOrDefault(piece => piece.CardModel == card)
                ?? hand.GetCardViewFromCard(card));
        return pieces;
    }

    private void LayOff(List<AddOperation> adds, DeadwoodView from, List<MeldView> melds)
    {
        var left = from.Pieces.ToList();
        var moves = new List<(MeldView Meld, GamePieceView Piece, bool ToLeft)>();
        foreach (var add in adds)
        {
            if (melds.Find(meld => meld.Meld_id == add.MeldID) is not { } meld)
                continue;
            if (left.FindLast(piece => piece.CardModel == add.Card) is not { } piece)
            {
                LoggerController.Error(add.Card + " is not in hand and tried to retrieve it");
                continue;
            }
            left.Remove(piece);
            moves.Add((meld, piece, add.AttachToLeft));
        }
        for (var i = 0; i < moves.Count; i++)
        {
            var isLast = i == moves.Count - 1;
            moves[i].Meld.AddCardToMeld(moves[i].Piece, moves[i].ToLeft, PauseBeforeCards + i * MELD_ADD_BETWEEN_CARD_DELAY, isLast ? DoAddsDone : null);
        }
        if (moves.Count == 0)
            DoAddsDone();
    }
}
