using common;
using common.ims.views;
using Engine;
using static rummy.views.GenericLobbyButtonView;

namespace rummy.views;

/// <summary>The game room is open while the server has a banner for it. That banner also takes the button's clicks.</summary>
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
        data.LobbyButtonNewState = ShouldButtonBeActive ? LobbyButtonState.Running : LobbyButtonState.Closed;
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
