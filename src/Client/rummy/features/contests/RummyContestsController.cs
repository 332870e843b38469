using cardGames;
using cardGames.models.contests;
using Engine;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

/// <summary>Knows which contest a table of the lobby counts for.</summary>
public sealed class RummyContestsController : ContestsController
{
    public static new RummyContestsController Instance => (RummyContestsController)ContestsController.Instance;

    public static string FormatAvailable(Contest contest) => $"<b>Available at {(contest.TableFilterData as RummyTableFilterData)?.GameType} tables</b>";

    public override void ShowContestsPopup()
    {
        if (UserOverContestMinLevel() && ContestsToClaim.Count > 0 && Singles.Find<LobbyFooterView>() is { } footer)
        {
            footer.HideContestLocked();
            footer.HideContestsClaim();
        }
        base.ShowContestsPopup();
    }

    /// <summary>Returns all running contests: the lobby's page checks each table against them itself.</summary>
    public override List<Contest> GetOnGoingContestsInRange(int minBuyIn, int maxBuyIn) => [.. Lists.OngoingContests];

    /// <summary>The first running contest that covers the table decides, even if it is for special tables only and a later one would take it.</summary>
    public Contest? GetContestForMatch(RummySitAndGoMatch table)
    {
        var contest = Lists.OngoingContests.Find(contest => contest.TableFilterData is RummyTableFilterData filter
            && table.Buy_in >= filter.MinBuyIn && table.Buy_in <= filter.MaxBuyIn
            && filter.IsVariantContained(table.Variant) && filter.GameType == table.GameType);
        return contest?.TableFilterData is { SpecialOnly: true } && !table.Is_special ? null : contest;
    }

    /// <summary>Returns the one contest for which all these tables count, or null.</summary>
    public Contest? GetContestForMatchList(IEnumerable<RummySitAndGoMatch> tables) => tables.Select(GetContestForMatch).Distinct().ToList() is [var only] ? only : null;
}
