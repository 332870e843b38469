using cardGames.models.contests;
using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>The contest's panel at the table.</summary>
public class ContestPanelController : Component
{
    public static ContestPanelController? Instance => Singles.Find<ContestPanelController>();

    public void OnGameStarted(Contest? contest, bool animateRanking, SubVariant subVariant) => NotBuilt.Yet();

    /// <summary>Slides the open panel back to the table's edge.</summary>
    public void ClosePanel() => NotBuilt.Yet();

    public void HidePanel() => NotBuilt.Yet();

    public void OnEndRound(Contest? contest) => NotBuilt.Yet();

    public bool PlayedEndGameAnimation => NotBuilt.YetReturns(false);

    public void OnGameEnded(Contest contest) => NotBuilt.Yet();

    public void AutoClosePanelAtEndGame() => NotBuilt.Yet();

    public void TriggerEndGameAnimation() => NotBuilt.Yet();

    public void showContestsButtonAtEndGame() => NotBuilt.Yet();

    public void ShowPanel() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
