using common;

namespace rummy.views;

/// <summary>Tells the player that his name isn't allowed.</summary>
public sealed class RummyCensorshipPopupView : PopupBase
{
    public void onClickHandler() => Leave();

    public override void CloseButtonClicked() => onClickHandler();
}
