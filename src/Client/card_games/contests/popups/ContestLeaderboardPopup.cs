using cardGames.models;
using cardGames.models.contests;
using common;

namespace cardGames.views.popups;

/// <summary>A leaderboard in a popup of its own. Set <see cref="Contest"/> before it is shown. Closing it, and a new list, lead to the contests popup.</summary>
public sealed class ContestLeaderboardPopup : PopupBase
{
    public ContestLeaderboardView m_leaderboard = null!;

    public Contest? Contest { get; set; }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (Contest != null)
            m_leaderboard.Show(Contest, $"BET: {ContestLooks.BuyIns(Contest, "-")} | ENDS IN: ");
    }

    public override void PlayOpenAnimation() => UpdatePopupAlpha(1);

    public override void CloseButtonClicked() => ClosePopup();

    public void ClosePopup()
    {
        // A popup that lies under another one must not replace that.
        if (m_manager?.GetOpenPopup == this && !IsClosing)
            CardGamesPopupManager.Instance.ShowContestsPopup(AddMode.ShowAndRemove, close_delegate: null);
        else
            Leave();
    }

    public override void Close()
    {
        base.Close();
        m_leaderboard.Forget();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        var lists = ModelManager.Instance.ContestsLists;
        lists.OnContestDataChanged += ClosePopup;
        AtEnd(() => lists.OnContestDataChanged -= ClosePopup);
    }
}
