using System.Collections;
using System.Globalization;
using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The end of a tile round: the winner's last tile, the title, the loser's tiles in two rows with their total, and the bonus.</summary>
public sealed partial class TessoraLoserCardView : LoserCardView
{
    private const int MostTiles = 14;
    private const double TileFlightTime = .35;
    private const double SecondsUntilCountdown = 1;

    public int maxRowAmount = 7;
    public float tileXDiff = 108;
    public float tileYDiff = 152;

    /// <summary>Seconds between two tiles.</summary>
    public float countDownDelay = .05f;

    /// <summary>Seconds from the last tile's start to the bonus, in which the tiles can be looked at.</summary>
    public double postMoveCardDelay = 2.5;
    public double bonusAddTime = 3.2;

    /// <summary>The last tile and the melds of the board go with these.</summary>
    public float fadeOutDuration = .3f;
    public Ease fadeOutEase = Ease.Back.In;

    public TessoraPlayerTileAnimation TessoraPlayerTileAnimation = null!;
    public Template tilePrefab = null!;

    /// <summary>Its middle is that of the first row.</summary>
    public Node loserCardHolder = null!;
    public Node pointCalculationHolder = null!;
    public Text bonusDynamicScoreText = null!;
    public Animator animator = null!;

    /// <summary>Rays and confetti, which only the player's own win has.</summary>
    public Node cheer = null!;

    private readonly List<TileView> loserHand = [];
    private Routine? pointCalculation;
    private Action? OnPlayLoserHandDone;
    private Engine.Timer? showingCountdown;

    /// <summary>The loser's tiles, in the order of the rows.</summary>
    public IReadOnlyList<TileView> LoserHand => loserHand;

    public override void PlayLastCardForOpponent(bool isHunt, Card knockerCard)
    {
        PlayLastCardSound(isHunt);
        var tile = tilePrefab.Open<TileView>(Singles.Get<TableAnimationsViewTessora>().opponentHolder);
        tile.SetCard(knockerCard, changeName: true, showFace: false);
        TessoraPlayerTileAnimation.StartTessoraAnimation(tile, oppWin: true, isHunt, () => PlayGoingOutTitleAnimation(isHunt, isPlayerWin: false));
    }

    public override void PlayLastCardForPlayer(bool isHunt, bool playHuntFromCenter, bool isLastCardExist, GamePieceView? knockerCard)
    {
        PlayLastCardSound(isHunt);
        if (isLastCardExist && knockerCard is TileView tile)
            TessoraPlayerTileAnimation.StartTessoraAnimation(tile, oppWin: false, isHunt, () => PlayGoingOutTitleAnimation(isHunt, isPlayerWin: true));
        else
            PlayGoingOutTitleAnimation(isHunt, isPlayerWin: true);
    }

    /// <summary>During a reconnect there is no title. The count that waits for it is dropped by the snapshot.</summary>
    public void PlayGoingOutTitleAnimation(bool isHunt, bool isPlayerWin)
    {
        if (GameController.Instance.IsInReconnect)
            return;
        cheer.Active = isPlayerWin;
        animator.Play(isHunt ? "Tessora" : "GoOut");
    }

    public override void FadeOutLastCard() => TessoraPlayerTileAnimation.FadeOutTile(fadeOutDuration, fadeOutEase);

    public override void PlayLoserHand(List<GamePieceView> loserGamePieceViewList, float delay, bool playerLost, Action? animDone)
    {
        RemoveLoserHand();
        SetTotal(0);
        OnPlayLoserHandDone = animDone;
        ShowNames(playerLost, "tiles");
        animator.SetSwitch("PlayerWin", !playerLost);
        pointCalculationHolder.Active = true;
        foreach (var tile in loserGamePieceViewList.Cast<TileView>())
        {
            tile.StopTravel();
            tile.SelfDisplace(andRemoveHolder: true);
            tile.EnableRaycasting(false);
            tile.Visual.Decolor(immediately: false);
            loserCardHolder.Attach(tile.Node, keepPlace: true);
            loserHand.Add(tile);
            if (playerLost)
                continue;
            tile.Node.Scale = Vector2.Zero;
            tile.SetCard(sprite: null);
        }
        pointCalculation = Run(PointCalculationAnimation(delay, countDownDelay, turnsOver: !playerLost));
    }

