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
}
