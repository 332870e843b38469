using cardGames.models;
using cardGames.quests.models;

namespace cardGames.quests;

public static class QuestsController
{
    public static Quest? GetActiveQuest() => ModelManager.Instance.GetQuestsList()?.Quests.FirstOrDefault();
}
