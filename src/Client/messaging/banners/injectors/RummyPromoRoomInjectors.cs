using cardGames.ims;
using common.ims;
using rummy.views;

namespace rummy.ims;

/// <summary>A promotional world made of banners. Gestures on it move the lobby like those on any other world; only a tap runs an action.</summary>
public class RummyIMSPromoRoomInjector : CardGamesIMSPromoRoomInjector
{
    public override void StartSwipe() => StepSwipe.Instance?.StartSwipe();

    public override void ExecuteAction() => StepSwipe.Instance?.StartSwipe(() => IMSController.Instance.ExecuteAction(m_iZone));

    public override void EndSwipe() => StepSwipe.Instance?.EndSwipe(dont_drag: false);

    public override void DragEvent() => StepSwipe.Instance?.OnFingerDrag(null);

    /// <summary>The content shows the room's name itself.</summary>
    public override void HandlePromoRoomHeader() => m_loaded_asset.Find("Header")?.Active = true;

    protected override void BannerInject() { }
}
