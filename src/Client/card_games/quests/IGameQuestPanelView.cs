using cardGames.quests.models;
using rummy.views;

namespace cardGames.quests;

/// <summary>The panel of a quest at the table. There is one for each kind of quest.</summary>
public interface IGameQuestPanelView : ITopHeaderInTablePanel
{
    /// <summary>Sets the panel up for a round. It may come twice in a round.</summary>
    /// <param name="quest">Null only stops whatever moves.</param>
    void InitPanel(Quest? quest, bool missionPanelPresent, bool newgame);

    void HideQuestView();

    /// <summary>Adds the bags of one turn, which the player has just seen.</summary>
    void AddQuestBoost(QuestBoostAward award);

    /// <summary>Shows the bags of several turns at once, after a reconnect and at the end of a match.</summary>
    void SetQuestBoost(QuestBoostAward totalAward, bool endgame);

    void SetEndGame(bool value);

    void EndGameDataArrived(Quest quest, EndGameQuestData endGameQuestData, bool skipping);
}
