using System.Numerics;
using common;
using Engine;

namespace rummy.views;

/// <summary>A plain message that a round or the match has ended.</summary>
public sealed class RummyTempPopup : PopupBase
{
    public Text boldText = null!;
    public Text normalText = null!;

    /// <summary>The popup then lies lower, and leaves the table bright.</summary>
    public bool isEndMatch;

    public void EndRound(string message, bool isEndGame)
    {
        boldText.Content = isEndGame ? "game ended" : "round ended";
        normalText.Content = message;
    }

    public void Fade() => UpdatePopupAlpha(.5f);

    public override Vector2 GetPosition() => isEndMatch ? new(0, 113.9f) : base.GetPosition();

    public override float GetBGDarkness() => isEndMatch ? 0 : base.GetBGDarkness();

    public override void CloseButtonClicked() => Leave();
}
