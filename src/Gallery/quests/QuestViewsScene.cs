/*
 * Lays out views of the quests directly on the stage, with made-up models in place of a server's.
 * The local Open creates a view from its template and places it; the caller then fills it.
 * Momentum, summary and card change through steps, while three progress points are filled at once.
 * One pack serves as the prize of the card and of two of the points.
 */
using cardGames;
using cardGames.quests.models;
using cardGames.quests.views;
using cardGames.views;
using common.ims.model;
using common.utils;
using LocalServer;
using rummy.models;
using rummy.views;

namespace Gallery.quests;

/// <summary>Views of the quests that no screen opens by itself.</summary>
public sealed class QuestViewsScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Build(Stage stage)
    {
        var momentum = Open<MomentumView>("QuestMomentumBlock", -560, -300);
        momentum.SelfFillLinks();
        // The two models must fit together: the start has its stage full, 2 of 2, and names 1.5 as
        // the next factor, which is the factor of the end.
        var start = new Momentum { CurrentMomentumStageNum = 1, Factor = 1, NextMomentumStageFactor = 1.5, CurrentMomentumQuestPoints = 2, TargetMomentumQuestPoints = 2 };
        var end = new Momentum { CurrentMomentumStageNum = 2, Factor = 1.5, NextMomentumStageFactor = 2, CurrentMomentumQuestPoints = 1, TargetMomentumQuestPoints = 2 };
        stage.Step("The momentum's intro", () =>
        {
            // Reset first, so that the step can be repeated.
            momentum.ResetMomentumIntro();
            momentum.PlayMomentumIntro(start, end, momentumFillDone: null);
        });
        // The highest stage has no next factor, hence the -1. The end date is reckoned while the
        // scene is built, so the later the step is taken, the less time is left on it.
        var highest = new Momentum
        {
            CurrentMomentumStageNum = 4,
            Factor = 2.5,
            NextMomentumStageFactor = -1,
            CurrentMomentumQuestPoints = 2,
            TargetMomentumQuestPoints = 2,
            EndDate = DateUtils.UnixTimestamp() + 1_500,
        };
        stage.Step("Full momentum", () =>
        {
            momentum.Init(highest, "Reset in ");
            stage.Host.Run(4);
        });

        var summary = Open<QuestBoostSummaryFaded>("QuestBoostSummaryFaded", 200, -300);
        stage.Step("Bags fade in", () => summary.Show(new(QuestId: 1, TurnNumber: 2, BagId: 1, BagsCount: 2, DicePoints: 40, Momentum: 2.9f)));

        var pack = new IMSGoodsList { Packs = [new(quantity: 1, numCardInPack: 4, maxRarity: 3, maxRarityNumCards: 1)] };
        var card = Open<GameQuestMiniView>("GameQuestMiniView", 620, -300);
        card.m_prize.Init(pack, GoodsListType.Packs, itemIndex: 0, shopdisplay: true);
        stage.Step("The card turns over", () =>
        {
            // Turned by 90 degrees the card stands edge-on, and each repeat starts from there,
            // wherever the last one ended.
            card.m_tweenRotate.Angles = new(0, 90, 0);
            card.PlayOutroAnimation(momentumStage: 3);
        });

        // The rows cover coins alone, goods with coins, and goods alone, each with another status.
        // The index spreads them out: x is -300, 0 and 300, and the labels read 100, 200 and 300.
        foreach (var (index, (goods, coins, status)) in new[]
        {
            (new IMSGoodsList(), 15_000L, MissionController.ChallengeStatus.InProgress),
            (pack, 15_000L, MissionController.ChallengeStatus.Completed),
            (pack, 0L, MissionController.ChallengeStatus.Awarded),
        }.Index())
        {
            var challenge = new RummyChallenge { Thresholds = [5], Status = status };
            var point = Open<ProgressPointView>("ProgressPointView", 0, 0);
            point.Init(new(-300 + 300 * index, 200), goods, coins, $"{100 * (index + 1)}", challenge, index, shownIndex: 3, collectClicked: null);
        }

        // Looks the template up by name, so the type asked for must be on it.
        T Open<T>(string template, float x, float y) where T : Engine.Component
        {
            var view = stage.Host.Templates.Find(template).Open<T>(stage.Root);
            view.Node.Position = new(x, y);
            return view;
        }
    }
}
