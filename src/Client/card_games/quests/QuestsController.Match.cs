using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.controllers;
using cardGames.quests.models;
using common;
using Engine;
using rummy.controllers;
using rummy.views;

namespace cardGames.quests;

// What a match does for the quest, and the quest's panel at the table.
public partial class QuestsController
{
    private readonly List<QuestBoostAward> promisedAwards = [];

    /// <summary>False until a round at a table that counts has taken the strip's panel.</summary>
    private bool hasPanel;

    /// <summary>The quest for which the match was begun, as it was then, until the next match; null if it counts for none.</summary>
    private Quest? questAtDeal;

    /// <summary>The quest that the latest match has changed, until its prize is claimed.</summary>
    private Quest? m_updateEndGameQuest;

    /// <summary>The number of the report that was asked for last. It has the figures of those before it.</summary>
    private int latestReport;

    /// <summary>Raised after every match, also after one that did not count.</summary>
    public event Action<EndGameQuestData>? OnEndGameQuestUpdated;

    /// <summary>What the latest match has brought, until the end screen is over.</summary>
    public EndGameQuestData? EndGameExtra_Data { get; private set; }

    /// <summary>The bags that the running match brings, by turn. None are left when their quest has ended.</summary>
    public IReadOnlyList<QuestBoostAward> questBoostAwardsList => IsQuestActiveOnTable ? promisedAwards : [];

    /// <summary>The quest for which the match was begun. Null if there was none, or if it has ended since: no other takes its place.</summary>
    public Quest? QuestOfMatch => questAtDeal != null && FindQuest(questAtDeal.QuestId) is { } quest && !HasEnded(quest) ? quest : null;

    /// <summary>True from the first deal of a match that counts for an open quest to the end screen.</summary>
    public bool IsQuestActiveOnTable => QuestOfMatch != null;

    /// <summary>False also if the quest's list came after the last deal: the match counts for it, but its panel was never filled.</summary>
    public bool IsPanelAtTable => hasPanel && IsQuestActiveOnTable;

    /// <summary>True if the match's quest is still open.</summary>
    public bool IsQuestPlayedAtTable => QuestOfMatch is { State: QuestState.Active };

    /// <summary>The strip's panel may be that of a timed event, which is none for a quest.</summary>
    protected IGameQuestPanelView? Panel => hasPanel ? TableBannerView.Instance?.InGamePanel as IGameQuestPanelView : null;

    public void NewRoundStarted(bool newGame, Quest? matchingQuest, bool missionsPanelPresent)
    {
        hasPanel = false;
        if (newGame)
            ForgetMatch();
        CountMatchFor(matchingQuest);
        if (!IsQuestPlayedAtTable)
            return;
        var quest = ActiveQuest = QuestOfMatch!;
        CheckForMomentumExpiration(quest);
        BindPanel();
        Panel?.Node.Active = true;
        Panel?.InitPanel(quest, missionsPanelPresent, newGame);
    }

    /// <summary>Forgets which quest the last match counted for, and what it brought.</summary>
    public void ForgetMatch()
    {
        questAtDeal = null;
        promisedAwards.Clear();
    }

    /// <summary>Notes the quest of the running match, whose list may come after the first deal. A match that has had a quest takes no other.</summary>
    /// <param name="fitting">The quest that this table counts for, or null.</param>
    public void CountMatchFor(Quest? fitting)
    {
        if (fitting is { State: not QuestState.Complete })
            questAtDeal ??= fitting;
    }

    public static void CheckForMomentumExpiration(Quest quest)
    {
        if (quest.CurrentMomentumData.HasLapsed)
            quest.CurrentMomentumData.CurrentMomentumQuestPoints = 0;
    }

    public void SetPromisedAwards(IEnumerable<QuestBoostAward> awards) => promisedAwards.Reset(awards);

    public void StartAwardCounter(QuestBoostAward award) => Panel?.AddQuestBoost(award);

    /// <summary>Called while the end screen is being built.</summary>
    public void GameOver()
    {
        if (Sum(questBoostAwardsList) is { } total)
            Panel?.SetQuestBoost(total, endgame: true);
    }

    public void StopAllAnimations() => Panel?.InitPanel(quest: null, missionPanelPresent: false, newgame: true);

    public void SetEndGame(bool isEndGame) => Panel?.SetEndGame(isEndGame);

    public virtual void RoundEnded(EndGameQuestData? endGameExtraData) => HideInGameQuestPanel();

    /// <summary>
    /// The panel goes with its quest, in whatever way that ends. What is kept for its prizes still offers them on the end screen, but a running
    /// match no longer counts for it.
    /// </summary>
    protected void HidePanelOfEndedQuest(bool isMatchOver)
    {
        if (questAtDeal != null && (isMatchOver ? FindQuest(questAtDeal.QuestId) : QuestOfMatch) == null)
            HideInGameQuestPanel();
    }

