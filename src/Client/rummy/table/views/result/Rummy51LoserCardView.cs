using System.Collections;
using System.Globalization;
using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The end of a Contract round. The loser's cards fly into a framed row; the last card and the bonus are clips of <see cref="endRoundAnimatior"/>.</summary>
public sealed class Rummy51LoserCardView : LoserCardView
{
    private const float CARD_WIDTH = 152;
    private const float SPACE_BETWEEN_CARDS = CARD_WIDTH / 2;
    private const float FRAME_WIDTH_MIRGIN = 70;
    private const float FRAME_WIDTH_EXTRA_MIRGIN = 5;
    private const float FRAME_HEIGTH = 271.25f;
    private const float OpponentCardScale = .3f;
    private const float CardTime = .35f;
    private const double FlyingTextTime = .5;
    private const float FlyingTextHeight = 200;
    private const double TotalFlightTime = .3;
    private const double PauseBeforeBonus = .1;

    /// <summary>Seconds from the bonus to the end of the match, which leave four for the sum.</summary>
    private const double BonusTime = 4.6;

    /// <summary>The frame around the row; it has the same parent and centre as <see cref="loserCardHolder"/>.</summary>
    public Node meld_bg_rect = null!;

    public Node loserCardHolder = null!;

    /// <summary>Holds the flying texts, above all cards.</summary>
    public Node flyingTextHolder = null!;

    /// <summary>The figure on the board, which ends as the round's points.</summary>
    public Text endAnimationPoints = null!;

    public Animator endRoundAnimatior = null!;
    public Rummy51OverlayEndRound overlay = null!;
    public Template pointsFlyingText = null!;

    /// <summary>Stands for the winner's last card. It has a <see cref="CardFlight"/>.</summary>
    public GamePieceView m_knockerCard = null!;

    /// <summary>Is put where the last card sets off.</summary>
    public Node lastCardOrigin = null!;

    /// <summary>Where the last card is held up.</summary>
    public Node spotlight = null!;

    private readonly List<GamePieceView> loserHand = [];
    private Card? knockerCardModel;
    private Routine? building;
    private Tween? totalFlight;
    private Tween? leaving;

    /// <summary>The loser's cards, in the order of the row.</summary>
    public IReadOnlyList<GamePieceView> LoserHand => loserHand;

    private static BaseTableAnimationView Surface => BaseTableAnimationView.Instance
        ?? throw new InvalidOperationException("A round's end is to be shown, but there is no play surface.");

    private Node pointsHolder => points.Node.Parent!;

    public override void PlayLoserHand(List<GamePieceView> loserGamePieceViewList, float delay, bool playerLost, Action? animDone)
    {
        HideLoserCardView();
        loserHand.AddRange(loserGamePieceViewList);
        ShowNames(playerLost, "cards");
        SetupLoserFrame(loserHand.Count);
        EnableLoserCardView(true);
        BuildLoserHand(playerLost);
        building = Run(StartBuildingMeld(delay, animDone));
    }

    public override void OnReconnection(bool isNewRound, bool isEndGame)
    {
        if (isNewRound || building == null)
        {
            HideLoserCardView();
            return;
        }
        StopCounting();
        pointsHolder.Active = false;
        loserHand.Each((piece, index) => Fly(piece, index, seconds: 0));
    }

    public override void FadeOut(double seconds) => leaving = Node.GetOrAdd<Group>().FadeTo(0, seconds);

    public override void HideLoserCardView()
    {
        leaving?.Cancel();
        Node.GetOrAdd<Group>().Opacity = 1;
        StopCounting();
        building = null;
        loserHand.ForEach(piece => piece.Node.DestroyNow());
        loserHand.Clear();
        EnableLoserCardView(false);
    }

    public override void PlayLastCardForOpponent(bool isHunt, Card knockerCard)
    {
        knockerCardModel = knockerCard;
        RouteLastCard(from: Surface.opponentHolder);
        PlayLastCard(isHunt ? "LastCardOPHunt" : "LastCardOPGoingOut", isHunt);
    }

    public override void PlayLastCardForPlayer(bool isHunt, bool playHuntFromCenter, bool isLastCardExist, GamePieceView? knockerCard)
    {
        if (!isLastCardExist || knockerCard == null)
        {
            PlayLastCard(isHunt ? "LastCardPlayerHuntNoCard" : "LastCardPlayerGoingOutNoCard", isHunt);
            return;
        }
        knockerCardModel = knockerCard.CardModel;
        RouteLastCard(from: knockerCard.Node);
        var huntClip = playHuntFromCenter ? "LastCardPlayerHuntFromCenter" : "LastCardPlayerHunt";
        PlayLastCard(isHunt ? huntClip : "LastCardPlayerGoingOut", isHunt);
    }

    /// <summary>The clips fade the card themselves.</summary>
    public override void FadeOutLastCard() { }

    public void ShowCardFace() => m_knockerCard.SetCard(knockerCardModel, changeName: false, showFace: true);

