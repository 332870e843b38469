using System.Numerics;
using Engine;
using rummy.controllers;

namespace rummy.views;

// What the clips of the titles and of the bonus call.
public sealed partial class TessoraLoserCardView
{
    private const float TilesFadeTime = .2f;

    public double PointsPumpTime = .3;
    public float PointsPumpAmount = .5f;

    public void PlayGoOutTitle() => Sounds.PlayTessoraKnockTitle(goOut: true);

    public void PlayTessoraTitle() => Sounds.PlayTessoraKnockTitle(goOut: false);

    /// <summary>The end of a title. Nothing is counted before it.</summary>
    public void OnAnimationDone()
    {
        BaseTableAnimationView.Instance?.AnimateTableToEndRoundPerspective();
        TableView.Instance?.HeaderView.ShowPanel(false);
    }

    public void AddBonusGoOut() => ShowWithBonus(isHunt: false);

    public void AddBonusTessora() => ShowWithBonus(isHunt: true);

    public void PumpPointsOpp() => Pump(TableView.Instance?.TableContentsView.opponentPlayerView);

    public void PumpPointsPlayer() => Pump(TableView.Instance?.TableContentsView.userPlayerView);

    public void UpdateScore() => GameController.Instance.RaiseScoresUpdated();

    public void FadeOutTiles() => loserHand.ForEach(tile => tile.FadeCard(TilesFadeTime, delay: 0, Ease.In, andDestroy: false, onDone: null));

    private void Pump(PlayerView? winner)
    {
        // A refresh may cancel the punch half way.
        if (winner?.currPoints.Node is { } score)
            score.PunchScale(PointsPumpAmount, PointsPumpTime, swings: .5f).WhenEnded(_ => score.Scale = Vector2.One);
        FadeOutTiles();
    }
}
