using System.Collections;
using cardGames.quests.models;
using common;
using common.ims;
using common.ims.model;
using Engine;
using rummy.views;

namespace cardGames.quests;

// Opens the popups of quests.
public partial class QuestsController
{
    private const int MostRetries = 3;
    private const double LongestWaitingSeconds = 15;
    private const string ComingSoon = "Stay tuned new Quest is coming soon!";

    private bool showingFTUE;

    public enum GoodsListClassification { Complete, Main, Secondary }

    /// <summary>True if the server has sent the message that holds the active quest's popup.</summary>
    public bool IsQuestImsDataValid() => GetActiveQuest() is { } quest && IMSController.Instance.GetQuestZone($"{quest.RewardId}") != null;

    private bool IsJustUnlocked => Level >= MinQuestsLevel && State.GetShouldShowQuestUnlocked() && State.GetLastLevelBeforePopups() < MinQuestsLevel;

    /// <summary>Announces quests to a player who has just reached their level, once.</summary>
    public void HandleUnlock()
    {
        if (IsJustUnlocked)
            AnnounceUnlock();
    }

    private void AnnounceUnlock()
    {
        if (showingFTUE || !State.GetShouldShowQuestUnlocked())
            return;
        showingFTUE = true;
        CheckIfNeedToGetQuests();
        Popups.ShowQuestUnlockedPopup(AddMode.DontShowIfPopupShown, () =>
        {
            showingFTUE = false;
            State.ClearShouldShowQuestUnlocked();
            // The quest has come during the end screen of a match that did not count for it.
            TableBannerView.Instance?.GetQuestBannerLocation().Active = false;
        });
    }

    public void FooterButtonClicked()
    {
        if (Level < MinQuestsLevel)
            Popups.ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {MinQuestsLevel}!", AddMode.ShowAndRemove);
        else
            Run(OpenWhenListHasCome());
    }

    public void OpenQuestPopup(AddMode addMode = AddMode.ShowAndRemove)
    {
        if (GetActiveQuest() is { } quest && IMSController.Instance.GetQuestZone($"{quest.RewardId}") is { } zone)
            ShowQuestPopup(addMode, zone, retries: 0);
    }

    /// <summary>Opens a message's quest, or hands out the prize of a finished one. Without quests it tries again, since they may still be on their way.</summary>
    public void ShowQuestPopup(AddMode addMode, IMSInteractionZone zone, int retries)
    {
        if (Store.GetQuestsList() is { Quests.Count: > 0 } list)
        {
            if (RewardIdOf(zone) is { } rewardId)
            {
                if (list.Quests.Find(quest => quest.RewardId == rewardId) is not { } named)
                    return;
                ActiveQuest = named;
            }
            if (ActiveQuest is { } chosen)
            {
                if (zone.OptionalParam("diceId").IsNullOrEmpty())
                    Popups.ShowQuestIMSPopup(addMode, zone, chosen);
                else
                    Popups.ShowQuestOpenTableIMSPopup(addMode, zone, chosen, close_delegate: null);
                return;
            }
            if (CompletedQuests.Count > 0)
            {
                ShowQuestAwardPopup();
                return;
            }
        }
        if (retries <= MostRetries)
            Delay(1, () => ShowQuestPopup(addMode, zone, retries + 1), Clock.Real);
    }

    public void ShowQuestPopupFromBanner(Quest quest, IMSInteractionZone zone) => Popups.ShowQuestIMSPopup(AddMode.ShowAndRemove, zone, quest);

    public void ShowQuestOpenTablePopupFromBanner(Quest? quest, IMSInteractionZone zone)
    {
        if (quest == null)
            Popups.ShowMessagePopup(ComingSoon, AddMode.ShowAndRemove);
        else
            Popups.ShowQuestOpenTableIMSPopup(AddMode.ShowAndRemove, zone, quest, close_delegate: null);
    }

    /// <summary>On a slow line the player is in the lobby some seconds before his quests.</summary>
    private IEnumerator OpenWhenListHasCome()
    {
        if (IsAwaitingList)
        {
            var endWait = Popups.AwaitAnswer(LongestWaitingSeconds);
            // The sign lets the player go on after a while in any case.
            yield return Wait.While(() => IsAwaitingList && Popups.IsWaitingIndicationOn());
            endWait();
        }
        // A notice may have opened above the sign, such as that of a lost connection. It comes back.
        if (GetActiveQuest() != null)
            OpenQuestPopup(AddMode.ShowAndKeep);
        else
            Popups.ShowMessagePopup(ComingSoon, AddMode.ShowAndKeep);
    }

