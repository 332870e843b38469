using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.controllers.purchase;
using common.ims;
using Engine;

namespace cardGames.piggy.controllers;

/// <summary>Runs the piggy bank: whether the player has one, fetching it, its countdown and its purchase. The server decides every number.</summary>
public sealed partial class PiggyController : Component
{
    /// <summary>No view shows this banner. The player has a piggy bank while the messages hold it.</summary>
    public const string PIGGY_BANNER = "PG";

    private const int DefaultMinLevel = 9;
    private const int DefaultReminderMinutes = 720;

    public static PiggyController Instance => Singles.Get<PiggyController>();

    /// <summary>Raised after <see cref="IsPiggyActiveForUser"/> has been set.</summary>
    public event Action? ActivatePiggy;

    /// <summary>Raised with the stored piggy, and with whether that of the previous answer was awake. Each fetch makes a new object.</summary>
    public event Action<UserPiggyData, bool>? OnPiggyUpdated;

    /// <summary>Raised with true if the player has reached the piggy's level.</summary>
    public event Action<bool>? OnUnlockCheck;

    public event Action? OnPiggyRefreshing;

    public event Action? OnPiggyFilled;

    /// <summary>Raised when the stored piggy has been dropped.</summary>
    public event Action? ResetOnLoginLogOut;

    public event Action<bool>? BlockPiggyHeaderButton;

    public bool IsPiggyActiveForUser { get; private set; } = true;

    public int MinPiggyLevel { get; private set; } = 5;

    /// <summary>So many minutes before its end the piggy reminds of itself, and shows its countdown even if it isn't full.</summary>
    public int IntervalForReminder { get; private set; } = DefaultReminderMinutes;

    public bool IsLocked => (Store.GetUser()?.GetLevel() ?? 0) < MinPiggyLevel;

    /// <summary>True if the piggy bank is active and awake, so that a match ends with a deposit.</summary>
    public bool IsPiggyActiveForEndGamePhase => IsPiggyActiveForUser && Piggy is { IsAsleep: false };

    private static ModelManager Store => ModelManager.Instance;

    private static UserPiggyData? Piggy => Store.GetPiggy();

    private static CardGamesStateController State => CardGamesStateController.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static CardGamesModelParser Parser => (CardGamesModelParser)CardGamesCommManager.Instance.GetModelParser();

    protected override void OnCreated() => Singles.First(this);

