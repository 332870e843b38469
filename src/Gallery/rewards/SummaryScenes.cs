using cardGames;
using rummy.controllers;
using cardGames.quests.models;
using cardGames.views;
using common.models;
using Gallery.popups;
using Gallery.table;
using rummy;
using rummy.models;

namespace Gallery.rewards;

/// <summary>Ends of matches, each run up to a moment that is worth a look.</summary>
public abstract class SummaryScene : SampleTableScene
{
    protected static readonly MatchItems SampleItems = new(
        [new(1, 4, 1, 1, cardBoom: true, rarityMania: 0), new(1, 2, 2, 2, cardBoom: false, rarityMania: 1), new(1, 1, 3, 3, cardBoom: false, rarityMania: 0)],
        new QuestBoostAward(QuestId: 1, TurnNumber: 1, BagId: 1, BagsCount: 3, DicePoints: 9, Momentum: 1),
        TopicalPoints: 35);

    protected SampleTable Table { get; private set; } = null!;

    protected abstract RummySitAndGoMatch Match { get; }

    public override void Build(Stage stage)
    {
        Table = new(stage.Root, Match);
        Table.Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        AddSteps(stage);
    }

    protected abstract void AddSteps(Stage stage);

    /// <summary>Adds a step that shows an end and runs it for some seconds.</summary>
    protected void Moment(Stage stage, string name, SampleEnd end, double seconds, Action? then = null) => stage.Step(name, () =>
    {
        end.Show(Table.Model);
        stage.Host.Run(seconds);
        then?.Invoke();
    });
}

public sealed class KavrelsSummariesScene : SummaryScene
{
    protected override RummySitAndGoMatch Match => SampleEnd.KavrelsMatch();

    protected override void AddSteps(Stage stage)
    {
        stage.Click("KavrelsButton", "The table's tooltip");
        Moment(stage, "A win", new(EndAs.Win) { Gap = 32 }, seconds: 4.5);
        Moment(stage, "A loss", new(EndAs.Lose), seconds: 2.2);
        Moment(stage, "What it cost", new(EndAs.Lose), seconds: 9, () => stage.Game.Press("ToolTipButton"));
        Moment(stage, "A quit", new(EndAs.Quit), seconds: 9);
        Moment(stage, "The rival leaves", new(EndAs.OpponentQuit) { IsCapped = true }, seconds: 6);
        Moment(stage, "With items", new(EndAs.Win), seconds: .1, () =>
        {
            SampleEnd.Screen.KavrelsAwardingSummary.itemRewards.Prepare(SampleItems);
            SampleEnd.Screen.Skip();
        });
    }
}

public sealed class FirstKavrelsWinScene : SummaryScene
{
    protected override RummySitAndGoMatch Match => SampleEnd.KavrelsMatch();

    protected override void AddSteps(Stage stage)
    {
        stage.Step("The score", () => RunTo(step: 0));
        stage.Step("The bar", () => RunTo(KavrelsEndGameFTUE.BarStep));
        stage.Step("The payout", () => RunTo(KavrelsEndGameFTUE.PayoutStep));

        void RunTo(int step)
        {
            ServerPlayerStateController.Instance.Set("Was_Kavrels_FTUE_Shown", 0);
            new SampleEnd(EndAs.Win).Show(Table.Model);
            var explanation = RummyOverlaysManager.Instance.GetActiveOverlay<KavrelsEndGameFTUE>()!;
            stage.Game.World.RunUntil(() => explanation.steps[step].Active);
        }
    }
}

public sealed class CoinsForPointsScene : SummaryScene
{
    protected override RummySitAndGoMatch Match => SampleEnd.PointsMatch();

    protected override void AddSteps(Stage stage)
    {
        Moment(stage, "A win", new(EndAs.Win), seconds: 4.5);
        Moment(stage, "Its summary", new(EndAs.Win), seconds: 11, () => stage.Game.Press("ExplainSideBet"));
        Moment(stage, "A loss at the cap", new(EndAs.Lose) { IsCapped = true }, seconds: 2.3);
        Moment(stage, "A quit", new(EndAs.Quit), seconds: 8);
        stage.Step("At the dearest table", () =>
        {
            ((RummySitAndGoMatch)Table.Model.RummyMatch!).Coins4PointsFactor = 200_000;
            new SampleEnd(EndAs.Lose).Show(Table.Model);
            stage.Host.Run(2.3);
        });
    }
}

public sealed class AwardsAndLevelUpScene : SummaryScene
{
    protected override RummySitAndGoMatch Match => SampleEnd.PlainMatch();

    protected override void AddSteps(Stage stage)
    {
        var video = new RewardedVideoBonus(Bonus.BonusTypes.RewardedVideoLevelUp) { IsEntitled = true, IMSGoodsListValue = new() { CoinsValue = 2500 } };
        Moment(stage, "A tie", new(EndAs.TieLose) { Gap = 0 }, seconds: 5);
        Moment(stage, "With items", new(EndAs.Win), seconds: .1, () =>
        {
            SampleEnd.Screen.AwardingSummary.itemRewards.Prepare(SampleItems);
            SampleEnd.Screen.Skip();
        });
        Moment(stage, "A new level", new(EndAs.Win) { BringsLevel = true }, seconds: 5.5);
        stage.Step("A video is offered", () =>
        {
            RummyModelManager.Instance.Bonuses = [video];
            common.ims.IMSController.Instance.BannersByLocations["V3"] = [];
            new SampleEnd(EndAs.Win) { BringsLevel = true }.Show(Table.Model);
            stage.Host.Run(9);
        });
    }
}

public sealed class RewardOverlaysScene : SummaryScene
{
    protected override RummySitAndGoMatch Match => SampleEnd.PlainMatch();

    protected override void AddSteps(Stage stage)
    {
        var overlays = RummyOverlaysManager.Instance;
        stage.Step("A quest boost", () => ShowBoost(bag: 0, momentum: 1));
        stage.Step("With momentum", () => ShowBoost(bag: 2, momentum: 2));
        stage.Step("An event's prize", () =>
        {
            var prize = SampleGoods.Some();
            overlays.HideAllOverlays();
            RummyModelManager.Instance.GetUser()!.Add_Coins(prize.CoinsValue);
            overlays.ShowTopicalAwardOverlay(prize, close_delegate: null);
        });

        void ShowBoost(int bag, float momentum)
        {
            overlays.HideAllOverlays();
            overlays.ShowQuestAwardOverlay(new(QuestId: 1, TurnNumber: 1, bag, BagsCount: 3, DicePoints: 9, momentum), Callback: null, close_delegate: null);
        }
    }
}
