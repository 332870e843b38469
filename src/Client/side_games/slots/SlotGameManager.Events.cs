using common.models;
using Engine;

namespace sideGames;

/// <summary>What the running machine tells the game, and the game the machine. These events are static, but each host has its own.</summary>
public sealed partial class SlotGameManager
{
    private static readonly PerHost<Action?> gameLoaded = new(), gameInitialised = new(), gameClosed = new();
    private static readonly PerHost<Action<long>?> updateBalance = new();
    private static readonly PerHost<Action<bool>?> spinAwaited = new();
    private static readonly PerHost<Action<CoinBalance, long>?> transactionStarted = new();
    private static readonly PerHost<Action<CoinBalance>?> gameTransactionComplete = new();
    private static readonly PerHost<Action<long, long>?> insufficientBalance = new();
    private static readonly PerHost<Action<bool>?> abortSlot = new();
    private static readonly PerHost<Action<float>?> updateVolume = new();

    /// <summary>The machine has started, and asks its server for the bets.</summary>
    public static event Action? GameLoaded { add => gameLoaded.Value += value; remove => gameLoaded.Value -= value; }

    /// <summary>The machine can be played.</summary>
    public static event Action? GameInitialised { add => gameInitialised.Value += value; remove => gameInitialised.Value -= value; }

    /// <summary>The player has left the machine.</summary>
    public static event Action? GameClosed { add => gameClosed.Value += value; remove => gameClosed.Value -= value; }

    /// <summary>True when a spin has been sent, false when it has been answered or has failed.</summary>
    public static event Action<bool>? SpinAwaited { add => spinAwaited.Value += value; remove => spinAwaited.Value -= value; }

    /// <summary>The server has booked a spin; with the balance after it, and the coins in it that the reels have still to show.</summary>
    public static event Action<CoinBalance, long>? TransactionStarted { add => transactionStarted.Value += value; remove => transactionStarted.Value -= value; }

    /// <summary>The reels have stopped, or the machine has opened, and this is the balance that the server has told.</summary>
    public static event Action<CoinBalance>? GameTransactionComplete { add => gameTransactionComplete.Value += value; remove => gameTransactionComplete.Value -= value; }

    /// <summary>The player can't pay the bet; with the bet and the balance.</summary>
    public static event Action<long, long>? InsufficientBalance { add => insufficientBalance.Value += value; remove => insufficientBalance.Value -= value; }

    /// <summary>The server refuses the session; true if the account is in use elsewhere.</summary>
    public static event Action<bool>? AbortSlot { add => abortSlot.Value += value; remove => abortSlot.Value -= value; }

    /// <summary>The player's balance has changed in the game.</summary>
    public static event Action<long>? UpdateBalance { add => updateBalance.Value += value; remove => updateBalance.Value -= value; }

    /// <summary>The volume of effects has changed, from 0 to 1.</summary>
    public static event Action<float>? UpdateVolume { add => updateVolume.Value += value; remove => updateVolume.Value -= value; }

    public static void RaiseUpdateBalance(long balance) => Host.Current.Raise(updateBalance.Value, balance);

    internal static void TellBalance(CoinBalance balance) => Host.Current.Raise(gameTransactionComplete.Value, balance);

    public static void RaiseUpdateVolume(float volume) => Host.Current.Raise(updateVolume.Value, volume);
}
