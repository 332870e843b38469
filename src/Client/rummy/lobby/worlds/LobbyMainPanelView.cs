using System.Collections;
using cardGames;
using cardGames.models;
using common.models;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The middle of the lobby: builds a view for each world, chooses the one to open on, and passes news on to all tiles.</summary>
[Element]
public sealed partial class LobbyMainPanelView : Component
{
    /// <summary>Above this value segment a player is led to the higher of two worlds: the proposed one, and the one he played in last.</summary>
    private const int HighestOrdinarySegment = 3;

    private const double MarkerRefreshDelay = 1;

    private bool isSubscribed;
    private Routine? filling;

    public Template worldView = null!;
    public Template promoWorldView = null!;
    public Node worldsHolder = null!;
    public Node leftArrow = null!;
    public Node rightArrow = null!;

    /// <summary>Null while no lobby is loaded.</summary>
    public static LobbyMainPanelView? Instance => Singles.Find<LobbyMainPanelView>();

    /// <summary>In the order of the store's worlds. A virtual world has no view.</summary>
    public List<WorldView> worldViews { get; private set; } = [];

    /// <summary>The world on which the lobby opened, counted from 1.</summary>
    public int calculatedWorldIndex { get; private set; } = 1;

    /// <summary>The tiles of all pages that are filled, in all worlds.</summary>
    public IEnumerable<MatchView> MatchViews => worldViews.SelectMany(view => view.pagesViews).SelectMany(page => page.MatchViews);

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static List<World> Worlds => Store.Worlds ??= [];

    protected override void OnCreated()
    {
        Singles.Newest(this);
        GetSwipe().OnReachLimit += SwipeLimitReached;
        // Written from right to left the arrows change places, so each must point the other way.
        foreach (var arrow in new[] { leftArrow, rightArrow })
            arrow.Find("Icon")!.Get<Picture>()!.MirrorX = Host.RightToLeft;
    }

    public StepSwipe GetSwipe() => Node.Get<StepSwipe>()!;

    /// <summary>Builds all worlds anew from the store.</summary>
    public void PopulateRooms()
    {
        Subscribe();
        while (worldsHolder.Children.Count > 0)
            worldsHolder.Children[^1].DestroyNow();
        worldViews = [];

        Store.InitalWorldId = CreatePromoRooms();
        Store.CalculatedWorldID = calculatedWorldIndex = Math.Clamp(OpeningIndex(Store.InitalWorldId), 1, Math.Max(1, Worlds.Count));
        foreach (var world in Worlds.Where(HasView))
            worldViews.Add(OpenView(world));
        GetSwipe().UpdateNumberOfScreens(worldViews.Count, ScreenOf(calculatedWorldIndex));
        filling?.Stop();
        filling = Run(FillPages());

        Delay(MarkerRefreshDelay, () =>
        {
            UpdateContestData();
            UpdateVouchers();
        }, Clock.Real);
    }

    /// <summary>Jumps to the world with this index, counted from 1.</summary>
    public void SetInitialWorldView(int worldIndex) => GetSwipe().JumpTo(ScreenOf(worldIndex));

    /// <summary>Jumps to the world on which the lobby opened, or to the nearest one that has such a table open for the player.</summary>
    public void ShowWorldWith(Predicate<RummySitAndGoMatch> isWanted)
    {
        var fitting = Worlds.OfType<RummyWorld>().Where(world => HasView(world) && world.GetSingleMatches().Exists(match => !match.IsLocked() && isWanted(match)));
        SetInitialWorldView(fitting.MinBy(world => Math.Abs(world.Index - calculatedWorldIndex))?.Index ?? calculatedWorldIndex);
    }

    public void UpdateVouchers() => ForEachWorld(view => view.UpdateVouchers());

    public void UpdateContestData() => ForEachWorld(view => view.UpdateContestData());

    /// <summary>Has the form of a contest claim's completion.</summary>
    public void UpdateContestData(bool success, CoinBalance newCoinsBalance, BonusAwarded? bonusAwarded) => UpdateContestData();

    public void UpdateLobbyCollectibleData() => ForEachWorld(view => view.UpdateCollectibleData());

    public void UpdateQuestData() => ForEachWorld(view => view.UpdateQuestData());

    public void UpdateTopicalData() => ForEachWorld(view => view.UpdateTopicalData());

    private static bool HasView(World world) => world.WorldType != World.WorldTypes.Virtual;

    private static int ScreenOf(int worldIndex) => Math.Max(1, Worlds.Take(worldIndex).Count(HasView));

    private static int OpeningIndex(int proposed)
    {
        var lastPlayed = Store.WorldIndexForLastMatch;
        if (Store.GetUser()?.Uvs_level > HighestOrdinarySegment)
            return Math.Max(lastPlayed, proposed);
        return lastPlayed >= 1 ? lastPlayed : proposed;
    }

    private WorldView OpenView(World world)
    {
        var view = (world.WorldType == World.WorldTypes.Promo ? promoWorldView : worldView).Open<WorldView>(worldsHolder);
        view.SetWorld(world);
        return view;
    }

    /// <summary>All tiles at once would hold a frame up for long. The page that is shown doesn't wait for its turn here.</summary>
    private IEnumerator FillPages()
    {
        yield return null;
        foreach (var page in worldViews.SelectMany(view => view.pagesViews))
        {
            if (page.Fill())
                yield return null;
        }
    }

    private void SwipeLimitReached(StepSwipe.Limit limit)
    {
        leftArrow.Active = limit != StepSwipe.Limit.First;
        rightArrow.Active = limit != StepSwipe.Limit.Last;
    }

    // Controllers outlive the lobby, and may still hold one of the refreshers as a callback.
    private void ForEachWorld(Action<WorldView> refresh)
    {
        if (this.IsAlive())
            worldViews.ForEach(refresh);
    }

    private void Subscribe()
    {
        if (isSubscribed)
            return;
        isSubscribed = true;
        var vouchers = CardGamesVoucherController.Instance;
        var contests = ContestsController.Instance;
        vouchers.OnVouchersAdded += UpdateVouchers;
        contests.On_ContestsDataArrived += UpdateContestData;
        contests.On_ClaimDataAvailble += UpdateContestData;
        contests.On_NoContestClaimData += UpdateContestData;
        contests.OnContestClaimCompleted += UpdateContestData;
        AtEnd(() =>
        {
            vouchers.OnVouchersAdded -= UpdateVouchers;
            contests.On_ContestsDataArrived -= UpdateContestData;
            contests.On_ClaimDataAvailble -= UpdateContestData;
            contests.On_NoContestClaimData -= UpdateContestData;
            contests.OnContestClaimCompleted -= UpdateContestData;
        });
    }
}
