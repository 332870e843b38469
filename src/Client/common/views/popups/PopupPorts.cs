using cardGames.quests.models;
using common.ims.model;
using Engine;

namespace common;

public delegate void PurchaseOpener(AddMode add_mode, long new_balance, IMSGoodsList goodsList, bool isRecovery, PopupClosedDelegate? close_delegate);

public delegate PopupBase? CashierOpener(AddMode addMode, bool openGemsStore, bool openGemsStoreFromMiniGame, OpenType openType);

/// <summary>What popups and overlays ask of the game's features. Each feature fills in its own part; what nobody filled in does nothing.</summary>
public sealed class PopupPorts
{
    private static readonly PerHost<PopupPorts> current = new(() => new());

    public static PopupPorts Current => current.Value;

    /// <summary>The connection to the game server is back.</summary>
    public event Action? Reconnected;

    /// <summary>Shows what was bought.</summary>
    public PurchaseOpener? ShowPurchase { get; set; }

    public CashierOpener? ShowCashier { get; set; }

    /// <summary>Opens the shop if a mission asks for a purchase.</summary>
    public Action? OpenCashierForMission { get; set; }

    /// <summary>Logs in again from the beginning.</summary>
    public Action? RestartLogin { get; set; }

    /// <summary>Goes back to the match that another device took over.</summary>
    public Action? ReturnToMatch { get; set; }

    /// <summary>Connects to the game server again.</summary>
    public Action? Reconnect { get; set; }

    public Action? OpenSupport { get; set; }

    /// <summary>Opens the popup in which testers log in as somebody else.</summary>
    public Func<PopupBase>? OpenChooseUserID { get; set; }

    /// <summary>Opens and fills the overlay with a quest's award.</summary>
    public Func<QuestBoostAward, Action<QuestBoostAward>?, OverlayBase>? OpenQuestAward { get; set; }

    /// <summary>Opens the explanation that belongs to the given overlay at the end of a game.</summary>
    public Func<OverlayBase, OverlayBase>? OpenKavrelsEndGameFTUE { get; set; }

    /// <summary>The prize of a timed event has been seen to be collected.</summary>
    public Action? CollectAnimationOver { get; set; }

    /// <summary>The present scene is that of a table.</summary>
    public bool IsInGameScene { get; set; }

    /// <summary>Set by what is shown between two scenes, for whoever has loaded the next one.</summary>
    public Action? AnimateTransitionOut { get; set; }

    /// <summary>Shows the quests again after a reward.</summary>
    public Action? ReopenQuests { get; set; }

    /// <summary>Credits tickets of the mini-game, up to what the player can hold.</summary>
    public Action<long>? CreditMiniGameTickets { get; set; }

    /// <summary>The player is not to be led away from the game by albums, missions and the like.</summary>
    public bool AreMetaFeaturesBlocked { get; set; }

    /// <summary>The mini-game can be played now.</summary>
    public bool HasMiniGamePlan { get; set; }

    /// <summary>Lifts the lobby's box of coins above everything, or its box of gems; or puts both back.</summary>
    public Action<bool, bool>? LiftCoinBox { get; set; }

    /// <summary>Where coins fly to in the lobby.</summary>
    public Func<Node?>? CoinTarget { get; set; }

    public void TellReconnected() => Host.Current.Raise(Reconnected);
}