    public void ShowCardBack() => m_knockerCard.SetCard(TableGraphicsLoader.Instance.CardBack);

    public void PlayLandingOfLastCard() => Sounds.PlayPlayerPlacingCardOnTable();

    public void AddBonus(bool isHunt) => ShowOnBoard(pointValue + BonusFor(isHunt));

    private void ShowOnBoard(int total) => endAnimationPoints.Content = total.ToString(CultureInfo.InvariantCulture);

    private void PlayLastCard(string clip, bool isHunt)
    {
        endRoundAnimatior.Play(clip);
        PlayLastCardSound(isHunt);
    }

    /// <summary>The player's own piece is destroyed as the flight begins, so a node of this view takes its place and size.</summary>
    private void RouteLastCard(Node from)
    {
        lastCardOrigin.Size = from.Size;
        lastCardOrigin.WorldMatrix = from.WorldMatrix;
        m_knockerCard.Node.Get<CardFlight>()!.Route(lastCardOrigin, spotlight, Surface.PileView.GetCardsHolder());
    }

    private void EnableLoserCardView(bool enable) => meld_bg_rect.Active = pointsHolder.Active = enable;

    private void SetupLoserFrame(int cardsInGroup)
    {
        meld_bg_rect.Size = new(2 * CARD_WIDTH + (CARD_WIDTH - SPACE_BETWEEN_CARDS) * cardsInGroup + FRAME_WIDTH_MIRGIN, FRAME_HEIGTH);
        pointsHolder.X = meld_bg_rect.Width / 2 - pointsHolder.Width / 10;
    }

    private Vector2 GetTarget(int index) =>
        new(CARD_WIDTH / 1.5f - meld_bg_rect.Width / 2 + FRAME_WIDTH_MIRGIN + FRAME_WIDTH_EXTRA_MIRGIN + CARD_WIDTH / 4 + SPACE_BETWEEN_CARDS * index, 0);

    /// <summary>The opponent's cards stay unseen until each one sets off.</summary>
    private void BuildLoserHand(bool playerLost)
    {
        foreach (var piece in loserHand)
        {
            OpenCards.Adopt(loserCardHolder, piece);
            piece.Node.Active = playerLost;
            if (!playerLost)
                piece.Node.Scale = new(OpponentCardScale);
        }
    }

    private void StopCounting()
    {
        building?.Stop();
        totalFlight?.Finish();
        loserHand.ForEach(piece => piece.CancelTweens());
        flyingTextHolder.Children.ToList().ForEach(text => text.DestroyNow());
        SetTotal(0);
        endRoundAnimatior.Play("Reset");
    }

    private IEnumerator StartBuildingMeld(float delay, Action? anim_done)
    {
        yield return Wait.Seconds(delay, Clock.Real);
        Tween? lastFlight = null;
        foreach (var (index, piece) in loserHand.Index())
        {
            lastFlight = Fly(piece, index, CardTime).Then(() => CountCard(piece, index));
            yield return Wait.Seconds(CardTime, Clock.Real);
        }

        // The flights follow game time, which falls behind on a slow machine. The total must have every card.
        while (lastFlight is { IsRunning: true })
            yield return Wait.Step;
        yield return Wait.Seconds(TotalFlightTime);
        MoveTotalToBoard();
        yield return Wait.Seconds(TotalFlightTime + PauseBeforeBonus);
        var isHunt = Table.IsWonByHunt;
        overlay.SetBonusDynamicScoreText(BonusFor(isHunt));
        endRoundAnimatior.Play(isHunt ? "Hunt" : "GoingOut");
        yield return Wait.Seconds(BonusTime);
        anim_done?.Invoke();
    }

    private void CountCard(GamePieceView piece, int index)
    {
        Sounds.PlayDeadwoodPut();
        Sounds.PlayLoserCard(index);
        AnimatePointText(AddPoints(piece, CardTime), piece);
    }

    private Tween Fly(GamePieceView piece, int index, double seconds)
    {
        piece.Node.Active = true;
        return OpenCards.Fly(piece, GetTarget(index), seconds, Ease.Sine.Out);
    }

    private void AnimatePointText(int value, GamePieceView piece)
    {
        var text = pointsFlyingText.Open(flyingTextHolder);
        text.GetBelow<Text>()!.Content = $"+{value}";
        text.Position = piece.Node.Position - new Vector2(0, CARD_WIDTH / 2);
        text.MoveYTo(-FlyingTextHeight, FlyingTextTime, Ease.Sine.Out).Then(text.Destroy);
    }

    private void MoveTotalToBoard()
    {
        overlay.SetCardPoints(pointValue);
        ShowOnBoard(pointValue);
        endRoundAnimatior.Play("Init");
        var figure = endAnimationPoints.Node;
        var home = figure.Position;
        figure.CanvasPosition = pointsHolder.CanvasPosition;
        pointsHolder.Active = false;
        totalFlight = figure.MoveTo(home, TotalFlightTime, Ease.Expo.Out);
    }
}
