using System.Collections;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.quests.models;
using cardGames.views.popups;
using common;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames.quests;

/// <summary>
/// Owns the player's quests outside of a match: fetches them, ends them in time, and opens their popups. Each list that the server
/// sends has new objects, and the first quest of the list is the one that the player works on.
/// </summary>
public partial class QuestsController : Component
{
    private const string SeenQuestKey = "quest_id";

    private readonly List<Engine.Timer> expiries = [];
    private readonly List<int> m_questsInUse = [];
    private readonly HashSet<int> m_questsToEraseLater = [];

    public static QuestsController Instance => Singles.Get<QuestsController>();

    /// <summary>Raised whenever the list is built, changed or cleared. Null asks the views to read the store again.</summary>
    public event Action<QuestsList?>? OnQuestsDataReceived;

    /// <summary>Raised with the id of a quest that has run out of time.</summary>
    public event Action<int>? OnQuestTimerExpires;

    /// <summary>The finished quests whose prizes wait to be claimed, the oldest first.</summary>
    public List<int> CompletedQuests { get; } = [];

    /// <summary>The quest that a table, a popup or a claim has chosen. The list's first quest is <see cref="GetActiveQuest"/>.</summary>
    public Quest? ActiveQuest { get; protected set; }

    public bool IsQuestActive => ActiveQuest != null;

    /// <summary>True after a login until the player's quests have come.</summary>
    public bool IsAwaitingList { get; private set; }

    /// <summary>The stage, from 0, up to which the popup has shown the progress.</summary>
    public int LastStageSeenQuestPopup { get; private set; }

    public int MinQuestsLevel => LocalDataController.instance.GetSettingAsInt("MinQuestsLevel", 10);

    /// <summary>From this level on the footer has the quest's button only while there is a quest or a timed event.</summary>
    public int MinSecondQuestsLevel => LocalDataController.instance.GetSettingAsInt("MinSecondQuestsLevel", 17);

    private static ModelManager Store => ModelManager.Instance;

    private static CardGamesStateController State => CardGamesStateController.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <summary>True while a quest runs, or is kept for its prizes.</summary>
    public bool HasQuest => GetActiveQuest() is { } quest && (IsInUse(quest.QuestId) || DateUtils.TotalSeconds(quest.EndDate) > 0);

    private int Level => Store.GetUser()?.GetLevel() ?? 0;

    protected override void OnCreated() => Singles.First(this);

    /// <summary>For every login. Only a player who was once seen below the quests' level gets their announcement.</summary>
    public void SetUserData()
    {
        if (Level < MinQuestsLevel)
            State.SetShouldShowQuestUnlock();
    }

    public Quest? GetActiveQuest() => Store.GetQuestsList()?.Quests.FirstOrDefault();

    public Quest? FindQuest(int questId) => Store.GetQuestsList()?.Quests.Find(quest => quest.QuestId == questId);

    public QuestVersion? GetQuestVersionByID(int questId) => FindQuest(questId)?.QuestVersion;

    public int GetActiveQuestsStageCount() => GetActiveQuest()?.NumStages ?? 0;

    public void SetLastSeenQuestPopup(int stageIndex) => LastStageSeenQuestPopup = stageIndex;

    public void CheckIfNeedToGetQuests()
    {
        if (Store.IsBlockMeta() || Level < MinQuestsLevel)
            return;
        if (GetActiveQuest() is { } quest && HasEnded(quest))
        {
            PopupTiming.Instance.Owe(OfferLastPrizes);
            return;
        }
        var claimsBefore = claims;
        CommManagerJava.Instance.GetQuests((success, answer) =>
        {
            // The answer may offer a prize that has been collected since.
            if (claims != claimsBefore)
            {
                CheckIfNeedToGetQuests();
                return;
            }
            if (success && answer != null)
            {
                BuildQuestsModel(answer);
                return;
            }
            LoggerController.Error("Error in GetQuests");
            TurnsController.Instance.AwaitNext();
        });
    }

    public void BuildQuestsModel(JsonNode answer)
    {
        var list = CardGamesCommManager.Parser.ParseQuestsData(answer.Member("uQDa"));
        Store.SetQuests(list);
        IsAwaitingList = false;
        if (ActiveQuest != null)
            ActiveQuest = FindQuest(ActiveQuest.QuestId);
        StopExpiries();
        CompletedQuests.Reset(list.Quests.Where(quest => quest.State == QuestState.Complete).Select(quest => quest.QuestId));
        foreach (var quest in list.Quests.ToArray())
        {
            StartExpiry(quest);
            LoadIcons(quest);
        }
        if (list.Quests.Count == 0)
        {
            RaiseDataReceived();
            if (Level >= MinQuestsLevel)
                TurnsController.Instance.AwaitNext();
        }
        LastStageSeenQuestPopup = 0;
        // The list may come at a table, or during the search for one.
        PopupTiming.Instance.Owe(AutoClaimQuestIfNeeded);
        if (IsJustUnlocked)
            PopupTiming.Instance.Owe(AnnounceUnlock, comesOnce: true);
    }

