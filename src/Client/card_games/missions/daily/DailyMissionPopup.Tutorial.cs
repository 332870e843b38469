/*
 * Guides the player through the daily missions' popup in two phases above a shade. CheckFTUE,
 * called at the end of each fill, starts it if the stored flag says it is due; PhaseOne then
 * animates the cards one by one and turns their buttons into "next" buttons. NextButton moves on
 * to PhaseTwo or ends the tutorial, and HideFTUE undoes it from any phase. Both phases rely on
 * Items[0] being the first card.
 */
using System.Collections;
using Engine;

namespace cardGames.views.popups;

// The popup explains itself once: first the row of challenges, then the first one's button.
public partial class DailyMissionPopup
{
    private const string TutorialFlag = "DailyMission_FTUE_Shown";
    private const int TutorialHasRun = 2;
    private const int RaisedItems = 3;

    /// <summary>The drawing order, within the popup, of what lies above the tutorial's shade.</summary>
    private const int AboveAll = 10;

    private bool isInFirstPhase;
    private Routine? firstPhase;

    public Node m_ftueOverlay = null!;
    public Node m_topTooltip = null!;
    public Node m_rightTooltip = null!;
    public Node m_nextButton = null!;

    public static void SetAboveLayerLevel(Node _element, int _orderLayer) => _element.GetOrAdd<Canvas>().Order = AboveAll + _orderLayer;

    public static void RemoveLevelLayer(Node element) => element.Get<Canvas>()?.DestroyNow();

    public void HideFTUE()
    {
        // The early return makes this harmless to call at any time, as Fill and ShowState do.
        if (!m_ftueOverlay.Active)
            return;
        m_ftueOverlay.Active = false;
        CalmItems();
        Items.ForEach(item => RemoveLevelLayer(item.Node));
    }

    public void NextButton()
    {
        // A challenge that is done already leads to no table: its button collects the prize.
        if (isInFirstPhase && Items[0].Status == MissionController.ChallengeStatus.InProgress)
        {
            PhaseTwo();
            return;
        }
        // Must be read before HideFTUE, which clears isInFirstPhase through CalmItems; read later,
        // it would be true in both phases.
        var leadsToTables = !isInFirstPhase;
        HideFTUE();
        if (leadsToTables)
            Items[0].OpenLobby();
    }

    /// <summary>Without items there is nothing to explain, and the tutorial stays due.</summary>
    private void CheckFTUE()
    {
        // A flag that was never stored reads as -1 and starts nothing; 0 and 1 mean due, and 2
        // means it has run.
        if (Flags.GetInt(TutorialFlag, -1) is not (0 or 1) || Items.Count == 0)
            return;
        Flags.Set(TutorialFlag, TutorialHasRun);
        m_ftueOverlay.Active = true;
        foreach (var item in Items.Take(RaisedItems))
        {
            SetAboveLayerLevel(item.Node, 0);
            item.Set_ftue_background(item != Items[0]);
        }
        SetAboveLayerLevel(m_nextButton, 1);
        isInFirstPhase = true;
        firstPhase = Run(PhaseOne());
    }

    private IEnumerator PhaseOne()
    {
        // The loop waits a second after each card and so stays open over Items. It must be stopped
        // before the list is changed, or the enumerator would throw.
        foreach (var item in Items)
        {
            item.PlayFtueAnimation(1);
            item.SetButtonState(isFTUE: true);
            yield return Wait.Seconds(1, Clock.Real);
        }
    }

    private void PhaseTwo()
    {
        // Comes first because it stops the clips of all cards, including the first, which then
        // starts its second clip. It also gives the first button its own action back, so a click
        // there opens the lobby.
        CalmItems();
        Items.Skip(1).ToList().ForEach(item => RemoveLevelLayer(item.Node));
        Items[0].PlayFtueAnimation(2);
        RemoveLevelLayer(m_nextButton);
        m_nextButton.Active = m_topTooltip.Active = false;
        m_rightTooltip.Active = true;
    }

    private void CalmItems()
    {
        firstPhase?.Stop();
        isInFirstPhase = false;
        foreach (var item in Items)
        {
            item.StopFtueAnimation();
            item.SetButtonState(isFTUE: false);
            item.Set_ftue_background(false);
        }
    }
}
