using common;
using common.utils;
using LocalServer;
using rummy.views;

namespace Client.Tests;

public sealed class EarningsTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMatchWithAChosenGapShowsWhatTheServerPaid(bool watchesVideo)
    {
        using var match = new LiveMatch("gin", TestTables.Kavrels, seat: "W");
        var rewards = match.World.Backend.Get<Rewards>();
        rewards.NextGap = 10;
        match.World.Backend.Get<VideoBonuses>().SkipsLevelUp = false;
        match.World.RunUntil(() => LiveMatch.Model != null && LiveMatch.Surface != null);
        rewards.AlmostLevelUp(LiveMatch.PlayerId);
        match.Tables.Prepare("gin", "gin");
        var badge = TableView.Instance!.TableContentsView.kavrelsStatus!;
        match.World.RunUntil(() => badge.m_kavrels_status_button.IsActive);

        ModularEndGameOverlay? screen = null;
        match.World.RunUntil(() => (screen = OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()) != null, gameSeconds: 300);
        match.World.RunUntil(() => screen!.LevelUpSubPopup.Node.Active);
        match.World.RunUntil(() => match.Game.Host.FindButton("No Thanks") != null);
        if (watchesVideo)
            WatchLevelUpVideo(match);
        match.Game.Press(watchesVideo ? "Tap To Continue" : "No Thanks");
        match.World.RunUntil(() => screen!.EndGameUserControls.Node.Active);

        var summary = screen!.KavrelsAwardingSummary;
        Assert.Equal(
            ("2<size=66>x", FormatUtils.FormatBuyIn(3 * TestTables.Kavrels.BuyIn), null),
            (summary.winKavrelMultiplier.text.Content, summary.matchPayout.Content, rewards.NextGap));
        Assert.Equal(match.World.Backend.Visit(LiveMatch.PlayerId, visit => visit.Player.Coins), screen.header.balanceCoinTextbox.Amount);
    }

    [Fact]
    public void ANewcomerCanPlayForPoints() => Assert.Contains(Rooms.Tables, table => table is { Game: "G", World: 1, MinLevel: 1, CoinsPerPoint: > 0, Kavrels: [] });

    /// <summary>The player wins every second match, at the second table of the room that suits him.</summary>
    [Fact]
    public void ANewcomerMeetsEveryFeatureWithinAFewEveningsAndALevelEveryFewMatchesAfterThat()
    {
        using var world = new TestWorld();
        world.Join().LogIn();
        var reachedAfter = new Dictionary<int, int>();
        world.Backend.Visit(LiveMatch.PlayerId, visit =>
        {
            for (var match = 1; visit.Player.Level < 30; match++)
            {
                var level = visit.Player.Level;
                var result = new MatchResult(match % 2 == 0 ? MatchOutcome.Won : MatchOutcome.Lost, "G", Rooms.Of(visit.Player).BuyIns[1]);
                visit.Give(new() { Experience = Levels.ExperienceFor(visit.Player, result) });
                Assert.InRange(visit.Player.Level - level, 0, 1);
                reachedAfter.TryAdd(visit.Player.Level, match);
            }
        });
        Assert.Equal(1, reachedAfter[2]);
        Assert.InRange(reachedAfter[3], 2, 4);
        Assert.InRange(reachedAfter[10], 10, 15);
        Assert.InRange(reachedAfter[17], 21, 29);
        // From here on a level takes a few matches.
        Assert.InRange(reachedAfter[30] - reachedAfter[17], 2 * 13, 5 * 13);
    }

    private static void WatchLevelUpVideo(LiveMatch match)
    {
        var before = ServersCoins();
        match.Game.Press("Watch");
        match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is cardGames.views.popups.GeneralBonusPopup);
        match.Game.Press("Collect");
        match.World.RunUntil(() => PopupManager.Instance.ActivePopupCount == 0);
        Assert.Equal(before + 1_000, ServersCoins());

        long ServersCoins() => match.World.Backend.Visit(LiveMatch.PlayerId, visit => visit.Player.Coins);
    }
}
