using cardGames;
using cardGames.models;
using cardGames.models.contests;
using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>
/// One page of a world: a row of tiles, the middle one highlighted. Tiles are costly, so the page makes them only when <see cref="Fill"/> is called,
/// or at the latest when it is shown.
/// </summary>
[Element]
public sealed class PageView : Component
{
    public const double FadeTime = .2;
    private const double FadeDelayStep = .1;

    // The tiles move apart in windows wider than 16:9, up to 21:9.
    private const float NarrowestGap = 22;
    private const float WidestGap = 62;
    private const float GapPerWidth = 1 / 15f;

    /// <summary>The page whose animation holds the transition open.</summary>
    private static readonly PerHost<PageView?> animating = new();

    private Page m_page = null!;
    private bool isFilled = true;

    // Not in OnDestroyed, which a page that was never shown doesn't get.
    public PageView() => AtEnd(EndTransition);

    /// <summary>While a page gives way to another, tabs, arrows and flicks do nothing.</summary>
    public static bool InTransitionAnimation => animating.Value != null;

    /// <summary>Empty until the page is filled. The tiles read the models then, so a refresh before that needs no repetition.</summary>
    public List<MatchView> MatchViews { get; } = [];

    public string PageTitle => m_page.Title;

    public int PageID => m_page.ID;

    protected override void OnEnabled()
    {
        OnResized();
        Fill();
    }

    protected override void OnResized() =>
        Node.Get<Row>()!.Gap = Math.Clamp(NarrowestGap + (Host.Root.Width - Host.CanvasWidth) * GapPerWidth, NarrowestGap, WidestGap);

    public void InitPageView(Page page)
    {
        m_page = page;
        MatchViews.ForEach(tile => tile.Node.DestroyNow());
        MatchViews.Clear();
        isFilled = false;
        if (IsRunning)
            Fill();
    }

    /// <summary>Makes the tiles, unless they are there already.</summary>
    /// <returns>False if there was nothing to do.</returns>
    public bool Fill()
    {
        if (isFilled)
            return false;
        isFilled = true;
        foreach (var match in m_page.Matches)
        {
            if (match == null)
            {
                LoggerController.Warning("null match sent, probably due to un-implemented table. skipping over");
                continue;
            }
            if (match is not RummySitAndGoMatch table)
            {
                LoggerController.Error("unexpected or un-implemented match type provided to initialization.");
                break;
            }
            AddTile(table);
        }
        MatchViews.ElementAtOrDefault(MatchViews.Count / 2)?.Highlight();
        return true;
    }

    public void SelectPage(bool animateToRight)
    {
        Node.Active = true;
        for (var i = 0; i < MatchViews.Count; i++)
            MatchViews[i].FadeIn(FadeTime, DelayOf(i, animateToRight));
        if (InTransitionAnimation)
            animating.Value = this;
        Delay(LastDelay, EndTransition);
    }

    public void SelectImmediately()
    {
        Node.Active = true;
        MatchViews.ForEach(tile => tile.Show());
    }

    /// <returns>The seconds until the page is hidden.</returns>
    public double DeSelectPageQuickAnima() => FadeOut(_ => 0, FadeTime);

    /// <inheritdoc cref="DeSelectPageQuickAnima"/>
    public double DeSelectPageFullAnim(bool animateToRight) => FadeOut(index => DelayOf(index, animateToRight), LastDelay + FadeTime);

    public void DeSelectPageImmediately()
    {
        MatchViews.ForEach(tile => tile.Hide());
        Node.Active = false;
    }

    public void UpdateContestData() => MatchViews.ForEach(tile => tile.UpdateContestIcons());

    public void UpdateVouchers() => MatchViews.ForEach(tile => tile.UpdateVouchers());

    public void UpdateCollectibleData() => MatchViews.ForEach(tile => tile.UpdateCollectibleData());

    public void UpdateQuestData() => MatchViews.ForEach(tile => tile.UpdateQuestData());

    public void UpdateTopicalData() => MatchViews.ForEach(tile => tile.UpdateTopicalData());

    public void CloseListenersInChildren() => MatchViews.ForEach(tile => tile.RemoveListeners());

    /// <summary>For each table of the page the id of its contest, or -1: the last ongoing one that admits it, or else the first completed one.</summary>
    public int[] GetTables()
    {
        var tables = m_page.Matches;
        var level = ModelManager.Instance.GetUser()!.GetLevel();
        if (tables.Count == 0 || level < tables[0].Min_level)
            return [.. tables.Select(_ => -1)];
        var dearest = new[] { tables[^1], tables.ElementAtOrDefault(1) }.FirstOrDefault(table => level >= table?.Min_level) ?? tables[0];
        var ongoing = ContestsController.Instance.GetOnGoingContestsInRange(tables[0].Buy_in, dearest.Buy_in);
        return [.. tables.Select(match => ContestOf(match)?.Id ?? -1)];

        Contest? ContestOf(Match match)
        {
            if (match is not RummySitAndGoMatch { Is_special: false } table || table.Min_level > level)
                return null;
            bool Admits(Contest contest) => contest.TableFilterData is RummyTableFilterData { SpecialOnly: false } filter
                && table.Buy_in >= filter.MinBuyIn && table.Buy_in <= filter.MaxBuyIn && filter.IsVariantContained(table.Variant);
            return ongoing.FindLast(Admits) ?? ModelManager.Instance.ContestsLists.CompletedContests.Find(Admits);
        }
    }

    private double LastDelay => Math.Max(0, MatchViews.Count - 1) * FadeDelayStep;

    private double DelayOf(int index, bool toRight) => (toRight ? index : MatchViews.Count - 1 - index) * FadeDelayStep;

    private void EndTransition()
    {
        if (animating.Value == this)
            animating.Value = null;
    }

    private double FadeOut(Func<int, double> delayOf, double seconds)
    {
        animating.Value = this;
        for (var i = 0; i < MatchViews.Count; i++)
            MatchViews[i].FadeOut(FadeTime, delayOf(i));
        Delay(seconds, () => Node.Active = false);
        return seconds;
    }

    // A table that this version doesn't know must not cost the player the other tiles.
    private void AddTile(RummySitAndGoMatch match)
    {
        MatchLook look;
        try
        {
            look = MatchLook.Of(match);
        }
        catch (NotSupportedException error)
        {
            LoggerController.Error($"Table {match.GetID()} of the page '{PageTitle}' gets no tile: {error.Message}");
            return;
        }
        var tile = WorldViewManager.Instance.TilePrefab(look).Open<MatchView>(Node);
        tile.Init(match, place: MatchViews.Count);
        MatchViews.Add(tile);
        tile.Node.Name += MatchViews.Count;
        if (match.IsLocked())
            tile.LockMatch();
    }
}
