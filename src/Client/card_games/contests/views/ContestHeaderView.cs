using cardGames.models.contests;
using common.models;
using Engine;

namespace cardGames.views;

/// <summary>A contest's pool and time, with the number of prizes that wait. Its button leads to the contests.</summary>
[Element]
public sealed class ContestHeaderView : Component
{
    public ContestTimerView m_contestTimerView = null!;
    public ContestJackPotView m_contestJackPotView = null!;
    public Node unclaimedCounter = null!;
    public Text unclaimedCounterText = null!;

    public void SetData(Contest contest)
    {
        m_contestTimerView.SetData(contest);
        m_contestJackPotView.SetData(contest);
        SetUnclaimedCounterState();
    }

    public void SetUnclaimedCounterState()
    {
        var waiting = ContestsController.Instance.ContestsToClaim.Count;
        unclaimedCounter.Active = waiting > 0;
        unclaimedCounterText.Content = $"{waiting}";
    }

    /// <summary>Has the form of a claim's completion.</summary>
    public void SetUnclaimedCounterState(bool success, long newCoinsBalance, BonusAwarded? bonusAwarded) => SetUnclaimedCounterState();

    public void OnContestInfoClicked()
    {
        ContestsController.Instance.ShowContestsPopup();
        HideUnclaimedCounter();
    }

    public void HideUnclaimedCounter() => unclaimedCounter.Active = false;
}
