using common;
using common.comm;
using common.ims.model;
using common.models;
using rummy.models;
using rummy.utils;

namespace rummy.controllers;

/// <summary>The way to a table and back, and what the lobby offers on the way.</summary>
public sealed partial class LobbyController
{
    /// <summary>True while a tap on a table is being handled; further taps are ignored then.</summary>
    public bool m_duringTableClick { get; private set; }

    public void ConnectToTable(IRummyMatch? match) => NotBuilt.Yet();

    public bool CanPlayInTable(IRummyMatch? rummyMatch) => NotBuilt.YetReturns(false);

    public void ShowSearchingForPlayers() => NotBuilt.Yet();

    public void UpdateOpponentAvatar() => NotBuilt.Yet();

    /// <summary>Leads back to the game that the login has reported as running, if there is one.</summary>
    public void StartReconnectFlow() => NotBuilt.Yet();

    /// <summary>Gives the running game up and returns to the lobby, after the scene that is being loaded, if there is one.</summary>
    public void OnReconnectFailed(string extraMessage)
    {
        GameServerManager.Instance.Disconnect();
        var scenes = AsyncSceneLoader.Instance;
        if (scenes.IsLoading)
        {
            scenes.AutomaticReturnDueToFailedReconect = true;
            scenes.AutomaticReturnMessage = extraMessage;
        }
        else
        {
            scenes.LoadLobbyScene(() => ExplainFailedReconnect(extraMessage), isReconnectFromGame: false);
        }
    }

    public void OnBackToLobbyAfterGame() => NotBuilt.Yet();

    /// <summary>True if the player is to be taken straight to a first game.</summary>
    public bool StartFirstTimeUserExperienceMode() => NotBuilt.YetReturns(false);

    /// <summary>May be waiting on <see cref="PopupManager.OnLastPopupClosed"/>, and must take itself off there.</summary>
    public void StartFtueGame() => NotBuilt.Yet();

    public void HandleUnlockTable() => NotBuilt.Yet();

    public void UpdateContestsLock() => NotBuilt.Yet();

    public void ShowDailyMissionLobbyFTUE() => NotBuilt.Yet();

    public void ShowTopicalLobbyFTUE() => NotBuilt.Yet();

    public void ShowMiniGameLobbyFTUE() => NotBuilt.Yet();

    public void CheckForURLInvite() => NotBuilt.Yet();

    internal void ExplainFailedReconnect(string message)
    {
        if (message != "")
            Popups.ShowMessagePopup(message, AddMode.ShowAndRemove);
        Footer?.SetQuestOrTopicalButton();
    }

    private void OnBackButtonClicked() => NotBuilt.Yet();

    private void OnSessionTimeout() => NotBuilt.Yet();

    private void HandleAlbumStates() => NotBuilt.Yet();

    private void VideoRewardsBonus(Bonus.BonusTypes bonusType, IMSInteractionZone? originIZone) => NotBuilt.Yet();

    private void OnVideosNotAvailable(Bonus.BonusTypes bonusType, IMSInteractionZone? originIzone) => NotBuilt.Yet();
}
