using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Runs the login and prepares the lobby.</summary>
public sealed class LobbyController : Component
{
    public static LobbyController Instance => Singles.Get<LobbyController>();

    public bool IsLobbyScene { get; set; } = true;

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
