using cardGames.topicals.models;
using rummy.views;

namespace cardGames;

/// <summary>A panel at the table that shows a timed event.</summary>
public interface IGameTopicalPanelView : ITopHeaderInTablePanel
{
    void InitPanel(TopicalModel? topicalModel, bool missionPanelPresent, bool newGame);

    void HideTopicalView();

    void AddTopicalPoints(TopicalAward award);

    void SetTopicalPoints(TopicalAward totalAward, bool endGame);

    void PlayEndGameFlow(TopicalModel? newTopicalData, bool skipping);
}
