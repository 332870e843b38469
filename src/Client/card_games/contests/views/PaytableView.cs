using cardGames.models.contests;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>The lines of a contest's paytable, in a list that folds away.</summary>
[Element]
public abstract class FoldingPaytable : Component
{
    private Subscription? arrival;

    public ScrollView m_full_paytable = null!;

    /// <summary>Stands in the list's place while that is folded.</summary>
    public Node m_folded = null!;
    public Picture m_arrow = null!;
    public Template m_line_template = null!;

    protected Node Lines => m_full_paytable.Content;

    protected bool IsExpanded => m_full_paytable.Node.Active;

    public void BT_Expand_or_shrink_paytable()
    {
        m_folded.Active = IsExpanded;
        m_full_paytable.Node.Active = !IsExpanded;
        m_arrow.MirrorY = !m_arrow.MirrorY;
    }

    /// <summary>Shows the lines now, and again when the paytable comes.</summary>
    protected void Follow(Contest contest)
    {
        arrival?.Dispose();
        contest.OnPaytableChanged += Fill;
        arrival = new(this, () => contest.OnPaytableChanged -= Fill);
        Fill();

        void Fill() => ShowLines(contest);
    }

    protected virtual void ShowLines(Contest contest)
    {
        ContestLooks.RemoveRows(Lines);
        foreach (var line in ContestsController.FindActivePaytable(contest)?.PayLines ?? [])
            m_line_template.Open<PaytableLineRowView>(Lines).SetData(line, contest);
        m_full_paytable.Position = default;
    }
}

/// <summary>The prize pool and the paytable beside a leaderboard.</summary>
public sealed class PaytableView : FoldingPaytable
{
    public Text m_actual_prize = null!;

    public void SetData(Contest contest)
    {
        if (IsExpanded)
            BT_Expand_or_shrink_paytable();
        SetJackPotData(contest);
        Follow(contest);
    }

    public void SetJackPotData(Contest contest) => m_actual_prize.Content = $"{ContestLooks.Coin} {FormatUtils.FormatBalance(contest.Pool_prize)}";
}

/// <summary>A line of a paytable: its places, and what each of them wins.</summary>
[Element]
public sealed class PaytableLineRowView : Component
{
    public Text m_rank_range = null!;
    public Text m_winning_prize = null!;
    public Picture m_trophy = null!;

    /// <summary>To the nearest ten.</summary>
    public static long RoundPrize(long prize) => (prize + 5) / 10 * 10;

    public void SetData(ContestPaytableLine line, Contest contest)
    {
        var prize = RoundPrize((long)ContestsController.CalculatePrize(contest, line));
        m_winning_prize.Content = $"{ContestLooks.Coin} {FormatUtils.FormatContestPrize(prize)}";
        var isOnPodium = ContestLooks.IsOnPodium(line.MinRank);
        m_rank_range.Content = isOnPodium || line.MinRank == line.MaxRank ? $"{line.MinRank}" : $"{line.MinRank}-{line.MaxRank}";
        m_trophy.Node.Active = isOnPodium;
        if (!isOnPodium)
            return;
        m_rank_range.Color = ContestLooks.ColorOf(line.MinRank);
        m_trophy.Art = ContestLooks.TrophyOf(line.MinRank);
    }
}
