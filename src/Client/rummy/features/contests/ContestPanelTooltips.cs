/*
 * Shows three hints beside the contest's panel: the rank to reach for the next prize, the bubble
 * after a game, and the new rank inside that bubble. The owner calls SetData on the first and
 * reads HasText to learn whether there is anything to show. The bubble runs as a routine: Play
 * starts it, ShowOnly swaps its containers one at a time, and the callback comes last. Prize lines
 * come from ContestsController, points and ranks from the active contest with the same id.
 */
using System.Collections;
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using common.utils;
using Engine;

namespace rummy.views;

/// <summary>Names the rank that the player must reach for his next prize.</summary>
[Element]
public sealed class ContestPanelTooltipView : Component
{
    public Text m_tooltip = null!;

    /// <summary>False without a paytable, and for a player in its best line.</summary>
    public bool HasText { get; private set; }

    /// <summary>
    /// Without a next line only HasText changes and the old text stays in m_tooltip, so HasText
    /// must be checked before the hint is shown.
    /// </summary>
    public void SetData(Contest contest)
    {
        var line = ContestsController.FindNextRankAndPrize(contest);
        HasText = line != null;
        if (line != null)
            m_tooltip.Content = $"Reach rank {line.MaxRank}" + (line.IsLast ? " to qualify for a coin prize." : " for a bigger prize.");
    }
}

/// <summary>The bubble after a game: the points that it has brought, what the next prize line pays, and the new rank.</summary>
[Element]
public sealed class ContestPanelTooltipPointsView : Component
{
    private const double CountSeconds = 1.4;
    private const double SecondsToRead = 5;

    private Routine? sequence;

    public Node m_bubble = null!;
    public Node m_tooltip_growing_numbers_container = null!;
    public Node m_tooltip_2_container = null!;
    public ContestPanelNewRankTooltipView m_tooltip_4_container = null!;
    public Text m_tooltip = null!;
    public Text m_tooltip_2_rank = null!;
    public Text m_tooltip_2_prize = null!;

    /// <param name="done">Doesn't run if the sequence is stopped or the panel is hidden.</param>
    public void Play(Contest contest, float timeScale, Action done)
    {
        // A sequence still running would go on swapping containers and call its own callback as
        // well.
        Stop();
        sequence = Run(TooltipAnimationsOnEndGame(contest, timeScale, done));
    }

    public void Stop()
    {
        sequence?.Stop();
        ResetTooltips();
    }

    /// <summary>
    /// Hides the bubble but leaves a running sequence alive, so its next step can show a container
    /// again. Stop is what ends it.
    /// </summary>
    public void ResetTooltips() => ShowOnly(null);

    /// <summary>
    /// Steps with nothing to tell are left out together with their waits. With points gained, a
    /// next prize line, a changed rank and a time scale of 1, it lasts 1.4 + 5 + 5 + 5 = 16.4
    /// seconds before the callback.
    /// </summary>
    private IEnumerator TooltipAnimationsOnEndGame(Contest contest, float timeScale, Action done)
    {
        var active = ModelManager.Instance.ContestsLists.GetActiveContest(contest.Id);
        var gained = active.PointsDelta();
        // Compared before the waits, so figures that arrive later don't change whether the rank is
        // shown.
        var hasMoved = active.Current_playar_in_contest?.Rank != active.StartGameRank;
        m_tooltip_4_container.SetData(contest);
        if (gained > 0)
            yield return CountUp(gained);
        if (ContestsController.FindNextRankAndPrize(contest) != null)
            yield return Wait.Seconds(SecondsToRead, Clock.Real);
        // By now the figures have come that the match's end has asked for.
        if (ContestsController.FindNextRankAndPrize(contest) is { } nextLine)
        {
            m_tooltip_2_rank.Content = $"RANK {nextLine.MaxRank}\nQUALIFIES FOR";
            m_tooltip_2_prize.Content = $"{ContestLooks.Coin}{FormatUtils.FormatPrice((long)ContestsController.CalculatePrize(contest, nextLine))}!";
            ShowOnly(m_tooltip_2_container);
        }
        if (hasMoved)
        {
            yield return Wait.Seconds(SecondsToRead, Clock.Real);
            ShowOnly(m_tooltip_4_container.Node);
        }
        // Only this last wait follows the time scale; the earlier ones keep their full length.
        yield return Wait.Seconds(SecondsToRead * timeScale, Clock.Real);
        done();
    }

    private IEnumerator CountUp(long gained)
    {
        ShowOnly(m_tooltip_growing_numbers_container);
        CardGamesSoundsController.Instance.Trigger_NumberGrowing();
        // Counts in real time, whatever the frame rate: with 1000 points gained, 0.7 seconds into
        // the 1.4 give 500.
        for (var seconds = 0.0; seconds < CountSeconds; seconds += Host.Time.RealStep)
        {
            m_tooltip.Content = FormatUtils.FormatBalance((long)(gained * seconds / CountSeconds));
            yield return null;
        }
        // The loop ends before it writes the full sum, so the exact figure is set here.
        m_tooltip.Content = FormatUtils.FormatBalance(gained);
    }

    /// <summary>
    /// Null hides the bubble and all its containers.
    /// </summary>
    private void ShowOnly(Node? container)
    {
        m_bubble.Active = container != null;
        foreach (var each in new[] { m_tooltip_growing_numbers_container, m_tooltip_2_container, m_tooltip_4_container.Node })
            each.Active = each == container;
    }
}

[Element]
public sealed class ContestPanelNewRankTooltipView : Component
{
    public Text m_rank = null!;

    public void SetData(Contest contest) => m_rank.Content = $"{ModelManager.Instance.ContestsLists.GetActiveContest(contest.Id).Current_playar_in_contest?.Rank}";
}