    /// <summary>Leads to the prizes of a quest whose time is up. What follows it begins only then.</summary>
    private void OfferLastPrizes()
    {
        if (GetActiveQuest() is not { } quest || !HasEnded(quest))
            return;
        if (quest is { State: QuestState.Complete, QuestVersion: not QuestVersion.Boost })
            AutoClaimQuestIfNeeded();
        else
            OpenQuestPopup();
    }

    /// <summary>A boost quest's prizes are claimed only from its popups.</summary>
    public virtual void AutoClaimQuestIfNeeded()
    {
        if (CompletedQuests.Count == 0 || IsActiveQuestBoostVersion())
            return;
        ActiveQuest = FindQuest(CompletedQuests[0]);
        if (ActiveQuest != null)
            ShowQuestAwardPopup();
    }

    /// <summary>Looks at the quest whose prize waits, or else at the current one.</summary>
    public bool IsActiveQuestBoostVersion() =>
        (CompletedQuests is [var waiting, ..] && FindQuest(waiting) is { } finished ? finished : GetActiveQuest())?.QuestVersion == QuestVersion.Boost;

    /// <summary>Hands out the prize of the finished quest that has waited longest. Several prizes of a boost quest are summed up first.</summary>
    public void ShowQuestAwardPopup()
    {
        if (CompletedQuests is not [var questId, ..] || stagesUnderWay.Count > 0)
            return;
        if (FindQuest(questId) is not { } quest)
        {
            LoggerController.Write($"Tried to show award for quest with id {questId} but none was found (probably quest expired");
            return;
        }
        var isBoost = quest.QuestVersion == QuestVersion.Boost;
        Popups.ShowQuestRewardPopup(AddMode.ShowAndRemove, ReactivateCurrentQuest, isBoost);
        if (isBoost && quest.StagesToCollect > 1)
        {
            var goods = GetGoodsListByQuestID(questId, GoodsListClassification.Complete, includeLast: false)!;
            Popups.ShowQuestSummaryRewardPopup(AddMode.ShowAndKeep, goods, ReactivateCurrentQuest);
        }
    }

    /// <summary>Fetches the next quest once this one is finished and all of its prizes are collected.</summary>
    public void QuestReactivate(Quest? quest)
    {
        if (quest != null && ShouldReactivateQuest(quest))
            EraseQuest(quest.QuestId, shouldUseReactivation: true);
    }

    /// <summary>The stages that are not being played count as full, because they have no points of their own.</summary>
    public bool ShouldReactivateQuest(Quest quest) => GetActiveQuest() != null && IsQuestImsDataValid()
        && quest.Stages.TrueForAll(stage => stage.StageProgressPercent > 99)
        && quest.CompletedStages.TrueForAll(stage => stage.StageState == QuestStageState.Awarded);

    public IMSGoodsList? GetLastGoodsListByQuestID(int questId, GoodsListClassification classification) =>
        FindQuest(questId) is { } quest ? GoodsOf(quest.Stages[quest.NumStages - 1], classification) : null;

    /// <summary>Sums up the prizes that wait at a boost quest. Without any, and for an original quest, it is the last stage's prize.</summary>
    public IMSGoodsList? GetGoodsListByQuestID(int questId, GoodsListClassification classification, bool includeLast)
    {
        if (FindQuest(questId) is not { } quest)
            return null;
        if (quest.QuestVersion == QuestVersion.Boost)
        {
            var sum = quest.CompletedStages
                .Where(stage => stage.StageState == QuestStageState.Completed && (includeLast || stage.StageNumber != quest.NumStages))
                .Select(stage => GoodsOf(quest.Stages[stage.StageNumber - 1], classification))
                .Aggregate(new IMSGoodsList(), (total, goods) => total + goods);
            if (!sum.IsEmpty)
                return sum;
        }
        return GetLastGoodsListByQuestID(questId, classification);
    }

    private static IMSGoodsList GoodsOf(QuestStage stage, GoodsListClassification classification) => classification switch
    {
        GoodsListClassification.Main => stage.MainImsGoodsList,
        GoodsListClassification.Secondary => stage.SecondaryImsGoodsList,
        _ => stage.ImsGoodsList,
    } ?? new();

    /// <summary>Returns null if the message names no quest.</summary>
    private static int? RewardIdOf(IMSInteractionZone zone) => zone.Action.Kind switch
    {
        IMSActionKind.OpenTable => zone.OptionalParam("diceId") is { Length: > 0 } id ? id.ToInt() : 0,
        IMSActionKind.Quest => zone.Action.Values[0].Value.ToInt(),
        _ => null,
    };

    private void ReactivateCurrentQuest() => QuestReactivate(GetActiveQuest());
}
