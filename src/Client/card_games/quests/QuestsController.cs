using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.quests.models;
using common;
using Engine;

namespace cardGames.quests;

/// <summary>The player's quests.</summary>
public class QuestsController : Component
{
    public static QuestsController Instance => Singles.Get<QuestsController>();

    protected override void OnCreated() => Singles.First(this);

    public Quest? GetActiveQuest() => ModelManager.Instance.GetQuestsList()?.Quests.FirstOrDefault();

    public void OpenQuestPopup() => NotBuilt.Yet();

    public void NewRoundStarted(bool newGame, Quest? matchingQuest, bool missionsPanelPresent) => NotBuilt.Yet();

    public event Action<QuestsList?>? OnQuestsDataReceived { add => NotBuilt.Yet(); remove { } }

    public void BuildQuestsModel(JsonNode answer) => NotBuilt.Yet();

    public void CheckIfNeedToGetQuests() => NotBuilt.Yet();

    public void HandleUnlock() => NotBuilt.Yet();

    public void FireEmptyDataReceivedEvent() => NotBuilt.Yet();

    public void ClearQuestsInModelManager() => ModelManager.Instance.SetQuests(null);

    /// <summary>True if the active quest is still open, and counts the match that is being played.</summary>
    public bool IsQuestPlayedAtTable => NotBuilt.YetReturns(false);

    public void StopAllAnimations() => NotBuilt.Yet();

    public void EndGameQuestUpdate(JsonNode? answer, Action closeWinLosePanel) => NotBuilt.Yet();

    /// <summary>True while a rematch is being asked for.</summary>
    public bool BoostClickBlocker { get; set; }

    public void SetEndGame(bool isEndGame) => NotBuilt.Yet();

    public void PlayEndGameAnimation(bool showOnlyOnMovingStage, bool emptyEndgameExtraData) => NotBuilt.Yet();

    public void ClearEndGameExtraData() => NotBuilt.Yet();
}
