using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>One meld that is laid open at the end of a round. It keeps its width when cards are laid off on it.</summary>
[Element]
public sealed class MeldView : Component
{
    public const float DELAY_BETWEEN_DESCENDING_CARDS_IN_MELD = .25f;
    public const float MELD_TIME_IN_AIR = .1f;
    public const float RELATIVE_END_LIFT_OFF_POINT = .2f;
    public const float LIFT_OFF_TIME = .35f;
    public const float LAND_IN_MELD_TIME = .5f;
    public const float SHIFT_IN_HAND_TIME = .35f;

    private const float PlayerLaunchGap = .1f;
    private const float PlayerMoveTime = .2f;
    private const float OpponentLaunchGap = .08f;
    private const float OpponentMoveTime = .35f;
    private const float HoverHeight = 100;
    private const float LiftedZoom = 1.4f;

    private readonly List<GamePieceView> cardViews = [];

    /// <summary>The server's id of the meld.</summary>
    public string? Meld_id { get; set; }

    public int NumOfCardsInMeld => cardViews.Count;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    /// <summary>Seconds from the start of a meld to the start of the next.</summary>
    public static float TimeToBuild(int cards, bool playerMeld) => .02f + (playerMeld
        ? (cards - 1) * DELAY_BETWEEN_DESCENDING_CARDS_IN_MELD + MELD_TIME_IN_AIR + PlayerMoveTime
        : (cards - 1) * OpponentLaunchGap + OpponentMoveTime);

    /// <param name="animDone">Runs when the first card has landed.</param>
    /// <param name="cardMoveDone">Runs whenever a card has landed.</param>
    /// <param name="cardsSpace">The gap between two cards; negative lets them overlap.</param>
    public void Init(List<GamePieceView> cardsInMeld, float delay, int sortingOrder, bool oppoMeld, Action? animDone, Action? cardMoveDone, float cardsSpace)
    {
        Node.GetOrAdd<Canvas>().Order = sortingOrder;
        cardViews.AddRange(cardsInMeld);
        cardViews.ForEach(card => OpenCards.Adopt(Node, card));
        for (var i = 0; i < cardViews.Count; i++)
        {
            var index = i;
            var card = cardViews[index];
            var slot = Slot(index * (OpenCards.Width + cardsSpace));
            var launch = oppoMeld ? index * OpponentLaunchGap : (cardViews.Count - 1 - index) * PlayerLaunchGap;
            Delay(delay + launch, () => MoveCard(card, index, slot, oppoMeld, index == 0 ? cardMoveDone + animDone : cardMoveDone), Clock.Real);
        }
    }

    /// <param name="AnimDone">Runs when the meld's first card has settled.</param>
    public void AddCardToMeld(GamePieceView card_to_add, bool attachToLeft, float delay, Action? AnimDone) => Delay(delay, () =>
    {
        var index = attachToLeft ? 0 : cardViews.Count;
        OpenCards.Adopt(Node, card_to_add, index);
        cardViews.Insert(index, card_to_add);
        card_to_add.MarkAsLaidOff();
        for (var i = 0; i < cardViews.Count; i++)
        {
            var slot = Slot((Node.Width - OpenCards.Width) * i / (cardViews.Count - 1));
            var done = i == 0 ? AnimDone : null;
            if (i == index)
                FlyIn(card_to_add, slot, done);
            else
                OpenCards.Fly(cardViews[i], slot, SHIFT_IN_HAND_TIME, Ease.Sine.InOut).Then(() => done?.Invoke());
        }
    }, Clock.Real);

    public void InstantMoveCard(int index, Vector2 target) => OpenCards.Fly(cardViews[index], target, 0, Ease.Linear);

    public void Remove() => Node.DestroyNow();

    protected override void OnCreated()
    {
        if (TableView.Instance is not { } screen)
            return;
        screen.OnCardsFolded += Remove;
        AtEnd(() => screen.OnCardsFolded -= Remove);
    }

    private static void FlyIn(GamePieceView card, Vector2 slot, Action? done)
    {
        card.IsAloft = true;
        var lifted = Vector2.Lerp(card.Node.Position, slot, RELATIVE_END_LIFT_OFF_POINT);
        OpenCards.Fly(card, lifted, LIFT_OFF_TIME, Ease.Sine.Out, LiftedZoom).Then(() =>
        {
            card.IsAloft = true;
            OpenCards.Fly(card, slot, LAND_IN_MELD_TIME, Ease.In).Then(() =>
            {
                Sounds.PlayAddToMeld();
                done?.Invoke();
            });
        });
    }

    /// <summary>The place of a card whose left edge is that far from the meld's.</summary>
    private Vector2 Slot(float left) => new(left + (OpenCards.Width - Node.Width) / 2, 0);

    private void MoveCard(GamePieceView card, int index, Vector2 slot, bool oppoMeld, Action? done)
    {
        if (index == 0)
            done = (oppoMeld ? Sounds.PlayOppSeriesReveal : Sounds.PlayPlayerSeriesReveal) + done;
        if (oppoMeld)
        {
            OpenCards.Fly(card, slot, OpponentMoveTime, Ease.Sine.Out).Then(() => done?.Invoke());
            return;
        }
        OpenCards.Fly(card, new(card.Node.X, -HoverHeight), PlayerMoveTime, Ease.Back.InOut, LiftedZoom);
        var hover = index * DELAY_BETWEEN_DESCENDING_CARDS_IN_MELD + MELD_TIME_IN_AIR;
        Delay(PlayerMoveTime + hover, () => OpenCards.Fly(card, slot, PlayerMoveTime, Ease.Back.In).Then(() => done?.Invoke()));
    }
}
