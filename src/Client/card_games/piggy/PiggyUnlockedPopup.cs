using common;

namespace cardGames.views.popups;

/// <summary>Announces the piggy bank. A tap anywhere or the back key closes it.</summary>
public sealed class PiggyUnlockedPopup : OverlayPopupBase
{
    public override void CloseButtonClicked() => Leave();
}
