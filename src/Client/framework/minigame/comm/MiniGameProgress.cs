using common.models;
using Velmora.Bits.Goods.Models;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>A player's progress as either server tells it. It is read whole before the model takes it, so a damaged answer changes nothing.</summary>
public sealed record MiniGameProgress
{
    public required int PlanId { get; init; }
    public required PlanType Plan { get; init; }
    public required string State { get; init; }
    public required int StagesAmount { get; init; }

    /// <summary>Counted from 1, like all stages here.</summary>
    public required int MaxStageReached { get; init; }
    public required int CurrentStage { get; init; }
    public required List<int> SafeStages { get; init; }

    /// <summary>Null leaves them as they are.</summary>
    public List<int>? SuperStages { get; init; }
    public required long CooldownEndDate { get; init; }
    public required MiniGameCurrency Tickets { get; init; }
    public required MiniGameCurrency Gems { get; init; }

    /// <inheritdoc cref="MiniGameModel.Coins"/>
    public CoinBalance? Coins { get; init; }
    public required List<int> ReviveCosts { get; init; }
    public required int RevivesTotal { get; init; }

    /// <summary>What the next box reveals, and what is in the others; null leaves both as they are.</summary>
    public (VelmoraGoodsList Won, List<VelmoraGoodsList> Others)? NextStage { get; init; }
    public required VelmoraGoodsList TierGoods { get; init; }

    /// <summary>Null leaves it as it is.</summary>
    public VelmoraGoodsList? Jackpot { get; init; }
    public required List<MiniGameAssistant> Assistant { get; init; }

    public void StoreIn(MiniGameModel model)
    {
        model.PlanId = PlanId;
        model.Plan = Plan;
        model.State = State;
        model.StagesAmount = StagesAmount;
        model.MaxStageReached = Math.Max(0, MaxStageReached - 1);
        model.CurrentStage = Math.Max(0, CurrentStage - 1);
        model.SafeStages = SafeStages;
        model.SuperStages = SuperStages ?? model.SuperStages;
        model.CooldownEndDate = CooldownEndDate;
        model.ReviveCostList = ReviveCosts;
        model.RevivesLeft = ReviveCosts.Count;
        model.RevivesTotal = RevivesTotal;
        if (NextStage is { } next)
            (model.NextStageWonGoods, model.NextStageOtherGoods) = next;
        model.TierGoods = TierGoods;
        model.JackpotGoods = Jackpot ?? model.JackpotGoods;
        model.Assistant = Assistant;
        // These raise events, so they come when all the rest is in place.
        model.UpdateMainCurrencyBalance(Tickets.balance, Tickets.entryFeeThreshold);
        model.UpdateItemCurrencyBalance(Gems.balance, Gems.entryFeeThreshold);
    }
}
