using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Runs the login and prepares the lobby.</summary>
public sealed class LobbyController : Component
{
    public static LobbyController Instance => Singles.Get<LobbyController>();

    public bool IsLobbyScene { get; set; } = true;

    /// <summary>The tabs of the lobby's pages set these two, by the banners that the server has sent.</summary>
    public bool isJokersTabAvailable;
    public bool isVariantBannerTabAvailable;

    /// <summary>Where the player stood before the last match. The experience bar fills from there.</summary>
    public int OldLevel { get; set; }
    public long OldXP { get; set; }
    public long OldThreshold { get; set; }

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Removes all popups and logs in again. Static, because it is also called while the lobby is not loaded.</summary>
    public static void LoginAfterSessionTimeoutFromGameScene() => NotBuilt.Yet();

    public void ConnectToTable(IRummyMatch? match) => NotBuilt.Yet();

    internal void RefreshLoadedLobby(bool isReconnectFromGame) => NotBuilt.Yet();

    internal void ExplainFailedReconnect(string message)
    {
        if (message != "")
            PopupManager.Instance.ShowMessagePopup(message, AddMode.ShowAndRemove);
    }

    public bool CanPlayInTable(IRummyMatch? rummyMatch) => NotBuilt.YetReturns(false);

    public void ShowSearchingForPlayers() => NotBuilt.Yet();

    public void UpdateOpponentAvatar() => NotBuilt.Yet();
}
