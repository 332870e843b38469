using System.Numerics;
using cardGames.models;
using common;
using common.utils;
using Engine;
using rummy.controllers;

namespace rummy.views;

// The start of a round, the knock, and the table's look at the end of a round. The clips are those of the controller's own node.
public abstract partial class BaseTableAnimationView
{
    public const double KNOCK_MOVE_UP_TIME = 5;
    public const double KNOCK_MOVE_DOWN_TIME = 5;
    public const double TABLE_MOVE_DOWN_TIME = .5;
    public const double TABLE_MOVE_UP_TIME = .5;
    public const float TABLE_SCALE_DOWN_FACTOR = .8f;

    public PlayerStartOppoStart roundNumberAnimationGO = null!;

    /// <summary>Shows the knock card; it has a <see cref="CardFlight"/>.</summary>
    public GamePieceView? m_knockerCard;

    /// <summary>Where the knock card is held up before it comes down on the pile.</summary>
    public Node? knockPlace;

    /// <summary>Says whether it is a knock or a gin.</summary>
    public Text? knockWord;

    public Node? m_tableGraphics;
    public Node? m_tableContents;

    private Card? m_knockerCardModel;

    public bool IsInKnockAnimation { get; protected set; }

    protected Animator m_tableAnims => Node.Get<Animator>() ?? throw new InvalidOperationException($"{this} has no clips.");

    /// <summary>Called when the deal has turned up the opening card. The first turn begins when the round's banner has gone.</summary>
    public void OnOpenCardDone(GamePieceView dealDeckCard, ShuffleView? shuffle) => roundNumberAnimationGO.InitPlayerStartOppoStartAnim(table, () =>
    {
        shuffle?.HideOpeningCard();
        ShowDeck(true);
        OpenHand();
        OppoHandCardsInfo.ShowIfWanted();
        PlayStartGameTurnAnimation(dealDeckCard, () => PutRealCardInDiscardPile(dealDeckCard, handlePassOwnership: true));
    });

    public virtual void PlayStartGameTurnAnimation(GamePieceView card, Action? action) => action?.Invoke();

    /// <summary>Stops the deal, the round's banner and the opponent's move; none of them reports its end.</summary>
    public void StopShuffleViewAnimations()
    {
        ShuffleView?.StopAnimation();
        roundNumberAnimationGO.Stop();
    }

    public virtual void AnimPlayerKnockGin()
    {
        var knock = MeldManager.CurrGameEndGameData;
        PlayKnock(knock.IsGin, knock.KnockGinCard, ShuffleView?.playerPlace);
    }

    public void OpponentKnocksAnimation()
    {
        var knock = MeldManager.CurrGameEndGameData;
        ShuffleView?.OpponentKnock(knock.IsGin, knock.KnockGinCard ?? throw new InvalidOperationException("The record of the opponent's knock has no card."));
    }

    /// <param name="knock">False for a gin.</param>
    public void AnimOppoKnockGin(bool knock, Card card)
    {
        OppoHandCardsInfo.Instance?.ShowGinHand(hasDrawn: false);
        PlayKnock(isGin: !knock, card, ShuffleView?.opponentPlace);
    }

    public virtual void ShowCardFace() => m_knockerCard?.SetCard(m_knockerCardModel, changeName: false, showFace: true);

    public virtual void ShowCardBack() => m_knockerCard?.SetCard(TableGraphicsLoader.Instance.CardBack);

    public void PlayLandingOfLastCard() => Sounds.PlayPlayerPlacingCardOnTable();

    public void SetKnockAnimationShouldBeOver() => IsInKnockAnimation = false;

    /// <summary>A slow knock without a clip: the card rises beside the pile, and then comes down on it.</summary>
    public void ClientKnockCardAnimation(Node card)
    {
        PileView.GetCardsHolder().Attach(card, keepPlace: true);
        card.ScaleTo(2.5f, KNOCK_MOVE_UP_TIME, Ease.Circ.Out);
        card.TurnTo(-15, KNOCK_MOVE_UP_TIME, Ease.Circ.Out);
        card.MoveTo(new Vector2(-440, -280), KNOCK_MOVE_UP_TIME, Ease.Circ.Out).Then(() => MoveToTable(card));
    }

    public void MoveToTable(Node card)
    {
        card.ScaleTo(1, KNOCK_MOVE_DOWN_TIME, Ease.Expo.In);
        card.TurnTo(0, KNOCK_MOVE_DOWN_TIME, Ease.Expo.In);
        card.MoveTo(Vector2.Zero, KNOCK_MOVE_DOWN_TIME, Ease.Expo.In);
    }

    /// <summary>Lets the table shrink and grow back.</summary>
    public void TableScaleDown()
    {
        foreach (var part in new[] { m_tableGraphics, m_tableContents }.OfType<Node>())
            part.ScaleTo(TABLE_SCALE_DOWN_FACTOR, TABLE_MOVE_DOWN_TIME, Ease.Circ.Out).Then(() => part.ScaleTo(1, TABLE_MOVE_UP_TIME, Ease.Expo.In));
    }

    public virtual void AnimTableToEndRound() => m_tableAnims.Play("TableToMeld");

    /// <summary>Called by the knock's clip: clears the middle of the table for the melds.</summary>
    public virtual void AnimateTableToEndRoundPerspective()
    {
        AnimTableToEndRound();
        Contents?.FinalRoundEndGame();
        HideDeckAndPile();
        ReleaseGameQueue();
        InvokingUtils.InvokeNextFrame(SetKnockAnimationShouldBeOver, this);
    }

    public void OnAnimTableToEndRoundDone() => TableView.Instance?.AnimationEventDone("TableAnim");

    public virtual void HideDeckAndPile()
    {
        HandView.Enabled = false;
        ShuffleView?.Node.Active = false;
        PileView.ClearDiscardPile();
        ShowDeck(false);
    }

    /// <summary>Here it only hides the opponent's cards, and the completion does not run.</summary>
    public virtual void EndRoundAnimation(bool isPlayer, CardsList hand, Action? OnAnimationComplete) => OppoHandCardsInfo.Instance?.Show(false);

    /// <summary>Ends the routines of a going out or a round's end, because a deal, a snapshot or the end of the match has overtaken them.</summary>
    public virtual void StopEndRoundAnimation() { }

    public void ResetTableAnimator() => m_tableAnims.Play("TableToNormal");

    public void SnapTableToNormal()
    {
        LoggerController.Write("normal table reset - snap");
        ResetTableAnimator();
    }

    public void AnimTableToNormal()
    {
        LoggerController.Write("normal table reset - anim");
        m_tableAnims.Play("TableToNormalAnim");
    }

    private void PlayKnock(bool isGin, Card? card, Node? from)
    {
        IsInKnockAnimation = true;
        m_knockerCardModel = card;
        if (from != null && knockPlace != null)
            m_knockerCard?.Node.Get<CardFlight>()?.Route(from, knockPlace, ShuffleView!.pilePlace);
        ShowCardFace();
        knockWord?.Content = isGin ? "Gin!" : "Knock!";
        m_tableAnims.Play("Knock");
        Game.RaiseKnockPressed();
    }
}
