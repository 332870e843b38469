using common;
using common.utils;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The discard pile. Its pieces are the children of one holder, the top one last.</summary>
public class PickFromDiscardButtonView : CardSourceView
{
    /// <summary>Deeper pieces are covered anyway, and their shadows would add up to black.</summary>
    private const int DrawnPieces = 5;
    private const float FadeTime = .5f;

    public Node? pileHolder;

    /// <summary>A copy of the opening card over which light passes while the player may take it.</summary>
    public Picture shinyCardPlaceHolder = null!;

    public Node PileArea => Node;

    /// <summary>Both players have passed the opening card, and the player is to draw the first card of the deck.</summary>
    public bool IsOpeningCardRefused => table.State == RummyGameState.PlayerTurnDraw && TableController.PassKnockView is { HasPlayerPassed: true }
        && table.CardsRemainingInDeck == Game.GinRules?.InitialDeckSize;

    public virtual void SetPile() => pileHolder ??= Node.Find("Discard Pile anchor");

    public Node GetCardsHolder() => pileHolder ?? throw new InvalidOperationException($"{this} has no holder for its pieces: set pileHolder.");

    public int GetNumOfCards() => GetCardsHolder().Children.Count;

    public GamePieceView GetCard(int index) => GetCardsHolder().Children[index].Get<GamePieceView>()!;

    /// <summary>Null if the pile is empty.</summary>
    public GamePieceView? GetTopCard() => GetNumOfCards() == 0 ? null : GetCard(GetNumOfCards() - 1);

    public bool IsTopCardAJoker() => GetTopCard()?.CardModel?.IsJoker == true;

    public override GamePieceView? HandleClick()
    {
        if (!Interactable || LiftTopCard() is not { } piece)
            return null;
        Sounds.PlayDrawingCardFromDeck();
        TableController.PassKnockView?.Hide();
        return Take(piece, Game.SendPickUpCardFromDiscardPile);
    }

    public override GamePieceView? LiftTopCard()
    {
        StopShakeAnimation();
        TurnOffShinyCard();
        ShowTopPieces();
        return GetTopCard();
    }

    public void AddShineToCard()
    {
        if (GetTopCard() is not { } top)
        {
            LoggerController.Error("card was not found in pile to add shine effect");
            return;
        }
        shinyCardPlaceHolder.Art = top.GetSpriteForShine();
        shinyCardPlaceHolder.Node.Turn = top.Node.Turn;
        shinyCardPlaceHolder.Node.Active = true;
    }

    public void TurnOffShinyCard() => shinyCardPlaceHolder.Node.Active = false;

    public override void ShakeCard()
    {
        if (GetTopCard() is { IsTravelling: false } top)
            Shake(top.Node);
    }

    public void ClearDiscardPile() => DestroyAllBut(0);

    public void ClearDiscardPileExceptLastCard() => DestroyAllBut(1);

    public void FadeCards() => GetCardsHolder().AllBelow<Visual>().Each(visual => visual.FadeTo(0, FadeTime));

    public override void HandleEnterGameState(RummyGameState state)
    {
        Interactable |= IsOpenIn(state);
        if (state != RummyGameState.PlayerPass)
            return;
        // After a reconnect the pile is rebuilt later in this frame.
        InvokingUtils.InvokeNextFrame(() =>
        {
            if (table.State == RummyGameState.PlayerPass && TableController.draggedCard == null)
                AddShineToCard();
        }, this);
    }

    public override void HandleExitGameState(RummyGameState state)
    {
        Interactable &= !IsOpenIn(state);
        if (state == RummyGameState.PlayerPass)
            TurnOffShinyCard();
    }

    /// <summary>Catches up with the table after a reconnect.</summary>
    public void Refresh()
    {
        Interactable = false;
        StartListeningToTableEvents();
        LoggerController.Write("Pick button reconnect with state: " + table.State);
        TurnOffShinyCard();
        HandleEnterGameState(table.State);
    }

    protected override void OnCreated() => SetPile();

    protected override void OnLateUpdate()
    {
        ShowTopPieces();
        // The player may exchange his deck while the card shines.
        if (shinyCardPlaceHolder.Node.Active)
            shinyCardPlaceHolder.Art = GetTopCard()?.GetSpriteForShine();
    }

    private static bool IsOpenIn(RummyGameState state) => state is RummyGameState.PlayerPass or RummyGameState.PlayerTurnDraw or RummyGameState.PlayerTurnDiscard;

    private void ShowTopPieces()
    {
        var pieces = GetCardsHolder().Children;
        for (var i = 0; i < pieces.Count; i++)
            pieces[i].Active = i >= pieces.Count - DrawnPieces;
    }

    private void DestroyAllBut(int kept) => GetCardsHolder().Children.SkipLast(kept).ToList().ForEach(piece => piece.DestroyNow());
}
