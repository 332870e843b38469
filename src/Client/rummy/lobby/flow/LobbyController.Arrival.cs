using System.Collections;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.piggy.controllers;
using cardGames.quests;
using common;
using common.ims;
using common.models;
using rummy.models;
using rummy.utils;

namespace rummy.controllers;

/// <summary>What greets the player when the welcome overlay has gone. The order decides which popup is seen first.</summary>
public sealed partial class LobbyController
{
    private const double LongestWaitForInvitation = 4;

    /// <summary>A first-time screen shows only while its flag is 0, and a flag that was never set does not read as 0.</summary>
    private static readonly string[] firstTimeFlags =
        ["Was_Kavrels_FTUE_Shown", "DailyMission_FTUE_Shown", "Topical_FTUE_Shown", "IN_GAME_DECKS_BUTTON_SHOWN", "MiniGame_FTUE_Shown"];

    private void HideWelcomeOverlay()
    {
        Popups.EndWaits();
        m_welcome_overlay?.LeadsToLobby = true;
        CloseWelcomeOverlay();
        if (AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game)
            GameController.Instance.GoToLobby(InThisChain(PostWelcomeOverlay));
        else
            PostWelcomeOverlay();
    }

    private void PostWelcomeOverlay()
    {
        var user = Player!;
        Track(29);
        Host.Preferences.SetInt(SeenLobbyKey, 1);
        Header?.UpdateProgressBarAvatar(user.GetMAvatar(), fullChange: false);
        if (user.NeverPlayed)
            Array.ForEach(firstTimeFlags, flag => ServerPlayerStateController.Instance.Set(flag, 0));
        StartReconnectFlow();
        // Whoever is on the way back to his match is greeted after it.
        PopupTiming.Instance.Owe(Greet, comesOnce: true);
    }

    private void Greet()
    {
        var user = Player!;
        ShowAccountNotices(user);
        ShowBonusIfEntitled(Bonus.BonusTypes.GeneralBonus);
        ShowBonusIfEntitled(Bonus.BonusTypes.FacebookConnect);
        MissionController.Instance.HandleAdHocMissionCollectFromLogin();
        IMSController.Instance.TriggerEvent(IMSController.EVENT_LOGIN, deleteAfterTriggering: false);
        if (NeedsFirstGame(user))
        {
            var isFirstToCome = !Popups.IsPopupShown;
            Run(OweFirstGame());
            if (isFirstToCome)
                return;
        }
        ShowPrizesAndUnlocks();
        ExternalParamsManager.Instance.ClearParams();
    }

    // Whoever has restarted in the first match is on the way back to it.
    private bool NeedsFirstGame(RummyUser user) =>
        StartFirstTimeUserExperienceMode() && user.GetOtherGameGamesPlayed() <= GameController.NO_FTUE_START_THRESHOLD && Store.LastGameID == null;

    /// <summary>A newcomer sees the reward of his invitation before his first match, if it comes soon.</summary>
    private IEnumerator OweFirstGame()
    {
        var login = chain;
        var latest = Host.Time.Real + LongestWaitForInvitation;
        while (isClaimingInvitation && Host.Time.Real < latest)
            yield return null;
        if (login == chain)
            PopupTiming.Instance.Owe(StartFirstGame);
    }

    /// <summary>The newcomer may have chosen a table by himself meanwhile.</summary>
    private void StartFirstGame()
    {
        if (NeedsFirstGame(Player!))
            StartFtueGame();
    }

    private void ShowAccountNotices(RummyUser user)
    {
        if (disconnectedPlatform != "")
            Popups.ShowReconnectToPlatformPopUP(disconnectedPlatform);
        disconnectedPlatform = "";
        if (user.Account_Status == CommonUser.AccountStatus.WarnBeforeBan)
            Popups.ShowBanUserPopup(AddMode.ShowAndRemove, user.Account_Status);
    }

    private static bool IsEntitledTo(Bonus.BonusTypes type) => Store.FindBonus(type, subType: 0) is { IsEntitled: true };

    private static void ShowBonusIfEntitled(Bonus.BonusTypes type)
    {
        if (IsEntitledTo(type))
            Popups.ShowGeneralBonusPopup(type, AddMode.DontShowIfPopupShown, close_delegate: null);
    }

    private void ShowPrizesAndUnlocks()
    {
        if (IsEntitledTo(Bonus.BonusTypes.Invite))
            Popups.ShowInviteBonusPopup(UpdateHeader);
        if (ContestsController.Instance.ContestsToClaim.Count > 0)
            ContestsController.Instance.ShowContestsPopup();
        // Before a popup that closes can note this level as told.
        UpdateContestsLock();
        HandleUnlockTable();
        CardGamesCollectiblesController.Instance.OnLobbyShown();
        QuestsController.Instance.HandleUnlock();
        PiggyController.Instance.CheckIfUnlockInTheBegin();
        ShowDailyMissionLobbyFTUE();
        ShowTopicalLobbyFTUE();
        ShowMiniGameLobbyFTUE();
    }
}
