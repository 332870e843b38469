using Engine;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Minigame;

// The operations that change the model and raise an event. Setting a property directly raises none.
// The events are fields, because the controller and the screens raise some of them: by Host.Raise, so that one failing listener costs no other.
public sealed partial class MiniGameModel
{
    public Action<string>? onStateChanged;
    public Action? onMainCurrecyBalanceChanged;
    public Action<long>? onItemCurrecyBalanceChanged;
    public Action<int>? onCurrentStageChanged;
    public Action? onGoodsChanged;
    public Action<VelmoraGoodsList>? onTierGoodsChanged;
    public Action? onGameDisqualified;
    public Action? onGameRevived;
    public Action? onFinalLevelCompleted;
    public Action? onAssitantChanged;
    public Action? onLivesChanged;
    public Action? onCollectScreenOpenRequest;
    public Action? onExpiration;

    // Raised only by the controller.
    public Action? onGameQuit;
    public Action? onPrizesCollected;
    public Action? onMaxStageUpdated;
    public Action? onRefreshModel;

    // Raised by the screens, for each other.
    public Action? onChestsAppear;
    public Action? onChestOpened;
    public Action? onChestClicked;
    public Action? onDisqualifiedScreenOpened;
    public Action? onMessagePromptOpen;
    public Action? onMessagePromptClose;
    public Action? onAssistantPromptShow;
    public Action? onAssistantPromptHide;

    /// <summary>The lobby's name for <see cref="onMainCurrecyBalanceChanged"/>.</summary>
    public Action? onCurrencyAmountChanged { get => onMainCurrecyBalanceChanged; set => onMainCurrecyBalanceChanged = value; }

    private static Host Host => Host.Current;

    public void SetState(string state)
    {
        State = state;
        Host.Raise(onStateChanged, state);
    }

    /// <param name="entryFee">Null keeps the fee as it is.</param>
    public void UpdateMainCurrencyBalance(long balance, long? entryFee = null)
    {
        MainCurrency.Update(balance, entryFee);
        Host.Raise(onMainCurrecyBalanceChanged);
    }

    /// <param name="entryFee">Null keeps the fee as it is.</param>
    public void UpdateItemCurrencyBalance(long balance, long? entryFee = null)
    {
        SecondaryItemCurrency.Update(balance, entryFee);
        Host.Raise(onItemCurrecyBalanceChanged, balance);
    }

    public void SetTickets(long amount) => UpdateMainCurrencyBalance(amount);

    public void AddToItemCurrency(long amount) => UpdateItemCurrencyBalance(SecondaryItemCurrency.balance + amount);

    public void AddToCurrentStage(int change)
    {
        CurrentStage += change;
        MaxStageReached = Math.Max(MaxStageReached, CurrentStage);
        Host.Raise(onCurrentStageChanged, CurrentStage);
    }

    public void SetGoods(VelmoraGoodsList wonGoods, List<VelmoraGoodsList> otherGoods)
    {
        NextStageWonGoods = wonGoods;
        NextStageOtherGoods = otherGoods;
        Host.Raise(onGoodsChanged);
    }

    public void UpdateTierGoods(VelmoraGoodsList goods)
    {
        TierGoods = goods;
        Host.Raise(onTierGoodsChanged, goods);
    }

    public void SetAssistant(List<MiniGameAssistant>? list)
    {
        Assistant = list ?? [];
        Host.Raise(onAssitantChanged);
    }

    public void SetLives(int amount)
    {
        RevivesLeft = amount;
        Host.Raise(onLivesChanged);
    }

    public void CallOnDisqualify() => Host.Raise(onGameDisqualified);

    public void CallOnRevive() => Host.Raise(onGameRevived);

    public void CallOnFinalLevelCompleted() => Host.Raise(onFinalLevelCompleted);

    public void CallOnExpiration() => Host.Raise(onExpiration);

    public void CallOnCollectScreenOpenRequest() => Host.Raise(onCollectScreenOpenRequest);
}
