using common;
using Engine;

namespace Velmora.Bits.Minigame;

/// <summary>The state of the mini-game, as the server last reported it.</summary>
public sealed class MiniGameModel
{
    private static readonly PerHost<MiniGameModel> instance = new(() => new());

    public static MiniGameModel Instance => instance.Value;

    /// <summary>The id of the plan that can be played now; null if there is none.</summary>
    public int? ActivePlan { get; set; }

    /// <summary>The player's tickets.</summary>
    public MiniGameCurrency MainCurrency { get; } = new();

    /// <summary>The most tickets that the player can hold.</summary>
    public long MainCurrencyMaxCapacity { get; set; }

    public void UpdateMainCurrencyBalance(long balance)
    {
        MainCurrency.balance = balance;
        NotBuilt.Yet();
    }
}

public sealed class MiniGameCurrency
{
    public long balance;
}