    /// <summary>A count that is running goes on to its bonus without further points, unless a new round has begun.</summary>
    public override void OnReconnection(bool isNewRound, bool isEndGame)
    {
        var completesCount = pointCalculation != null && !isNewRound;
        if (isEndGame || !completesCount)
            HideLoserCardView();
        if (completesCount)
        {
            pointCalculation?.Stop();
            pointCalculation = Run(CompleteCount());
        }
        showingCountdown?.Cancel();
        if (!isEndGame && !isNewRound)
            showingCountdown = Delay(SecondsUntilCountdown, () => TableView.Instance?.TableContentsView.ShowCountdownPanel());
    }

    public override void HideLoserCardView()
    {
        RemoveLoserHand();
        pointCalculationHolder.Active = false;
        TessoraPlayerTileAnimation.KillPlayerWinAnimation();
        animator.Play("Game State");
    }

    /// <summary>The place of a tile in <see cref="loserCardHolder"/>. Both rows are centred.</summary>
    public Vector2 GetTarget(int i, int tileCount)
    {
        if (i >= MostTiles)
        {
            LoggerController.Error("Loser started with more then 14 cards");
            return Vector2.Zero;
        }
        var row = i < maxRowAmount ? 0 : 1;
        var columns = row == 0 ? Math.Min(tileCount, maxRowAmount) : tileCount - maxRowAmount;
        return new(tileXDiff * (i - row * maxRowAmount - (columns - 1) / 2f), tileYDiff * row);
    }

    private void RemoveLoserHand()
    {
        pointCalculation?.Stop();
        pointCalculation = null;
        loserHand.ForEach(tile => tile.Node.DestroyNow());
        loserHand.Clear();
    }

    private IEnumerator CompleteCount()
    {
        // The snapshot is still being applied, and cancels every tween of the table.
        yield return Wait.Step;
        yield return PointCalculationAnimation(delay: 0, waitTime: 0, turnsOver: false);
    }

    /// <param name="waitTime">Seconds between two tiles; with 0 they go together and add no points.</param>
    private IEnumerator PointCalculationAnimation(float delay, float waitTime, bool turnsOver)
    {
        yield return Wait.Seconds(delay, Clock.Real);
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.EndGame, internalStep: 4);
        foreach (var (index, tile) in loserHand.Index())
        {
            MoveCard(tile, GetTarget(index, loserHand.Count), waitTime, turnsOver);
            if (waitTime > 0)
                yield return Wait.Seconds(waitTime, Clock.Real);
        }
        yield return Wait.Seconds(postMoveCardDelay);

        var isHunt = RummyModelManager.Instance.GetTable() is { IsWonByHunt: true };
        bonusDynamicScoreText.Content = $"+{BonusFor(isHunt)}";
        animator.Play(isHunt ? "AddPointsTessora" : "AddPointsGoOut");
        Sounds.PlayScoreBubbles();
        yield return Wait.Seconds(bonusAddTime);

        pointCalculation = null;
        HideLoserCardView();
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.EndGame, internalStep: 5);
        OnPlayLoserHandDone?.Invoke();
    }

    private void MoveCard(TileView tile, Vector2 target, float waitTime, bool turnsOver)
    {
        // Without a turn this shows the face at once, also that of a tile which a reconnect has stopped half way.
        tile.TurnOver(turnsOver ? TileFlightTime : 0);
        tile.Visual.ShowShadow(delay: 0, TileFlightTime);
        tile.Travel(new(target, TileFlightTime, Ease.Sine.InOut, Ease.Sine.InOut) { IsTransit = false }, landed: () =>
        {
            if (waitTime == 0)
                return;
            Sounds.PlayLoserTile();
            AddPoints(tile, waitTime);
        });
    }

    private void ShowWithBonus(bool isHunt) => points.Content = (pointValue + BonusFor(isHunt)).ToString(CultureInfo.InvariantCulture);
}
