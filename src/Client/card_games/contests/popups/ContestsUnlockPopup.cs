using common;

namespace cardGames.views.popups;

/// <summary>Announces that the player has reached the contests. A tap anywhere closes it.</summary>
public sealed class ContestsUnlockPopup : PopupBase
{
    /// <summary>Its clip brings a sound of its own.</summary>
    public ContestsUnlockPopup() => openingSound = "";

    public override float GetBGDarkness() => .9f;

    public void OnTapToContinue() => Leave();

    public override void CloseButtonClicked() => Leave();

    public void PlaySound() => CardGamesSoundsController.Instance.LeaderboardUnlocked();
}