    protected override void OnStarted()
    {
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(ReadSettings));
        FollowBackground();
        FollowCashier();
    }

    /// <returns>True if the player has a piggy bank.</returns>
    public bool ShowOrDeactivatePiggy()
    {
        IsPiggyActiveForUser = IMSController.Instance.BannersByLocations.ContainsKey(PIGGY_BANNER);
        Host.Raise(ActivatePiggy);
        return IsPiggyActiveForUser;
    }

    public void CheckIfUnlockInTheBegin() => LockUnlockPiggy(showPopup: false);

    /// <summary>The announcement is due only for a player who was once seen below the piggy's level.</summary>
    /// <returns>True if the piggy bank is unlocked for the player.</returns>
    public bool LockUnlockPiggy(bool showPopup)
    {
        if (!IsPiggyActiveForUser)
            return false;
        var isUnlocked = !IsLocked;
        if (!isUnlocked)
            State.SetShouldShowPiggyUnlocked();
        else if (showPopup && State.GetShouldShowPiggyUnlocked())
        {
            Popups.ShowPiggyUnlockedPopup(AddMode.DontShowIfPopupShown, close_delegate: null);
            State.ClearShouldShowPiggyUnlocked();
        }
        Host.Raise(OnUnlockCheck, isUnlocked);
        return isUnlocked;
    }

    public void RefreshPiggy()
    {
        if (Store.IsBlockMeta())
            return;
        Host.Raise(OnPiggyRefreshing);
        Fetch();
    }

    public void SetUserPiggy(JsonNode answer) => Keep(Parser.ParseUserPiggyData(answer));

    /// <summary>Applies the server's report of what a match has done to the piggy.</summary>
    public void UpdatePiggy(JsonNode? answer)
    {
        var update = Parser.ParseEndGamePiggyData(answer);
        // A piggy that has woken up is a new one, and the report has neither its price nor its prizes.
        if (Piggy is { IsAsleep: true } && update.PiggyState != PiggyState.Cooldown)
            RefreshPiggy();
        else if (Store.UpdatePiggy(update))
        {
            Host.Raise(OnPiggyFilled);
            RefreshPiggy();
        }
    }

    /// <summary>Lets the piggy sleep until the next fetch.</summary>
    public void SetDummySleepingPiggy()
    {
        Piggy?.OverrideToCooldownStateWhileRefreshing();
        var placeholder = Piggy ?? UserPiggyData.SleepingPlaceholder();
        Store.SetPiggy(placeholder);
        StopCountdown();
        Host.Raise(OnPiggyUpdated, placeholder, true);
    }

    public void LockResetPiggyOnChangeUser()
    {
        Store.SetPiggy(null);
        StopCountdown();
        waking?.Cancel();
        Host.Raise(ResetOnLoginLogOut);
    }

    public void RaiseBlockPiggyHeaderButton(bool block) => Host.Raise(BlockPiggyHeaderButton, block);

    /// <summary>True if the piggy bank is about to end, or has ended.</summary>
    /// <param name="piggy">Null for the stored one.</param>
    public bool ShowTimeReminder(UserPiggyData? piggy = null) => (piggy ?? Piggy)?.TimeLeft.TotalMinutes <= IntervalForReminder;

    /// <summary>For testers.</summary>
    public void SetFakeFullPiggy()
    {
        var piggy = PiggyToOverride();
        piggy.DebugOverrideState(PiggyState.Full);
        Announce(piggy);
    }

    /// <summary>For testers. The server doesn't know of this boost, and doesn't pay it.</summary>
    public void SetFakeBoostPiggy()
    {
        var piggy = PiggyToOverride();
        if (piggy.IsBoostActive())
        {
            LoggerController.Error("It's already boosted");
            return;
        }
        piggy.DebugInjectBoost();
        Announce(piggy);
    }

    private static UserPiggyData PiggyToOverride() => Piggy ?? throw new InvalidOperationException("no piggy to override");

    private void ReadSettings()
    {
        var settings = LocalDataController.instance;
        MinPiggyLevel = settings.GetSettingAsInt("MinPiggyLevel", DefaultMinLevel);
        IntervalForReminder = settings.GetSettingAsInt("PiggyIntervalForReminderMin", DefaultReminderMinutes);
    }

    private void Fetch()
    {
        var purchasesBefore = purchases;
        CommManagerJava.Instance.GetPiggy((success, answer) =>
        {
            // The answer may wake a piggy that has been broken since.
            if (purchases != purchasesBefore)
            {
                Fetch();
                return;
            }
            if (!Answers.TryRead(success, () => Parser.ParseUserPiggyData(answer), out var piggy))
            {
                LoggerController.Warning("get piggy response failed");
                ConnectionErrorHandler.ShowInternetConnectionErrorMessage(success: false, Fetch);
                return;
            }
            Keep(piggy);
            CardGamesNotificator.Instance.SetPiggyTags(Piggy, Store.GetUser()!);
        });
    }

    private void Keep(UserPiggyData piggy)
    {
        if (IsLocked)
            return;
        Store.SetPiggy(piggy);
        RestartCountdown();
        AwaitWaking(piggy);
        if (!piggy.IsAsleep)
        {
            var purchases = PurchaseController.Instance;
            if (purchases.ExternalPackages.GetValueOrDefault(piggy.PackageID) != piggy.ExternalPackageID)
                purchases.AddExternalPackage(piggy.PackageID, piggy.ExternalPackageID);
            purchases.UpdatePurchaser(Store.GetCashier());
        }
        Announce(piggy);
        State.SetActivePiggyAtLastUpdate(!piggy.IsAsleep);
    }

    private void Announce(UserPiggyData piggy) => Host.Raise(OnPiggyUpdated, piggy, State.GetPiggyWasActiveAtLastUpdate());
}
