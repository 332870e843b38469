using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.models;
using Engine;

namespace sideGames;

public enum SideGames { Slot3 = 0, Slot5 = 1, BlackJack = 2, Roulette = 3 }

/// <summary>Starts the games that are played beside rummy, and keeps the player's coins, the sound and the popups in step with them.</summary>
public sealed class SideGamesController : Component
{
    public const int CUR_SLOT3_MACHINE_ID = 0;

    private const string BundleFolder = "sideGamesAssets/Slots3/";

    private int m_slot3MachineVersion;
    private LoadingAssetPopup? m_loadingAssetPopup;
    private Action<bool>? m_update_balance;
    private CommonUser? followedUser;

    /// <summary>What the turning reels have won.</summary>
    private CoinHold? unseenWin;

    /// <summary>The balance that was known last while a spin waits for its answer; null while none waits.</summary>
    private long? coinsBeforeAnswer;

    public static SideGamesController Instance => Singles.Get<SideGamesController>();

    /// <summary>True once a machine is on the screen, false when it closes.</summary>
    public event Action<bool>? OnSideGameBecameVisible;

    /// <summary>The level from which the server offers the machines.</summary>
    public int MinCasinoLevel { get; private set; } = 20;

    private static SideGamesMain Module => SideGamesMain.Instance;

    protected override void OnCreated()
    {
        Singles.Newest(this);
        // These and the subscriptions below last as long as the program.
        SlotGameManager.GameLoaded += GameLoaded;
        SlotGameManager.GameClosed += GameClosed;
        SlotGameManager.SpinAwaited += SpinAwaited;
        SlotGameManager.TransactionStarted += TransactionStarted;
        SlotGameManager.GameTransactionComplete += GameTransactionComplete;
        SlotGameManager.InsufficientBalance += InsufficientBalance;
        SlotGameManager.AbortSlot += AbortSlot;
    }

    protected override void OnStarted()
    {
        BackgroundController.Instance.OnSessionTimeout += ForceCloseSlot;
        LocalDataController.instance.AddRemoteSettingsLoadedListener(ReadSettings);
    }

    /// <summary>Runs after every login. A machine that is still open has the token of the login before, and is closed.</summary>
    /// <param name="UpdateBalnace">Shows the player's balance; false when a bet is taken, true when the result is there.</param>
    public void InitSideGames(Action<bool> UpdateBalnace)
    {
        ForceCloseSlot();
        m_update_balance = UpdateBalnace;
        var server = CardGamesCommManager.Instance;
        Module.Init(
            $"{ModelManager.Instance.GetUser()?.GetID()}",
            server.LoginToken ?? "",
            server.Rest_Client.APIServerUrl + "/",
            RemoteAssetManager.instance.CdnBase + BundleFolder);
    }

    public void StartMiniGame(SideGames sideGame)
    {
        if (IsMiniGameOpen())
            return;
        LoadingPopupCancelled();
        FollowBalance(ModelManager.Instance.GetUser());
        Module.OnLoadingProgress += ShowProgress;
        Module.OnLoadingDone += LoadingDone;
        ModularClass.Inst.SelectedGameName = "";
        Module.StartGame((int)sideGame, m_slot3MachineVersion, CUR_SLOT3_MACHINE_ID);
    }

    public bool IsMiniGameOpen() => Module.IsMachineOpen;

    /// <summary>The next start downloads the machine again.</summary>
    public void DeleteCachedSlot() => Module.DeleteAllGames("Slots3", m_slot3MachineVersion);

    /// <summary>Removes a machine, or ends its download, without asking.</summary>
    public void ForceCloseSlot()
    {
        var wasOpen = IsMiniGameOpen();
        LoadingPopupCancelled();
        if (wasOpen)
            Module.GameClosed();
        GameClosed();
    }

    private void ReadSettings()
    {
        var settings = LocalDataController.instance;
        m_slot3MachineVersion = settings.GetSettingAsInt("Slot3MachineVersion", 0);
        MinCasinoLevel = settings.GetSettingAsInt("MinCasinoLevel", 20);
    }