    /// <summary>Another player may log in, and his quests come later.</summary>
    public void ClearQuestsInModelManager()
    {
        if (ActiveQuest != null)
            EraseQuest(ActiveQuest.QuestId, shouldUseReactivation: false);
        m_questsToEraseLater.Clear();
        ActiveQuest = null;
        CompletedQuests.Clear();
        Store.SetQuests(new([]));
        IsAwaitingList = true;
        StopExpiries();
        TurnsController.Instance.StopAwaiting();
        StopRoutines();
        RaiseDataReceived();
    }

    /// <summary>Takes a quest off the list, or waits with it as long as the quest is in use.</summary>
    /// <param name="shouldUseReactivation">Asks the server for what follows: a quest or a timed event.</param>
    public void EraseQuest(int questId, bool shouldUseReactivation)
    {
        if (Store.GetQuestsList() is not { } list)
        {
            LoggerController.Error($"tried to erase quest with id: {questId} and the quest list was null. bad get quests probably happened");
            return;
        }
        if (IsInUse(questId))
        {
            m_questsToEraseLater.Add(questId);
            return;
        }
        m_questsToEraseLater.Remove(questId);
        if (list.Quests.RemoveAll(quest => quest.QuestId == questId) == 0)
            return;
        CompletedQuests.Remove(questId);
        if (ActiveQuest?.QuestId == questId)
            ActiveQuest = null;
        LoggerController.Write($"Quest {questId} erased from model");
        if (shouldUseReactivation)
            TurnsController.Instance.FetchNext();
        InvokingUtils.InvokeNextFrame(() => PopupManager.Instance.RemovePopupsOfTypes(typeof(QuestPopup)), this);
        RaiseDataReceived();
    }

    /// <summary>True for a quest whose time is up, and which is kept only for its prizes.</summary>
    public bool HasEnded(Quest quest) => m_questsToEraseLater.Contains(quest.QuestId);

    public void QuestInUse(int questId) => m_questsInUse.Add(questId);

    public void StopUsingQuest(int questId)
    {
        m_questsInUse.Remove(questId);
        if (m_questsToEraseLater.Contains(questId))
            EraseQuest(questId, shouldUseReactivation: true);
    }

    /// <summary>Lets the views read the store again, as when a momentum has run out.</summary>
    public void FireEmptyDataReceivedEvent() => Host.Raise(OnQuestsDataReceived, null);

    /// <summary>For a momentum whose time is up: from now on the server counts with 1.</summary>
    /// <param name="quest">Null for the <see cref="ActiveQuest"/>.</param>
    public void ClearQuestMomentumData(Quest? quest = null) => (quest ?? ActiveQuest)?.CurrentMomentumData.ResetIfLapsed();

    public bool CheckIfQuestIsNew(Quest quest) => !Host.Preferences.Has(SeenQuestKey) || Host.Preferences.GetInt(SeenQuestKey) != quest.QuestId;

    public void FirstTimeQuestClicked(Quest? quest)
    {
        if (quest != null)
            Host.Preferences.SetInt(SeenQuestKey, quest.QuestId);
    }

    /// <summary>Counts down on a text, which stays hidden for the first second. Run it as a routine of the view that has the text.</summary>
    public static IEnumerator RunTimer(TimeSpan span, Text text, string prefix, Action? done)
    {
        var time = text.Host.Time;
        text.Enabled = false;
        while (span >= TimeSpan.Zero)
        {
            text.Content = prefix + DateUtils.TimespanTo48HoursDate(span);
            var before = time.Now;
            yield return Wait.Seconds(1, Clock.Real);
            text.Enabled = true;
            span -= time.Now - before;
        }
        text.Enabled = true;
        done?.Invoke();
    }

    /// <summary>Prizes that wait keep their quest too: the server's next list no longer has it.</summary>
    private bool IsInUse(int questId) => m_questsInUse.Contains(questId) || FindQuest(questId) is { StagesToCollect: > 0 };

    private void RaiseDataReceived() => Host.Raise(OnQuestsDataReceived, Store.GetQuestsList());

    private void StopExpiries()
    {
        expiries.ForEach(expiry => expiry.Cancel());
        expiries.Clear();
    }

    /// <summary>A quest that has ended before it arrives stays on the list until the server has another, or until its prizes are collected.</summary>
    private void StartExpiry(Quest quest)
    {
        var seconds = DateUtils.TotalSeconds(quest.EndDate);
        if (seconds > 0 || IsInUse(quest.QuestId))
            expiries.Add(Delay(Math.Max(0, seconds), Expire, Clock.Wall));
        else
            TurnsController.Instance.AwaitNext();

        void Expire()
        {
            EraseQuest(quest.QuestId, shouldUseReactivation: true);
            if (HasEnded(quest))
            {
                PopupTiming.Instance.Owe(OfferLastPrizes);
                RaiseDataReceived();
            }
            Host.Raise(OnQuestTimerExpires, quest.QuestId);
        }
    }
}