    public void HideInGameQuestPanel()
    {
        if (BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game)
            Panel?.HideQuestView();
    }

    /// <summary>Asks what the match has brought the quest. An answer that was lost, and has the stage's prize, comes when the end screen has gone on.</summary>
    /// <param name="answered">Runs once: with the answer, the loss, or at once if no quest was played.</param>
    public void FetchReport(int tableId, long additionalPayout, Action? answered)
    {
        // Where this clock is fast, the quest has ended here while the server still counts the match for it, and pays.
        var played = (QuestOfMatch ?? questAtDeal) is { State: QuestState.Active } open ? open : null;
        var number = ++latestReport;
        var isLate = false;
        CommManagerJava.Instance.GetEndGameQuestUpdate(played != null, Store.GetUser()!.GetID(), tableId, additionalPayout, highlowgap: 0, (success, answer, reason) =>
        {
            LoggerController.Write("GetEndGameQuestUpdate answered");
            if (number == latestReport && reason == null)
                EndGameQuestUpdate(answer, played);
            if (answer != null)
                LoggerController.Write($"Get Quests: {success} ,{answer.ToJsonString()}");
            if (!isLate)
                answered?.Invoke();
            else if (number == latestReport)
                ClearEndGameExtraData();
            isLate = true;
        });
    }

    /// <summary>Applies the server's report of a match.</summary>
    /// <param name="answer">Null if no quest was played.</param>
    /// <param name="played">The quest as it was when the match ended. Before a late report comes, the list may have a newer object of it, or another quest.</param>
    public void EndGameQuestUpdate(JsonNode? answer, Quest? played)
    {
        var record = CardGamesCommManager.Parser.ParseEndGameQuestData(answer);
        if (record.QuestID == 0)
        {
            LoggerController.Write("Quest has ended mid game");
            ActiveQuest = null;
        }
        else if (record.QuestID == played?.QuestId)
        {
            Apply(record, FindQuest(played.QuestId) ?? played, played.CurrStageIndex);
        }
        else
        {
            LoggerController.Write("data mis match - End game quest doesnt match active quest");
        }
        Host.Raise(OnEndGameQuestUpdated, record);
        RaiseDataReceived();
    }

    public void PlayEndGameAnimation(bool showOnlyOnMovingStage, bool emptyEndgameExtraData)
    {
        if (m_updateEndGameQuest == null || EndGameExtra_Data == null || FindQuest(m_updateEndGameQuest.QuestId) == null)
            return;
        Panel?.EndGameDataArrived(m_updateEndGameQuest, EndGameExtra_Data, showOnlyOnMovingStage);
        if (emptyEndgameExtraData)
            ClearEndGameExtraData();
    }

    public void ClearEndGameExtraData() => EndGameExtra_Data = null;

    /// <summary>Adds up bags and points. Rank and momentum are those of the last award.</summary>
    /// <returns>Null without awards.</returns>
    public static QuestBoostAward? Sum(IReadOnlyCollection<QuestBoostAward> awards) => awards.Count == 0 ? null : awards.Last() with
    {
        BagsCount = awards.Sum(award => award.BagsCount),
        DicePoints = awards.Sum(award => award.DicePoints),
    };

    /// <summary>For whoever has left the end screen before its panel came to the prize, for instance to a rematch.</summary>
    private static void ShowUnseenPrize(EndGameQuestData record)
    {
        if (!record.IsPrizeSeen)
            Popups.ShowQuestStageRewardPopup(record.IMSGoodsList, secondaryGoodsList: null, AddMode.ShowAndRemove, close_delegate: null);
    }

    /// <summary>Shows the panel for the current quest's kind in the strip, and takes it.</summary>
    private void BindPanel()
    {
        TableBannerView.Instance?.UpdateGamePanelReference(isQuest: true);
        hasPanel = true;
    }

    private void Apply(EndGameQuestData record, Quest quest, int stageBefore)
    {
        var stage = record.StageData!;
        if (record.NewBalance.Coins > 0)
            Store.GetUser()!.SetCoins(record.NewBalance);
        // The server has paid the prize of a passed stage, and the coins are in the new balance.
        if (stageBefore < stage.CurrStageNumber - 1 && record.IMSGoodsList is { IsEmpty: false } goods)
        {
            BonusController.Instance.AddGoods(goods);
            PopupTiming.Instance.Owe(() => ShowUnseenPrize(record), comesOnce: true);
        }
        quest.State = record.State;
        EndGameExtra_Data = record;
        m_updateEndGameQuest = quest;
        quest.CompletedStages.AddRange(record.CompletedStages.Where(done => !quest.CompletedStages.Exists(known => known.StageId == done.StageId)));
        quest.CurrentMomentumData = record.Momentum!;
        quest.MoveTo(stage);
        if (quest.State == QuestState.Complete && FindQuest(quest.QuestId) != null && !CompletedQuests.Contains(quest.QuestId))
            CompletedQuests.Add(quest.QuestId);
    }
}
