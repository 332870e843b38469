using common;
using common.ims.views;
using Engine;
using static rummy.views.GenericLobbyButtonView;

namespace rummy.views;

/// <summary>
/// The game room is open while the server has a banner for it, which also takes the button's clicks. Without one the button tells players below the
/// room's level when it opens.
/// </summary>
public sealed class GameRoomLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    private const string Location = "F6";

    private bool didSetEvents;

    public Template bannerTemplate = null!;

    public override MetaType metaType => MetaType.GameRoom;
    public bool ShouldButtonBeActive { get; set; }

    public void SetGameRoomToActiveArrived(int num) => SetActive(true);

    public void SetGameRoomToClosedArrived(int num) => SetActive(false);

    protected override bool Fill(GenericLobbyButtonData data)
    {
        if (!didSetEvents)
            SetAddedButtonParameters(CurrentButton!);
        var settings = LocalDataController.instance;
        data.BottomText = settings.GetSetting("SpecialRoomTitle", "Jokers Room");
        var minLevel = settings.GetSettingAsInt("MinLevelVariantRoom", 0);
        if (!ShouldButtonBeActive && !RunsFrom(minLevel, data))
        {
            data.OnclickAction = () => RummyPopupManager.Instance.ShowContentLocked(minLevel);
            return true;
        }
        data.LobbyButtonNewState = ShouldButtonBeActive ? LobbyButtonState.Running : LobbyButtonState.Closed;
        // Without an action the button would keep that of the locked room.
        data.OnclickAction = () => { };
        data.IsInteractable = ShouldButtonBeActive;
        data.ShouldShowNewIcon = ShouldButtonBeActive && settings.GetSettingAsBool("ShowVariantRoomNewIndicator", false);
        return true;
    }

    private static void SetIMSData(IMSBannerView_v2 banner, GenericLobbyButtonView btn)
    {
        banner.LinkedButton = btn.face.button;
        banner.Index = 0;
        banner.DestroyOnTimerExpired = true;
        banner.Location = Location;
    }

    private void SetAddedButtonParameters(GenericLobbyButtonView btn)
    {
        didSetEvents = true;
        var banner = btn.Node.GetBelow<IMSBannerView_v2>();
        if (banner == null)
        {
            banner = bannerTemplate.Open<IMSBannerView_v2>(btn.Node);
            SetIMSData(banner, btn);
        }
        banner.OnBannerDataArrived += SetGameRoomToActiveArrived;
        banner.OnNoBanner += SetGameRoomToClosedArrived;
        AtEnd(() =>
        {
            banner.OnBannerDataArrived -= SetGameRoomToActiveArrived;
            banner.OnNoBanner -= SetGameRoomToClosedArrived;
        });
        // The banner's template is inactive, so that it looks for its zone only now.
        banner.Node.Active = true;
    }

    private void SetActive(bool isActive)
    {
        ShouldButtonBeActive = isActive;
        UpdatedDataArrived(isActive);
    }
}
