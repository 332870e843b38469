using System.Collections;
using common;
using common.comm;
using cardGames.models;
using Engine;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace rummy.controllers;

/// <summary>The way to a table: the entry checks, the search for an opponent, and a newcomer's first game.</summary>
public sealed partial class LobbyController
{
    private const double SecondsBetweenTableClicks = 2;
    private const int NotOpenYet = -1;

    private Engine.Timer? tableClickEnd;

    /// <summary>Raised when an opponent has been found, so that the lobby's particles go behind the search.</summary>
    public event Action? OnOpponentFoundHideParticles;

    /// <summary>True while a tap on a table is being handled; further taps are ignored then.</summary>
    public bool m_duringTableClick { get; private set; }

    /// <summary>Null unless a search is on.</summary>
    public SearchingForPlayerPopup? SearchingPlayersPopup => Singles.Find<SearchingForPlayerPopup>();

    private static TableGraphicsLoader Graphics => TableGraphicsLoader.Instance;

    public static bool VariantsMatching(IRummyMatch one, IRummyMatch other) => one.Variant == other.Variant || (one.IsKalooki() && other.IsKalooki());

    public RummySitAndGoMatch? FindUnlockedTableByBuyIn(int buyIn) => RummyWorlds()
        .Where(world => world.WorldType == World.WorldTypes.Regular)
        .SelectMany(world => world.GetSingleMatches())
        .FirstOrDefault(match => match.Buy_in == buyIn && !match.IsLocked());

    /// <summary>The one entry to a table. Does nothing but explain if the player may not sit down there.</summary>
    public void ConnectToTable(IRummyMatch? match)
    {
        if (match == null || Graphics.IsLoading || !CanPlayInTable(match) || m_duringTableClick)
            return;
        GameController.Instance.AbandonReturn();
        m_duringTableClick = true;
        tableClickEnd?.Cancel();
        tableClickEnd = Delay(SecondsBetweenTableClicks, () => m_duringTableClick = false, Clock.Real);
        var paysByVoucher = HasVoucherFor(match);
        LoadTableGraphics(match, (isLoaded, _) => GraphicsLoadedCompleted(isLoaded, match, paysByVoucher));
        if (match.World is { } world)
            Store.LastWorldId = world.GetID();
    }

    /// <summary>For a cancelled search: the next tap may choose another table at once.</summary>
    public void EndTableClick() => m_duringTableClick = false;

    /// <summary>Checks the player's level and funds. A refusal shows its reason, or an offer of the missing coins.</summary>
    public bool CanPlayInTable(IRummyMatch? rummyMatch)
    {
        if (rummyMatch is not RummySitAndGoMatch match || Player is not { } user)
            return false;
        if (user.GetLevel() < match.Min_level)
        {
            Popups.ShowMessagePopup("Continue playing until you reach level " + match.Min_level, AddMode.ShowAndRemove);
            return false;
        }
        if (match.Min_level == NotOpenYet)
        {
            Popups.ShowMessagePopup("The Legend tables are coming soon!", AddMode.ShowAndRemove);
            return false;
        }
        var missing = match.Buy_in - user.GetCoins();
        if (HasVoucherFor(match) || missing <= 0)
            return true;
        Popups.OfferMissingCoins(missing);
        return false;
    }

    /// <summary>Shows a search that the server is running already.</summary>
    public void ShowSearchingForPlayers()
    {
        Popups.ShowWaitingIndication(GameController.Instance, false);
        Popups.ShowGinSearchingForPlayers().ShowTerms(Store.ActiveRummyMatch);
    }

    public void UpdateOpponentAvatar()
    {
        var popup = SearchingPlayersPopup is { IsPlaying: true } shown ? shown : null;
        popup?.UpdateOppoAvatar();
        if (AsyncSceneLoader.UsesTransition)
            Run(EnsureDealIsReleased(popup));
        Host.Raise(OnOpponentFoundHideParticles);
    }

