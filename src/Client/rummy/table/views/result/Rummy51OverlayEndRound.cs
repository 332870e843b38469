using System.Globalization;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The board of a Contract round's points, and the operations that the clips of the round's end call.</summary>
[Element]
public sealed class Rummy51OverlayEndRound : Component
{
    public Text cardPoints = null!;
    public Text bonusText = null!;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private Rummy51LoserCardView rummy51LoserCardView => Node.GetAbove<Rummy51LoserCardView>()!;

    public void SetCardPoints(int points) => cardPoints.Content = points.ToString(CultureInfo.InvariantCulture);

    public void SetBonusDynamicScoreText(int score) => bonusText.Content = $"+{score}";

    public void AddHuntBonus() => AddBonus(isHunt: true);

    public void AddGoingOutBonus() => AddBonus(isHunt: false);

    public void UpdateScore()
    {
        GameController.Instance.RaiseScoresUpdated();
        TableView.Instance?.TableContentsView.ShowCountdownPanel();
        TableView.Instance?.TableContentsView.FinalRoundEndGame();
    }

    public void PlayHuntAdditionalSound() => Sounds.PlayAdditionalPoints();

    public void PlayToEndRoundPerspective() => BaseTableAnimationView.Instance?.AnimateTableToEndRoundPerspective();

    public void ShowCardFace() => rummy51LoserCardView.ShowCardFace();

    public void ShowCardBack() => rummy51LoserCardView.ShowCardBack();

    private void AddBonus(bool isHunt)
    {
        rummy51LoserCardView.AddBonus(isHunt);
        Sounds.PlayScoreBubbles();
    }
}
