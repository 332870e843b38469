using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.views;
using common;
using Engine;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

public sealed class PolitenessTests
{
    /// <summary>Wants all the attention that it can get.</summary>
    private sealed class Pushy : Feature
    {
        public override void AddMessages(Delivery delivery)
        {
            foreach (var location in new[] { "LR2", "LR3", "L1", "PG" })
                delivery.Add(new("sale-" + location) { Location = location, Action = ZoneAction.Store });
            delivery.Add(new("tip") { Location = "L1" });
            delivery.Suggest(Decision.OpenStore());
            if (delivery.Visit.Random.Next(4) == 0)
                delivery.Suggest(Decision.Popup(new("news")));
        }
    }

    /// <summary>Almost each of his matches brings a level that opens something.</summary>
    [Theory]
    [InlineData("WWWWWWWWWWWWWWWW")]
    [InlineData("WLWLWLWLWLWLWLWL")]
    public void ANewcomerHearsOfHisMissionBeforeItsPrizeAndOfTheGiftOfADeck(string matches)
    {
        using var world = new TestWorld(seed: 3);
        using var game = world.Join();
        game.LogIn();
        var heard = "";
        foreach (var match in matches)
        {
            world.Backend.Visit(cardGames.models.ModelManager.Instance.GetUser()!.GetID(), visit =>
            {
                var buyIn = Rooms.Tables.Where(table => table.Game == "G" && table.MinLevel <= visit.Player.Level).Min(table => table.BuyIn);
                var result = new MatchResult(match == 'W' ? MatchOutcome.Won : MatchOutcome.Lost, "G", buyIn);
                var levelUp = visit.Give(new() { Experience = Levels.ExperienceFor(visit.Player, result) + 200 });
                var end = visit.EndMatch(result with { BringsLevel = levelUp != null });
                if ($"{end["chs"]?.ToJsonString()}".Contains($"\"mTe\":{(int)MissionKind.PlayOnly}"))
                    Assert.Contains("mission-play", heard);
                heard += end["ims"]!["evs"]!.ToJsonString();
                world.SeeAll(visit, end["ims"]!);
            });
        }
        Assert.Contains("mission-play", heard);
        Assert.Contains("deck-gift", heard);
    }

    [Fact]
    public void NewsThatWasMissedForAnotherMatchComesWithALaterReturnToTheLobbyAndOnlyOnce()
    {
        using var world = new TestWorld(seed: 3);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = world.Launch().RunToLobby();
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = Missions.AdHocLevel);
        for (var match = 0; match < 3; match++)
            game.EndMatch(MatchOutcome.Lost);

        var end = game.PlayToEndScreen(TestTables.SingleRound, SampleQuests.Win);
        var first = GameController.Instance.currentTable;
        end.EndGameUserControls.NewMatchClicked();
        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable: { State: > RummyGameState.Deal and < RummyGameState.EndGame } table } && table != first);
        SampleQuests.Win(game);
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() is { EndGameUserControls.Node.Active: true });
        game.ReturnToLobby();
        world.RunUntil(() => News() != null);

        game.PlayToEndScreen(TestTables.SingleRound, SampleQuests.Win);
        game.ReturnToLobby();
        world.Run(5);
        Assert.Null(News());

        Node? News() => PopupManager.Instance.Node.GetBelow<ChallengesContainerView>(onlyActive: true)?.Node;
    }

    [Fact]
    public void AWeekOfPlayKeepsTheRules()
    {
        using var world = new TestWorld(seed: 3, options => options with { ExtraFeatures = [new Pushy()] });
        var game = world.Join();
        game.LogIn();
        var id = cardGames.models.ModelManager.Instance.GetUser()!.GetID();
        game.Dispose();
        var messages = world.Backend.Get<Messages>();
        var dice = new Random(5);
        var offers = new List<DateTimeOffset>();
        var finished = 0;
        var news = 0;
        var openings = 0;

        for (var sitting = 0; sitting < 21; sitting++)
        {
            var login = new JsonObject();
            world.Backend.Visit(id, visit =>
            {
                messages.AtLogin(visit, login);
                world.SeeAll(visit, login["ims"]!);
            });
            Check(login["ims"]!, finished >= 3 ? "1" : null, opens: false);
            for (var match = 0; match < 5; match++)
                Play((MatchOutcome)dice.Next(3));
            world.Skip(TimeSpan.FromHours(8));
        }
        Assert.InRange(offers.Count, 5, 7);
        Assert.All(offers.Zip(offers.Skip(1)), pair => Assert.True(pair.Second - pair.First >= TimeSpan.FromDays(1)));
        Assert.True(news > 3 && openings > 0, $"The week had {news} news and {openings} wins that opened something.");

        void Play(MatchOutcome outcome) => world.Backend.Visit(id, visit =>
        {
            Check(messages.Deliver(visit, Occasion.Deal), allowedEvent: null, opens: false);
            var opens = visit.Give(new() { Experience = 120 })?.Level is 2 or 3 or 4 or 5 or 7 or 8 or 9 or 10 or 11 or 12 or 13 or 14 or 15 or 16;
            openings += opens && outcome == MatchOutcome.Won ? 1 : 0;
            finished += outcome == MatchOutcome.Quit ? 0 : 1;
            var delivery = visit.EndMatch(new(outcome, "G", 100))["ims"]!;
            Check(delivery, finished >= 3 && outcome == MatchOutcome.Won ? "11" : null, opens);
            world.SeeAll(visit, delivery);
        });

        void Check(JsonNode delivery, string? allowedEvent, bool opens)
        {
            var events = delivery["evs"]!.AsObject();
            Assert.Equal(["1", "6", "11", "13"], events.Select(entry => entry.Key));
            var decisions = events.SelectMany(entry => entry.Value!["des"]!.AsArray().Select(decision => (Event: entry.Key, Text: decision!.ToJsonString()))).ToList();
            Assert.True(decisions is [] || (decisions is [var only] && only.Event == allowedEvent), $"Not polite: {events.ToJsonString()}");
            if (decisions is [var chosen] && new[] { "news", "contest-", "mission-", "challenge-" }.Any(chosen.Text.Contains))
                news++;
            else if (decisions is [_])
            {
                Assert.True(finished >= 10 && !opens, $"An offer after {finished} matches, of which the last has opened something: {opens}.");
                offers.Add(world.Now);
            }
            var zones = delivery["iZMp"]?.AsObject().Select(zone => zone.Key).ToList() ?? [];
            // A deal brings only the banners of the table.
            if (zones.TrueForAll(zone => zone.EndsWith("-table")))
                return;
            Assert.Equal(2, zones.Count(zone => zone is "starter-banner" or "raffle-banner" || zone.StartsWith("sale-L")));
            Assert.Subset(zones.ToHashSet(), new HashSet<string> { "tip", "sale-PG" });
        }
    }
}