    private void ShowProgress(float progress)
    {
        m_loadingAssetPopup ??= CardGamesPopupManager.Instance.ShowLoadingAssetPopup(image_url: null, popup_shown: null, close_delegate: null, LoadingPopupCancelled);
        m_loadingAssetPopup.UpdateProgress(progress);
    }

    private void LoadingDone()
    {
        var popup = m_loadingAssetPopup;
        m_loadingAssetPopup = null;
        if (popup.IsAlive())
            PopupManager.Instance.HidePopup(popup);
    }

    private void LoadingPopupCancelled()
    {
        Module.OnLoadingProgress -= ShowProgress;
        Module.OnLoadingDone -= LoadingDone;
        Module.DeleteSlot();
        LoadingDone();
    }

    /// <summary>Every login brings a new user.</summary>
    private void FollowBalance(CommonUser? user)
    {
        followedUser?.OnBalanceChange -= TellBalance;
        followedUser = user;
        followedUser?.OnBalanceChange += TellBalance;
        unseenWin?.Coins = 0;
        unseenWin = followedUser?.HoldCoins(this, 0);
        coinsBeforeAnswer = null;
    }

    private void TellBalance()
    {
        var coins = followedUser?.GetCoins() ?? 0;
        if (coinsBeforeAnswer is { } before)
        {
            // Another answer has overtaken the spin's. Its balance may have the win already, and only the spin's answer tells how much that is.
            unseenWin?.Coins += coins - before;
            coinsBeforeAnswer = coins;
        }
        SlotGameManager.RaiseUpdateBalance(Math.Max(0, coins - (unseenWin?.Coins ?? 0)));
    }

    private void SpinAwaited(bool isAwaited)
    {
        coinsBeforeAnswer = isAwaited ? followedUser?.GetCoins() : null;
        if (unseenWin is null or { Coins: 0 })
            return;
        unseenWin.Coins = 0;
        TellBalance();
    }

    private void GameLoaded()
    {
        SlotGameManager.RaiseUpdateVolume(StateController.Instance.GetSFXSetting());
        FollowVolume(true);
        Host.Raise(OnSideGameBecameVisible, true);
    }

    private static void FollowVolume(bool follows)
    {
        // A machine may close with the program, after the sounds.
        if (Singles.Find<SoundsController>() is not { } sounds)
            return;
        sounds.OnSFXVolumeChanged -= SlotGameManager.RaiseUpdateVolume;
        if (follows)
            sounds.OnSFXVolumeChanged += SlotGameManager.RaiseUpdateVolume;
    }

    private void GameClosed()
    {
        FollowBalance(null);
        FollowVolume(false);
        Host.Raise(OnSideGameBecameVisible, false);
    }

    private void TransactionStarted(CoinBalance balance, long unseen)
    {
        followedUser?.SetCoins(balance);
        unseenWin?.Coins = unseen;
        TellBalance();
        Host.Raise(m_update_balance, false);
    }

    private void GameTransactionComplete(CoinBalance newBalance)
    {
        unseenWin?.Coins = 0;
        // The balance after a lost answer comes when the machine has closed.
        ModelManager.Instance.GetUser()?.SetCoins(newBalance);
        TellBalance();
        Host.Raise(m_update_balance, true);
    }

    /// <summary>If the server refuses a bet that the machine could pay, nobody here knows what is missing: then it is the whole bet.</summary>
    private static void InsufficientBalance(long bet, long balance)
    {
        // An answer may come after the player has opened the store himself.
        if (!PopupManager.Instance.IsPopupShown)
            CardGamesPopupManager.Instance.OfferMissingCoins(balance < bet ? bet - balance : bet);
    }

    private void AbortSlot(bool duplicateLogin)
    {
        ForceCloseSlot();
        if (duplicateLogin)
            CardGamesCommManager.Instance.Rest_Client.ReportDuplicateLogin();
    }
}
