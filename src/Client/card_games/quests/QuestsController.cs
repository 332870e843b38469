using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.quests.models;
using common;
using common.ims;
using common.ims.model;
using Engine;

namespace cardGames.quests;

/// <summary>The player's quests.</summary>
public class QuestsController : Component
{
    private const string SeenQuestKey = "quest_id";

    public static QuestsController Instance => Singles.Get<QuestsController>();

    protected override void OnCreated() => Singles.First(this);

    public Quest? GetActiveQuest() => ModelManager.Instance.GetQuestsList()?.Quests.FirstOrDefault();

    /// <summary>The boosts that the running match has brought.</summary>
    public List<QuestBoostAward> questBoostAwardsList { get; } = [];

    /// <summary>The tags of boosts, by the level of their bag.</summary>
    public IReadOnlyList<string> QuestBoostTagLevelImages { get; } = ["tag-green", "tag-sea", "tag-wine"];

    public string GetQuestBoostIcon_Ingame(int questId) => NotBuilt.YetReturns("icon-quest");

    public void OpenQuestPopup() => NotBuilt.Yet();

    public void NewRoundStarted(bool newGame, Quest? matchingQuest, bool missionsPanelPresent) => NotBuilt.Yet();

    public event Action<QuestsList?>? OnQuestsDataReceived;

    public event Action<EndGameQuestData>? OnEndGameQuestUpdated { add => NotBuilt.Yet(); remove { } }

    public int MinQuestsLevel => LocalDataController.instance.GetSettingAsInt("MinQuestsLevel", 10);

    /// <summary>After the first quest, no other comes below this level.</summary>
    public int MinSecondQuestsLevel => LocalDataController.instance.GetSettingAsInt("MinSecondQuestsLevel", 17);

    /// <summary>The art of the bags, by their ids.</summary>
    public IReadOnlyList<string> QuestBoostLevelImages { get; } = ["quest-bag-1", "quest-bag-2", "quest-bag-3"];

    /// <summary>True if the server has sent the message that holds the active quest's popup.</summary>
    public bool IsQuestImsDataValid() => GetActiveQuest() is { } quest && IMSController.Instance.Zones
        .Any(zone => zone.TemplateId is "QU" or "QT" && zone.OptionalParam("diceId") == $"{quest.RewardId}");

    public string GetQuestBoostIcon_Footer(int questId) => NotBuilt.YetReturns("icon-quest");

    public string GetQuestBoostIcon_Lobby(int questId) => NotBuilt.YetReturns("icon-quest");

    public bool CheckIfQuestIsNew(Quest quest) => !Host.Preferences.Has(SeenQuestKey) || Host.Preferences.GetInt(SeenQuestKey) != quest.QuestId;

    public void FirstTimeQuestClicked(Quest? quest)
    {
        if (quest != null)
            Host.Preferences.SetInt(SeenQuestKey, quest.QuestId);
    }

    public void FooterButtonClicked() => NotBuilt.Yet();

    public void BuildQuestsModel(JsonNode answer) => NotBuilt.Yet();

    public void CheckIfNeedToGetQuests() => NotBuilt.Yet();

    public void HandleUnlock() => NotBuilt.Yet();

    public void FireEmptyDataReceivedEvent() => Host.Raise(OnQuestsDataReceived, null);

    public void ClearQuestsInModelManager() => ModelManager.Instance.SetQuests(null);

    /// <summary>True if the active quest is still open, and counts the match that is being played.</summary>
    public bool IsQuestPlayedAtTable => NotBuilt.YetReturns(false);

    /// <summary>True from the start of a round at a table that counts for an open quest.</summary>
    public bool IsQuestActiveOnTable => NotBuilt.YetReturns(false);

    public void StopAllAnimations() => NotBuilt.Yet();

    public void EndGameQuestUpdate(JsonNode? answer, Action closeWinLosePanel) => NotBuilt.Yet();

    /// <summary>True while a rematch is being asked for.</summary>
    public bool BoostClickBlocker { get; set; }

    public void SetEndGame(bool isEndGame) => NotBuilt.Yet();

    public void PlayEndGameAnimation(bool showOnlyOnMovingStage, bool emptyEndgameExtraData) => NotBuilt.Yet();

    public void ClearEndGameExtraData() => NotBuilt.Yet();

    public void ShowQuestPopup(AddMode addMode, IMSInteractionZone zone, int retries) => NotBuilt.Yet();

    public void ShowQuestAwardPopup() => NotBuilt.Yet();
}
