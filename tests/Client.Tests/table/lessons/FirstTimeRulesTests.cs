using cardGames;
using cardGames.models;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.rules;
using static rummy.controllers.FTUERule;

namespace Client.Tests;

public sealed class FirstTimeRulesTests : TableScreenRun
{
    [Fact]
    public void ARuleIsQueuedOnlyWhenItsFactsHoldAndFromTheSecondGameOn()
    {
        Open(RummyGameState.PlayerTurnDiscard);
        (List<object> Arguments, bool IsQueued)[] cases =
        [
            ([KNOCK, 0], false), ([KNOCK, 1], true), ([10, KNOCK], true), ([KNOCK, 11], false), ([KNOCK, "5"], false), ([KNOCK], false), ([5], false), ([], false),
            ([TRAGET_PT, 0, 50], false), ([TRAGET_PT, 49, 50], true), ([TRAGET_PT, 50, 50], false),
            ([RUN_ACE, Solved("AH2H3H9C")], true), ([RUN_ACE, Solved("2H3H4HAC")], false),
            ([BEST_SORT, true], false), ([QKA], false),
            ([UNDERCUT_CLIENT, true, 30, 10], true), ([UNDERCUT_CLIENT, false, 30, 10], false), ([UNDERCUT_CLIENT, true, 10, 30], false),
            ([UNDERCUT_OPONENT, true, 10, 30], true), ([UNDERCUT_OPONENT, true, -5], true), ([UNDERCUT_OPONENT, true, 5], false),
        ];
        foreach (var games in new[] { 1, 2 })
        {
            var rules = Rules(games);
            Assert.All(cases, each =>
            {
                var before = rules.TooltipController?.stack.Count ?? 0;
                rules.RegistrateRule(each.Arguments);
                Assert.Equal(each.IsQueued && games == 2, rules.TooltipController?.stack.Count > before);
            });
        }

        static object Solved(string hand) => RummyHandToolsGin.ArrangeOptimalHand(new CardsList(hand), isDiscarding: false);
    }

    [Fact]
    public void TheKnockIsExplainedOnceAndTheServerKeepsThat()
    {
        Open(RummyGameState.PlayerTurnDiscard);
        ServerPlayerStateController.Instance.Set("FTUE", "[{");
        var rules = Rules(games: 2);
        var place = Screen.Node.Find("ToolTips")!;
        rules.RegistrateRule([KNOCK, 4, Execution.Auto_executable]);
        rules.RegistrateRule([KNOCK, 3, Execution.Auto_executable]);
        World.Run(8.2);
        Assert.StartsWith("You can knock", Read(Assert.Single(place.Children)));
        World.Run(.3);
        Assert.Empty(place.Children);
        Assert.Contains("\"how_manyShowed\":1,\"priority\":1,\"is_dynamic\":false,\"values\":false,\"alreay_seen\":true", ServerPlayerStateController.Instance.GetString("FTUE", ""));
        Assert.False(new FTUERullesController().is_ruleValid(KNOCK));
    }

    [Fact]
    public void ABuiltTooltipMovesInFromItsCornerAndATapClosesOneFromATemplate()
    {
        Open(RummyGameState.PlayerTurnDiscard);
        var queue = new ToolTipsController(Screen.Node.Find("ToolTips")!);
        List<FTUERule> shown = [];
        queue.UpdateRuleInfo += shown.Add;
        foreach (var rule in new[] { TRAGET_PT, RUN_ACE })
        {
            queue.AddIntoStack(rule, priority: 1);
            queue.Execute(rule);
        }
        World.Run(2);
        Assert.Equal(new(425, 250), queue.stack[0].view!.Node.Middle);
        Game.Host.Click(queue.stack[1].view!.Node.Find("Face")!.Middle);
        World.Run(.5);
        Assert.Equal([RUN_ACE], shown);
        World.Run(4.2);
        Assert.Equal([RUN_ACE, TRAGET_PT], shown);
    }

    [Theory]
    [InlineData(5, 12, false, 0)]
    [InlineData(6, 12, true, 1)]
    [InlineData(6, 11, true, 0)]
    [InlineData(21, 12, true, 0)]
    public void GinGamesDecideWhatTheTableShows(int ginGames, int experiment, bool showsMetas, int tooltips)
    {
        ((RummyUser)RummyModelManager.Instance.GetUser()!).SetGamesPlayed(new(ginGames, contractGames: 0, 0));
        GameController.Instance.experimentFTUE = experiment;
        Open(RummyGameState.PlayerTurnDiscard);
        var rules = GinFTUERulesController.Instance!;
        rules.SecondRound();
        rules.SecondRound();
        Assert.Equal((showsMetas, tooltips), (Screen.Node.Find("Metas")!.Active, rules.Node.Children.Count));

        var strip = TableBannerView.Instance!;
        strip.Init(isFromLoseFocus: false);
        World.Step();
        Assert.Equal((showsMetas ? 1 : 0, showsMetas), (strip.m_panels.Opacity, strip.m_panels.Blocks));
        Model.State = RummyGameState.EndGame;
        World.Run(.5);
        Assert.Equal((1, true), (strip.m_panels.Opacity, strip.m_panels.Blocks));
    }

    private FTUERullesController Rules(int games)
    {
        var rules = new FTUERullesController { Games = games };
        rules.SetTooltipControllerAction += () => rules.SetTooltipController(new(Screen.Node.Find("ToolTips")!));
        return rules;
    }
}
