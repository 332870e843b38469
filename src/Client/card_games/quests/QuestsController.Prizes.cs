using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.quests.models;
using common;
using common.comm;
using common.ims.model;
using common.models;
using common.utils;
using rummy.controllers;

namespace cardGames.quests;

// Collects the prizes of stages. The server pays each of them once, and the client credits what the answer names.
public partial class QuestsController
{
    /// <summary>The stages whose prizes have been asked for and not been answered.</summary>
    private readonly HashSet<int> stagesUnderWay = [];

    /// <summary>Counts those that the server has paid, so that a fetch can tell whether its answer is older than one.</summary>
    private int claims;

    public QuestStageState GetStageState(QuestStage stage) => GetCompletedStageByNum(stage.CurrentStageNum)?.StageState ?? QuestStageState.Unknown;

    public CompletedQuestStage? GetCompletedStageByNum(int stageNum) => GetActiveQuest()?.CompletedStages.Find(stage => stage.StageNumber == stageNum);

    public void SetCompletedStage(int stageId)
    {
        if (GetActiveQuest() is { } quest && quest.CompletedStages.FindIndex(stage => stage.StageId == stageId) is >= 0 and var index)
            quest.CompletedStages[index] = quest.CompletedStages[index] with { StageState = QuestStageState.Awarded };
    }

    /// <summary>Does nothing for a stage that is being claimed already, since a popup that was opened again still offers it.</summary>
    /// <param name="onComplete">Gets the goods and the new balance. After a refusal it never runs, and a message takes the popup's place.</param>
    public void CollectStages(int questId, IReadOnlyCollection<int> stageIds, Action<IMSGoodsList, CoinBalance> onComplete)
    {
        if (stageIds.Any(stagesUnderWay.Contains))
            return;
        stagesUnderWay.UnionWith(stageIds);
        var askedFrom = Popups.GetOpenPopup;
        // Once a quest has expired, asking for the next one takes it from the server, together with the prizes that are not claimed yet.
        QuestInUse(questId);
        CommManagerJava.Instance.CollectStagePrizes(questId, stageIds, (success, answer, reason) =>
        {
            stagesUnderWay.ExceptWith(stageIds);
            try
            {
                TakeStages(success ? answer : null, reason, onComplete);
                Popups.HidePopup(askedFrom);
            }
            finally
            {
                StopUsingQuest(questId);
            }
        });
    }

    /// <summary>Collects all prizes that wait at the current quest.</summary>
    public void ClaimAllStages(Action<IMSGoodsList>? action)
    {
        if (GetActiveQuest() is not { } quest)
            return;
        var ids = quest.CompletedStages.Where(stage => stage.StageState == QuestStageState.Completed).Select(stage => stage.StageId).ToList();
        var isFinalStage = quest.CompletedStages.LastOrDefault()?.StageNumber == quest.NumStages;
        CollectStages(quest.QuestId, ids, (goods, balance) =>
        {
            CollectGoods(balance, goods, isFinalStage);
            action?.Invoke(goods);
        });
    }

    public void ClaimLastQuestAward(Action<IMSGoodsList>? done)
    {
        if (CompletedQuests.Count == 0)
            LoggerController.Error("quest controller tried to claim a quest with 0 completed quests!!!");
        else
            ClaimAllStages(goods => OnClaimQuest(goods, done));
    }

    public void OnClaimQuest(IMSGoodsList goods, Action<IMSGoodsList>? done)
    {
        if (CompletedQuests.Count > 0)
            CompletedQuests.RemoveAt(0);
        if (ActiveQuest != null)
            EraseQuest(ActiveQuest.QuestId, shouldUseReactivation: true);
        m_updateEndGameQuest = null;
        RaiseDataReceived();
        done?.Invoke(goods);
    }

    /// <summary>Collects one stage, and shows its prize in place of the quest's popup.</summary>
    /// <param name="stageNum">From 1.</param>
    public virtual void CollectStageFromPopup(int stageNum)
    {
        if (GetActiveQuest() is not { } asked || GetCompletedStageByNum(stageNum) is not { } done)
            return;
        CollectStages(asked.QuestId, [done.StageId], (goods, balance) =>
        {
            if (GetActiveQuest() is { } quest && stageNum >= 1 && stageNum <= quest.NumStages)
            {
                var stage = quest.Stages[stageNum - 1];
                PopupTiming.Instance.ShowAnswer(() =>
                    Popups.ShowQuestStageRewardPopup(stage.MainImsGoodsList, stage.SecondaryImsGoodsList, AddMode.ShowAndKeep, ReactivateCurrentQuest));
            }
            CollectGoods(balance, goods, finalStage: false);
        });
    }

    /// <summary>Credits a claimed prize, except for its tickets: the popup that shows them does that.</summary>
    public virtual void CollectGoods(CoinBalance coinBalance, IMSGoodsList goods, bool finalStage)
    {
        goods.GiveToPlayer(coinBalance, except: [GoodsListType.TopicalHearts, GoodsListType.MiniGameTickets]);
        LobbyController.Instance.UpdateLobbyBalanceView(withoutComet: true);
        // Also without hearts: the next timed event may begin with this claim.
        NewTopicalsController.instance.NewTopicalKeysReceived(goods.TopicalHearts);
    }

    private void TakeStages(JsonNode? answer, NoAnswer? reason, Action<IMSGoodsList, CoinBalance> onComplete)
    {
        if (answer == null)
        {
            LoggerController.Error("Failed to claim prize");
            // The prize stays to be claimed, and the quest's button leads to it again.
            Popups.ShowClaimFailure(reason);
            return;
        }
        LoggerController.Write("claimed Completed stages - " + answer.ToJsonString());
        claims++;
        answer.Ints("sIds").Each(SetCompletedStage);
        var goods = CardGamesCommManager.Parser.ParseGoodsList(answer.Array("gLt"));
        RaiseDataReceived();
        onComplete(goods, CoinBalance.In(answer));
    }
}
