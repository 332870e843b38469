/*
 * Fits the shared contest views to rummy: the table view fills its info bubble with the game type,
 * variants and sub-variants from the contest's filter.
 */
using cardGames.models.contests;
using cardGames.views;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>Adds a bubble that names the kinds of tables that count.</summary>
public sealed class RummyContestTableView : ContestTableView
{
    public override void SetData(Contest contest)
    {
        base.SetData(contest);
        var kinds = contest.TableFilterData is RummyTableFilterData filter
            ? RummyModelParser.HandleVariants(filter) + RummyModelParser.HandleSubVariants(filter)
            : "";
        // Without a rummy filter, or with one that yields no names, the contest is announced for
        // all tables.
        m_infoBubbleContainer.SetData(kinds == "" ? "<b>Available at all tables</b>" : $"{RummyContestsController.FormatAvailable(contest)}\n{kinds} only");
    }
}

public sealed class RummyContestHatView : ContestHatView;
