using System.Collections;
using cardGames;
using common;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace rummy.comm;

// Prepares the table screen for a deal. A round that ended with a knock is still on the table, and in Gin its clearing starts the next deal.
public sealed partial class StartRoundCommand
{
    /// <summary>Seconds of real time in which the transition opens on a new table.</summary>
    public const float START_SHUFFLE_DELAY = 1;

    private static bool IsGin => match.GameType == GameType.Gin;

    /// <summary>Null while the game's scene has no table screen.</summary>
    private static TableView? Screen => TableView.Instance;

    public void ResetTableView()
    {
        Screen?.ResetTableScale();
        Screen?.StartDealFlow();
        Controller.RoundEndedByHittingTheWallOrOnDisconnection = false;
        RummyGTFactory.Instance?.GetAnimationView()?.HideLoserHandCards();
    }

    private static bool FollowsKnock(DealMessage deal) => !deal.IsFirstRound && !Controller.RoundEndedByHittingTheWallOrOnDisconnection;

    /// <summary>Takes the last round's cards off the table. In Gin that starts the deal, if a finished round lies there.</summary>
    /// <returns>True if the deal is still to be started.</returns>
    private static bool ClearCards(DealMessage deal)
    {
        var followsKnock = FollowsKnock(deal);
        Screen?.ResetCards(withAnimation: followsKnock);
        return !IsGin || !followsKnock;
    }

    private void ShowAtOpenTable(DealMessage deal)
    {
        if (IsEndScreenShown)
            PrepareRematch(deal);
        else
            HandleMetaData(deal.IsFirstRound, isReconnect: false);
        Screen?.ResetTable(refreshEverything: deal.IsFirstRound);
        var waitsForDeal = ClearCards(deal);
        if (deal.IsFirstRound)
            Controller.StartFirstTimeUserExperienceMode(match);
        if (waitsForDeal)
            ResetTableView();
    }

    private void PrepareRematch(DealMessage deal)
    {
        BeginGameAtTable();
        Screen?.RematchRefresh();
        RummyGTFactory.Instance?.GetAnimationView()?.RematchRefresh(IsGin);
        TableBannerView.Instance?.Node.Active = true;
        OverlaysManager.Instance.HideAllOverlays();
        PopupManager.Instance.RemoveAllPopups();
        HandleMetaData(deal.IsFirstRound, isReconnect: false);
        InitBanners();
        if (deal.IsFirstRound)
            StartFeatures(deal.StartData);
    }

    private void ShowInNewScene(DealMessage deal)
    {
        var connection = GameServerManager.Instance.ConnectionNumber;
        BaseAsyncSceneLoader.Instance.LoadGameScene(() =>
        {
            ShowAtNewTable(deal);
            Controller.CatchUp(connection);
        });
    }

    private void ShowAtNewTable(DealMessage deal)
    {
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 3);
        BeginGameAtTable();
        Screen?.ResetTable(refreshEverything: true);
        var waitsForDeal = ClearCards(deal);
        Screen?.ResetMeldArea();
        HandleMetaData(deal.IsFirstRound, isReconnect: false);
        InitBanners();
        if (deal.IsFirstRound)
        {
            LoggerController.Write("firstRound", LoggerController.Module.Game);
            CacheSeatedBot();
            StartFeatures(deal.StartData);
            Controller.StartFirstTimeUserExperienceMode(match);
        }
        if (!waitsForDeal)
            return;
        AfterTransition(ResetTableView);
        if (IsGin && WantsPassTutorial())
            RummyGTFactory.Instance?.GetAnimationView()?.ShowPassTutorial();
    }

    private static void BeginGameAtTable()
    {
        EndGameController.Instance.InitAnswerContainer(RummyTable.GIN_NUM_OF_PLAYERS);
        Controller.SetEndReconnection();
    }

    private static void InitBanners()
    {
        TableBannerView.Instance?.Init(false);
        TableBannerView.Instance?.OverrideSortingOrderForQuestAndMission();
    }

    private static void CacheSeatedBot()
    {
        var seated = MultiPlayerUtils.ReGenerateBotDataFromExisting([currentTable.GetUser(1)!]);
        if (Controller.CachedBotData?.Avatars.FirstOrDefault() != seated.Avatars[0])
            Controller.CachedBotData = seated;
    }

    private static bool WantsPassTutorial() => Store.GetUser() is RummyUser user && user.GetGamesPlayed().GinGamesPlayed == 2
        && GameController.IsFtueAllowedForMatch(match)
        && !LocalDataController.instance.GetSettingAsBool("FtueNewKillSwitch", false);

    /// <summary>The wait belongs to the screen, so that nothing is dealt at a table that has been left meanwhile.</summary>
    private static void AfterTransition(Action action) => Screen?.Run(RunAfterTransition(action));

    private static IEnumerator RunAfterTransition(Action action)
    {
        if (AsyncSceneLoader.UsesTransition)
        {
            yield return Wait.While(() => AsyncSceneLoader.Instance.IsCurtainClosed);
            yield return Wait.Seconds(START_SHUFFLE_DELAY, Clock.Real);
        }
        // A snapshot may have put the cards on the table meanwhile.
        if (currentTable.State == RummyGameState.Deal)
            action();
    }
}
