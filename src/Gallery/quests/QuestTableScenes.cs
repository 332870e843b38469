/*
 * Plays the first round of real matches that count for a quest, at several kinds of table, and
 * shows the panel that reports the progress. QuestAtTableScene sets up the quest after the table's
 * own preparation, and the scenes pass it a table offer and a kind of quest. Some then move the
 * quest close to a goal, so that one match reaches it. AddEnd registers the closing steps, and
 * PanelOf finds the panel that is active at the moment.
 */
using cardGames.quests.models;
using Gallery.missions;
using Gallery.table;
using LocalServer;
using rummy.views;

namespace Gallery.quests;

/// <summary>The first round of a real match that counts for a quest. The panel unfolds by itself.</summary>
public abstract class QuestAtTableScene(TableOffer offer, QuestKind kind) : PlayedTableScene(offer)
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        game.GiveSample("");
        // The quest must exist before its buy-in is lowered, since the next call changes the one
        // that is running on the server.
        game.BeginQuest(kind);
        game.CountEveryTableForQuest();
        game.CountEveryTable();
    }

    /// <summary>Wins the match, after which the panel replays what it has brought.</summary>
    protected static void AddEnd(Stage stage)
    {
        stage.Step("After the match", () =>
        {
            SampleQuests.Win(stage.Game);
            stage.Host.Run(11);
        });
        stage.Step("The panel goes on", () => stage.Host.Run(1.5));
    }

    /// <summary>
    /// Searched anew at each call and only among active nodes. A step that uses the result fails if
    /// the panel isn't up.
    /// </summary>
    protected static TPanel PanelOf<TPanel>(Stage stage) where TPanel : Engine.Component => stage.Host.Root.GetBelow<TPanel>(onlyActive: true)!;
}

/// <summary>The match finishes a stage, which pays coins and goods.</summary>
public sealed class QuestAtGinScene() : QuestAtTableScene(TestTables.Regular, QuestKind.Original)
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        // Finishes stage 1 and leaves 30 points to the end of stage 2. It has to follow the base
        // call, which begins the quest that it moves.
        game.LeadToEndOfStage(2);
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Folded", () => stage.Host.Run(7));
        stage.Step("Unfold", () =>
        {
            PanelOf<GameQuestPanelView>(stage).ButtonPanelClicked();
            stage.Host.Run(3);
        });
        AddEnd(stage);
    }
}

/// <summary>The match that finishes a quest, with full momentum. The panel leads to the prize.</summary>
public sealed class LastMatchOfQuestScene() : QuestAtTableScene(TestTables.Regular, QuestKind.Original)
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        // The last stage is taken from the quest itself: with five stages, four are finished and
        // the fifth lacks 30 points.
        game.LeadToEndOfStage(SampleQuests.Held.NumStages);
        game.GiveFullMomentum();
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        AddEnd(stage);
    }
}

public sealed class QuestAtContractScene() : QuestAtTableScene(TestTables.Rummy51, QuestKind.Original)
{
    public override string Brand => "brisko";
}

public sealed class QuestAtTilesScene() : QuestAtTableScene(TestTables.Tiles, QuestKind.Original)
{
    public override string Brand => "tessora";
}

public sealed class BoostQuestAtGinScene() : QuestAtTableScene(TestTables.Regular, QuestKind.Boost)
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // Changes the label alone, to try its width; the quest stays at its stage.
        stage.Step("The widest stage", () => PanelOf<GameQuestBoostPanelView>(stage).stageNumber.Content = "Stage 4");
        stage.Step("Bags arrive", () =>
        {
            // The bag is made up on the client and carries the held quest's id: two bags, 40
            // points, momentum 2.
            PanelOf<GameQuestBoostPanelView>(stage).AddQuestBoost(new(SampleQuests.Held.QuestId, TurnNumber: 2, BagId: 1, BagsCount: 2, DicePoints: 40, Momentum: 2));
            stage.Host.Run(3);
        });
        stage.Step("What multiplies them", () => PanelOf<GameQuestBoostPanelView>(stage).ButtonPanelClicked());
        stage.Step("The momentum", () => PanelOf<GameQuestBoostPanelView>(stage).TogglePanel(updateTableBannerView: false));
        stage.Step("Prizes wait", () =>
        {
            var quest = SampleQuests.Held;
            // Marks a stage as completed in the client's copy only, before the button is updated
            // from that same quest. The server learns nothing of it.
            quest.CompletedStages.Add(new(1, 1, QuestStageState.Completed));
            var panel = PanelOf<GameQuestBoostPanelView>(stage);
            panel.UpdateCollectButton(quest);
            panel.ShowUnclaimedNotification();
        });
        AddEnd(stage);
    }
}
