using cardGames.models;
using cardGames.quests.models;
using common.ims;
using common.models;
using Engine;
using Gallery.quests;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The sample player, logged in and without a scene.</summary>
public sealed class QuestRuleTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public QuestRuleTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.GiveSample("");
    }

    private static ModelManager Store => ModelManager.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void TheFirstFilterThatFitsDecidesWhichTablesCount()
    {
        // A quest is its kind and its filters: the buy-ins, and "s" for special tables only.
        (string Quests, int BuyIn, bool IsSpecial, int Expected)[] cases =
        [
            ("E 100-500", 100, false, 1), ("E 100-500", 500, false, 1), ("E 100-500", 501, false, 0),
            ("E 100-500s", 200, false, 0), ("E 100-500s", 200, true, 1),
            ("E 100-500s;E 100-900", 200, false, 0), ("E 100-500s;E 100-900", 600, false, 2),
            ("I 900-999 100-500", 200, false, 1), ("I 900-999;E 100-500", 200, false, 2), ("X 100-500", 200, false, 1),
        ];
        foreach (var (quests, buyIn, isSpecial, expected) in cases)
        {
            Store.SetQuests(new([.. quests.Split(';').Select((quest, index) => QuestOf(quest, id: index + 1))]));
            var match = new RummySitAndGoMatch { GameType = GameType.Gin, Variant = Variant.Regular, SubVariant = SubVariant.Regular, Buy_in = buyIn, Is_special = isSpecial };
            Assert.Equal((quests, buyIn, expected), (quests, buyIn, RummyQuestsController.Instance.GetQuestForMatch(match)?.QuestId ?? 0));
            match.Variant = Variant.Oklahoma;
            Assert.Null(RummyQuestsController.Instance.GetQuestForMatch(match));
        }

        static Quest QuestOf(string text, int id)
        {
            var filters = text.Split(' ').Skip(1).Select(FilterOf).ToList();
            return new()
            {
                QuestId = id,
                QuestVersion = text[0] switch { 'E' => QuestVersion.Original, 'I' => QuestVersion.Boost, _ => QuestVersion.Unknown },
                TableFilterData = text[0] == 'I' ? FilterOf("1-1") : filters[0],
                QuestBoostDefilterList = text[0] == 'I' ? [.. filters.Select(filter => new QuestLobbyDefilterData(filter, new(0, 1)))] : [],
            };
        }

        static TableFilterData FilterOf(string text) => new RummyTableFilterData
        {
            MinBuyIn = int.Parse(text.Split('-')[0]),
            MaxBuyIn = int.Parse(text.Split('-')[1].TrimEnd('s')),
            SpecialOnly = text.EndsWith('s'),
            PlayingVariants = [Variant.Regular],
            PlayingSubVariants = [SubVariant.Regular],
        };
    }

    [Fact]
    public void ClientAndServerCountTheSameTablesInAllBrands()
    {
        var quests = world.Backend.Get<Quests>();
        foreach (var brand in new[] { "kavrels", "brisko", "tessora" })
        {
            using var player = world.Join("player-of-" + brand, brand);
            player.Do(() =>
            {
                player.LogIn();
                var id = Store.GetUser()!.GetID();
                world.Backend.Visit(id, visit => { visit.Player.Level = 12; });
                Store.GetUser()!.SetLevel(12, 100, 0, updateView: false);
                player.BeginQuest(QuestKind.Original);
                var code = brand switch { "kavrels" => "G", "brisko" => "C", _ => "T" };
                foreach (var table in Rooms.Tables.Concat(SpecialTables.All).Where(table => table.Game == code))
                {
                    var counts = RummyQuestsController.Instance.GetQuestForMatch(player.FetchTable(table)) != null;
                    var points = world.Backend.Visit(id, visit =>
                    {
                        quests.Running(visit)!.Points = 0;
                        visit.EndMatch(new(MatchOutcome.Won, table.Game, table.BuyIn));
                        return quests.Running(visit)!.Points;
                    });
                    Assert.Equal((brand, table.Id, counts), (brand, table.Id, points > 0));
                }
            });
        }
    }

    /// <summary>A quest that follows in the lobby comes without new messages, and its player may have moved to a dearer room.</summary>
    [Fact]
    public void TheTablesThatThePopupOffersCountAlsoForTheNextQuest()
    {
        world.Backend.Visit(Store.GetUser()!.GetID(), visit => { visit.Player.Coins = 1_000_000; });
        var next = game.BeginQuest(QuestKind.Boost);
        var offered = RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(IMSController.Instance.GetQuestZone($"{next.RewardId}")!).ToList();
        Assert.NotEmpty(offered);
        Assert.All(offered, table => Assert.Same(next, RummyQuestsController.Instance.GetQuestForMatch(table!)));
    }

    /// <summary>No game asks for the bags of these matches, as when its request is lost.</summary>
    [Fact]
    public void MomentumMultipliesPointsAndLapsesAfterHalfAnHour()
    {
        (QuestKind Kind, string Expected)[] cases =
        [
            (QuestKind.Original, "100 1/1, 200 1.5/0, 260 1.5/1, 260 1.5/1, 410 2/2, 610 2/2 | 710 1/1"),
            (QuestKind.Boost, "30 1/1, 60 2/0, 120 2/1, 180 2/1, 240 3/2, 330 3/2 | 360 1/1"),
        ];
        MatchOutcome[] outcomes = [MatchOutcome.Won, MatchOutcome.Won, MatchOutcome.Lost, MatchOutcome.Quit, MatchOutcome.Won, MatchOutcome.Won];
        foreach (var (kind, expected) in cases)
        {
            game.BeginQuest(kind);
            var seen = string.Join(", ", outcomes.Select(StateAfter));
            world.Skip(TimeSpan.FromMinutes(31));
            Assert.Equal(expected, $"{seen} | {StateAfter(MatchOutcome.Won)}");
        }

        string StateAfter(MatchOutcome outcome)
        {
            game.EndMatch(outcome);
            game.FetchQuests();
            var momentum = SampleQuests.Held.CurrentMomentumData;
            return $"{SampleQuests.Held.CurrentStageData.CurrentQuestPoints} {momentum.Factor}/{momentum.CurrentMomentumQuestPoints}";
        }
    }

    [Fact]
    public void BagsLeadTheBoostPanelAcrossStagesAndItsBarFollowsItsLabel()
    {
        var quest = game.BeginQuest(QuestKind.Boost);
        var panel = game.Host.Templates.Find("QuestBoostPanel").Open<GameQuestBoostPanelView>(game.Host.Root);
        // Targets are 60, 150, 270, 420 and 600.
        (int Points, string Expected)[] cases = [(0, "Stage 1 0%"), (30, "Stage 1 50%"), (60, "Stage 2 0%"), (210, "Stage 3 50%"), (599, "Stage 5 99%"), (900, "Stage 5 100%")];
        foreach (var (points, expected) in cases)
        {
            panel.InitPanel(quest, missionPanelPresent: false, newgame: true);
            panel.SetQuestBoost(new(quest.QuestId, TurnNumber: 2, BagId: 0, BagsCount: 1, points, Momentum: 1), endgame: false);
            Assert.Equal(expected, Shown());
            Assert.Equal(int.Parse(expected.Split(' ')[2].TrimEnd('%')) / 100f, panel.stageProgressView.ProgressBar_image.Amount, tolerance: .01f);
        }
        panel.InitPanel(quest, missionPanelPresent: false, newgame: true);
        panel.AddQuestBoost(new(quest.QuestId, TurnNumber: 2, BagId: 0, BagsCount: 1, DicePoints: 50, Momentum: 1));
        panel.AddQuestBoost(new(quest.QuestId, TurnNumber: 3, BagId: 0, BagsCount: 1, DicePoints: 55, Momentum: 1));
        world.Run(20);
        Assert.Equal("Stage 2 50%", Shown());

        // Every way of hiding the note lets the next press open it again.
        var note = panel.tooltipView!;
        foreach (var hide in new Action[] { panel.ButtonPanelClicked, note.CloseIFOpened, note.onClickButtonHandler, () => world.Run(6) })
        {
            panel.ButtonPanelClicked();
            Assert.True(note.isOpened);
            hide();
            Assert.False(note.isOpened);
        }

        string Shown() => $"{panel.stageNumber.Content} {panel.stagePercent.Content}";
    }

    [Fact]
    public void ABarGoesOnFromWhereItStoodAndItsTextStopsWithIt()
    {
        var node = game.Host.Templates.Find("QuestMomentumBlock").Open(game.Host.Root).Find("ProgressGroup")!;
        var text = new Node(node, "ProgressText").Add<Text>();
        var view = node.GetOrAdd<cardGames.quests.views.ProgressView>();
        view.InternalLink();
        (long Start, long Target, long Total, string Expected)[] cases = [(0, 55, 100, "55%"), (5, 5, 5, "0%"), (10, 15, 20, "50%"), (9, 3, 9, "100%")];
        foreach (var (start, target, total, expected) in cases)
        {
            view.SetProgressBar(new(start, target, total));
            Assert.Equal(expected, text.Content);
        }
        foreach (var seconds in new[] { 3.5, .1 })
        {
            var done = 0;
            view.ProgressAnimation(new(0, 55, 100), () => done++);
            world.Run(seconds);
            Assert.Equal(("55%", .55f), (text.Content, view.ProgressBar_image.Amount));
            world.Run(3.5);
            Assert.Equal(1, done);
        }
    }
}
