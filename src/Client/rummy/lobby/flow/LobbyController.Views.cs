using cardGames.collectibles.controllers;
using cardGames.quests;
using cardGames.topicals.models;
using common;
using Engine;
using rummy.views;

namespace rummy.controllers;

/// <summary>Fills the views of the lobby scene that is loaded.</summary>
public sealed partial class LobbyController
{
    private const int HighestLevelWithSignInButtons = 49;
    private const double SecondsUntilContestsLock = 1;

    public LobbyMainPanelView? Lobby_view { get => Living(field); private set; }

    private LobbyHeaderView? Header { get => Living(field); set; }

    private LobbyFooterView? Footer { get => Living(field); set; }

    public LobbyLeftPanelView? LeftPanel { get => Living(field); private set; }

    private LobbyLeftSocialButtonView? SocialButtons { get => Living(field); set; }

    /// <summary>Fills the lobby after a login.</summary>
    public void ShowLobby()
    {
        try
        {
            FillPanels();
            Header?.ShowHeaderGems();
        }
        // The login must end all the same: with an incomplete lobby the player can still reach the support.
        catch (Exception error)
        {
            LoggerController.Error($"{error.Message}\n{error.StackTrace}");
            LoggerController.Instance.SendLogDataToServer("LoginFailed", "ShowLobby exception", LogLocal: true);
        }
        SetSocialButtonsState();
        Track(22);
        UpdateHeader();
        CheckForURLInvite();
        Delay(SecondsUntilContestsLock, UpdateContestsLock, Clock.Real);
        m_duringTableClick = false;
    }

    public void UpdateHeader()
    {
        if (Player is not { } user || Header is not { } header)
        {
            // After a login at a table there is no header yet; the lobby that follows fills its own.
            if (IsLobbyScene)
                LoggerController.Error("Cannot Update header since view or user are null");
            return;
        }
        header.StopCounting();
        header.UpdatePlayerSection(user.GetMAvatar(), skip_animation: true);
        header.ShowHeaderGems();
    }

    public void ShowHeaderGems() => Header?.ShowHeaderGems();

    /// <param name="withoutComet">The balance counts up by itself, because no coins fly into it.</param>
    public void UpdateLobbyBalanceView(bool withoutComet)
    {
        if (withoutComet)
            Header?.UpdateCoinsWithoutComet();
        else
            Header?.StopCounting();
    }

    /// <summary>The lobby offers its sign-in buttons to guests, until they are far advanced.</summary>
    public void SetSocialButtonsState()
    {
        if (Player is not { } user)
            return;
        SocialButtons?.SetSocialButtonsState(!SignInProviders.IsAnySignedIn && !SignInProviders.IsSupportLooking && user.GetLevel() <= HighestLevelWithSignInButtons);
    }

    public void RefreshTopicalData(TopicalModel? topical) => Lobby_view?.UpdateTopicalData();

    /// <summary>Brings the footer's button for quests and timed events, and the tiles' markers of the event, up to date.</summary>
    public void RefreshEventViews()
    {
        Footer?.SetQuestOrTopicalButton();
        RefreshTopicalData(Store.TopicalModel);
    }

    /// <summary>Fills a lobby that the scene loader has brought. Before the first login there is nothing to show.</summary>
    internal void RefreshLoadedLobby(bool isReconnectFromGame)
    {
        if (Player == null)
            return;
        FillPanels();
        Header?.RefreshHeaderBalance();
        UpdateContestsLock();
        SetSocialButtonsState();
        CardGamesCollectiblesController.Instance.CountPacks();
        CardGamesCollectiblesController.Instance.OnLobbyShown();
        if (isReconnectFromGame)
            return;
        // A login that is under way takes the code itself.
        if (!IsLoggingIn)
            ClaimWaitingCode();
        // Not every match has had an end screen, which asks for it too.
        if (TurnsController.Instance.IsNextDue)
            TurnsController.Instance.FetchNext();
        else
            QuestsController.Instance.CheckIfNeedToGetQuests();
    }

    private static T? Living<T>(T? view) where T : Component => view.IsAlive() ? view : null;

    private void RebindLobbyMainPanelView(Scene lobby)
    {
        Lobby_view = lobby.Root.GetBelow<LobbyMainPanelView>();
        Header = lobby.Root.GetBelow<LobbyHeaderView>();
        Footer = lobby.Root.GetBelow<LobbyFooterView>();
        LeftPanel = lobby.Root.GetBelow<LobbyLeftPanelView>();
        SocialButtons = lobby.Root.GetBelow<LobbyLeftSocialButtonView>();
    }

    private void FillPanels()
    {
        Lobby_view?.PopulateRooms();
        LeftPanel?.UpdateBonusView();
        Footer?.RefreshAllButtons();
        // The settings, with which the slots fill themselves, are reported before anybody is logged in.
        DynamicLobbyFooterController.Instance?.SetButtonsByPriorityAndAvailability();
    }

    private void OnCollectibleDataArrived() => Lobby_view?.UpdateLobbyCollectibleData();
}