    public void ChangeSearchingPlayerToLoading() => SearchingPlayersPopup?.ChangeSearchingPlayerToLoading();

    /// <summary>True if the player is to be taken straight to a first game.</summary>
    public bool StartFirstTimeUserExperienceMode()
    {
        var isSwitchedOff = Settings.GetSettingAsBool("FtueKillSwitch9A", false) || Settings.GetSettingAsBool("FtueNewKillSwitch", false);
        var starts = Player!.IsNeverPlayedInThisApp() && !isSwitchedOff;
        LoggerController.Write("FTUE started = " + starts);
        return starts;
    }

    public void StartFtueGame()
    {
        if (Store.GetFirstWorld is not RummyWorld world)
            return;
        var page = MultiAppManager.GetApp() switch
        {
            MultiAppManager.App.Kavrels => world.GetPageByName("regular"),
            MultiAppManager.App.Brisko or MultiAppManager.App.Tessora => world.GetPageByID(Store.InitialTabID),
            _ => null,
        };
        ConnectToTable(page?.Matches.FirstOrDefault() as IRummyMatch);
    }

    private bool HasVoucherFor(IRummyMatch match) =>
        RummyVoucherController.Instance.GetVouchersByRummyMatch(match)?.EarliestExpireTime >= Host.Time.Now.UtcDateTime;

    private static IEnumerable<RummyWorld> RummyWorlds() => (Store.Worlds ?? []).OfType<RummyWorld>();

    /// <param name="completed">Runs once, with false if the table keeps its own picture.</param>
    private static void LoadTableGraphics(IRummyMatch match, Action<bool, IRummyMatch> completed)
    {
        if (!Graphics.CardsLoaded)
            Graphics.LoadCardsGraphics();
        Graphics.OnGraphicsLoaded += Complete;
        Graphics.LoadTableSprites(match);

        void Complete(bool isLoaded, IRummyMatch loadedMatch)
        {
            // An earlier load reports when this one replaces it.
            if (loadedMatch != match)
                return;
            Graphics.OnGraphicsLoaded -= Complete;
            completed(isLoaded, loadedMatch);
        }
    }

    /// <summary>The deal is held for the popup's exit clip. If the popup is covered, closed or stopped before that ends, the deal must come all the same.</summary>
    private static IEnumerator EnsureDealIsReleased(SearchingForPlayerPopup? popup)
    {
        yield return Wait.While(() => popup.IsAlive() && popup.IsPlaying);
        var commands = GameServerManager.Instance.Commands_manager;
        if (popup is not { HasReleasedDeal: true } && commands.IsHeld(CommandsManager.QueueTypes.Game))
            commands.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(EnsureDealIsReleased));
    }

    /// <param name="paysByVoucher">What the tile has promised when the player chose the table.</param>
    private void GraphicsLoadedCompleted(bool tableLoaded, IRummyMatch rummyMatch, bool paysByVoucher)
    {
        if (!tableLoaded)
            LoggerController.Write("table graphic was not be loaded");
        AfterLoadingPopup(.2, () =>
        {
            // The match would cost him coins without a word.
            if (paysByVoucher && !HasVoucherFor(rummyMatch))
            {
                Graphics.ClearLoadedTable();
                Popups.ShowMessagePopup("Your voucher for this table has just expired.", AddMode.ShowAndRemove);
                return;
            }
            var popup = Popups.ShowGinSearchingForPlayers();
            popup.ShowTerms(rummyMatch as RummySitAndGoMatch);
            GameController.Instance.StartConnectToTableFlow(rummyMatch, popup);
        });
    }

    /// <summary>Gives a popup that shows a download the time to close. Without one the action runs at once.</summary>
    private void AfterLoadingPopup(double seconds, Action action) => Delay(Popups.IsPopupOfTypeShown<LoadingAssetPopup>() ? seconds : 0, action, Clock.Real);
}
