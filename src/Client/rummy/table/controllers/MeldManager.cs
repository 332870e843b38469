using System.Numerics;
using cardGames.models;
using Engine;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

/// <summary>Keeps the record of a knock, and lays both hands open at the end of a Gin round.</summary>
[Element]
public sealed partial class MeldManager : Component
{
    /// <summary>What the knock and the other player's answer have shown.</summary>
    public sealed class EndGameData
    {
        /// <summary>The knocker's discard.</summary>
        public Card? KnockGinCard { get; set; }

        /// <summary>The knocker had no deadwood.</summary>
        public bool IsGin { get; set; }

        public List<Meld> PlayerMelds { get; set; } = [];

        public CardsList? PlayerDeadwood { get; set; }

        /// <summary>The player's lay-offs onto the opponent's melds.</summary>
        public List<AddOperation> PlayerAdds { get; set; } = [];

        public List<Meld> OppoMelds { get; set; } = [];

        public CardsList? OppoDeadwood { get; set; }

        public List<AddOperation> OppoAdds { get; set; } = [];

        /// <summary>The opponent's seat.</summary>
        public int OppoPositions { get; set; }
    }

    public const int BASE_SORTING_LAYER_FOR_MELDS = 55;
    public const float FOLDING_TIME = .6f;
    public const float FOLDING_FADE_TIME = .04f;
    public const float m_DELAY_BETWEEN_ALL_MELDS_AND_DEADWOOD_POINTS_APPEAR = .5f;
    public const float DELAY_BETWEEN_PLAYERS = .2f;
    public const float MELD_ADD_BETWEEN_CARD_DELAY = MeldView.LIFT_OFF_TIME + MeldView.LAND_IN_MELD_TIME + .05f;

    /// <summary>Each row of melds begins at its holder, which is moved so that the row ends beside the deadwood.</summary>
    public Node clientMeldsHolder = null!;
    public Node opponentMeldsHolder = null!;

    public DeadwoodView clientDeadwoodHolder = null!;
    public DeadwoodView opponentDeadwoodHolder = null!;

    private readonly List<MeldView> m_client_melds = [];
    private readonly List<MeldView> m_oppo_melds = [];

    /// <summary>Null unless the cards are being folded.</summary>
    private Engine.Timer? tableReturn;

    /// <summary>The hand's own drawing order, while it lies below the melds that leave it.</summary>
    private int? handOrder;

    /// <summary>Raised with a drawing order when the player's melds are laid out.</summary>
    public Action<int>? OnPlayersMeldsInit { get; set; }

    public EndGameData CurrGameEndGameData { get; private set; } = new();

    public bool OpponentKnocked { get; set; }

    public bool HasOpenCards => m_client_melds.Concat(m_oppo_melds).Any(meld => meld.IsAlive());

    private BaseTableAnimationView Surface => Node.GetAbove<BaseTableAnimationView>() ?? throw new InvalidOperationException($"{this} lies on no play surface.");

    /// <summary>Begins a new record, and empties the table screen's queue of animation steps.</summary>
    public void StartNewEndGameSequence()
    {
        CurrGameEndGameData = new();
        TableView.Instance?.ResetAnimationSequence();
        ClearAllMelds();
    }

    /// <summary>Forgets what is laid open; the cards stay.</summary>
    public void ClearAllMelds()
    {
        if (handOrder is { } order)
            Surface.HandView.ChangeSortingOrder(order);
        handOrder = null;
        TableBannerView.Instance?.IsHandOpen = false;
        m_client_melds.Clear();
        m_oppo_melds.Clear();
    }

    /// <summary>Puts the knocker's cards below the other player's.</summary>
    public void ArrangeMeldsSorting(bool playerKnocked)
    {
        OpponentKnocked = !playerKnocked;
        Node[] order = playerKnocked
            ? [clientMeldsHolder, opponentMeldsHolder, clientDeadwoodHolder.Node, opponentDeadwoodHolder.Node]
            : [opponentMeldsHolder, clientMeldsHolder, opponentDeadwoodHolder.Node, clientDeadwoodHolder.Node];
        foreach (var holder in order)
            holder.MoveTo(index: -1);
    }

    public void ShowDeadwoodPoints(int player, int opponent)
    {
        clientDeadwoodHolder.ShowPoints(player);
        opponentDeadwoodHolder.ShowPoints(opponent);
    }

    /// <summary>Pushes both sides' cards together and fades them out, before the next deal.</summary>
    public void FoldCards()
    {
        if (tableReturn != null)
            return;
        var cards = Math.Max(FoldMelds(clientMeldsHolder, m_client_melds, clientDeadwoodHolder), FoldMelds(opponentMeldsHolder, m_oppo_melds, opponentDeadwoodHolder));
        ClearAllMelds();
        if (cards == 0)
        {
            Surface.SnapTableToNormal();
            return;
        }
        tableReturn = Delay(FOLDING_TIME + FOLDING_FADE_TIME * cards, () =>
        {
            tableReturn = null;
            Surface.AnimTableToNormal();
        }, Clock.Real);
        RummySoundsController.Instance.PlayFoldingCards();
    }

    public void FoldClientCards()
    {
        FoldMelds(clientMeldsHolder, m_client_melds, clientDeadwoodHolder);
        ClearAllMelds();
        RummySoundsController.Instance.PlayFoldingCards();
    }

    /// <returns>The number of cards that are folded.</returns>
    public static int FoldMelds(Node meldsHolder, List<MeldView> melds, DeadwoodView deadwoodHolder)
    {
        var cards = melds.Where(meld => meld.IsAlive()).SelectMany(meld => meld.Node.AllBelow<GamePieceView>()).Concat(deadwoodHolder.Pieces).ToList();
        for (var i = 0; i < cards.Count; i++)
        {
            cards[i].CancelTweens();
            OpenCards.Adopt(meldsHolder, cards[i]);
            cards[i].MoveTo(Vector2.Zero, FOLDING_TIME).On(Clock.Real);
            cards[i].FadeCard(FOLDING_TIME + FOLDING_FADE_TIME * (cards.Count - 1 - i), delay: 0, Ease.In, andDestroy: true, onDone: null);
        }
        return cards.Count;
    }

    /// <summary>Removes all that is laid open, at once. Its flights end with it and report nothing.</summary>
    public void DestroyAllCards()
    {
        tableReturn?.Cancel();
        tableReturn = null;
        ClearAllMelds();
        foreach (var child in clientMeldsHolder.Children.Concat(opponentMeldsHolder.Children).ToArray())
            child.DestroyNow();
        clientDeadwoodHolder.ResetDeadwood();
        opponentDeadwoodHolder.ResetDeadwood();
    }

    protected override void OnStarted()
    {
        if (TableView.Instance is not { } screen)
            return;
        screen.OnClearCards += FoldCards;
        AtEnd(() => screen.OnClearCards -= FoldCards);
    }
}
