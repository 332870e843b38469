/*
 * Shows tile tables in states that need more than a prepared deal. TileWorldsScene loads the
 * graphics of one sample match after another and builds the ground anew when they arrive, while
 * IsComplete holds the step open. The other scenes let their base build a contract-hunt deal and
 * then add steps of their own.
 */
using common;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy;
using rummy.views;

namespace Gallery.table;

/// <summary>The room and the felt of every world, as they come from the content host.</summary>
public sealed class TileWorldsScene : SampleTableScene
{
    public override string Brand => "tessora";

    public override void Build(Stage stage)
    {
        Engine.Node? ground = null;
        Show(SampleTileWorlds.Matches[0]);
        foreach (var match in SampleTileWorlds.Matches)
            stage.Step("World " + TableGraphicsLoaderTessora.GetWorldID(match), () => Show(match));

        void Show(RummySitAndGoMatch match)
        {
            var loader = TableGraphicsLoader.Instance;
            ground?.DestroyNow();
            // Until the new ground is opened, this null keeps IsComplete false. The destroyed node
            // of the former world would otherwise pass for the new one.
            ground = null;
            stage.IsComplete = () => ground != null;
            // Attached before the load starts, so that an event raised during the call isn't
            // missed.
            loader.OnGraphicsLoaded += Open;
            loader.LoadTableSprites(match);

            void Open(bool loaded, IRummyMatch _)
            {
                // Each load attaches its own handler. Left attached, it would run again for the
                // next world and open a second ground.
                loader.OnGraphicsLoaded -= Open;
                ground = stage.Host.Templates.Open("TileBackdrop", stage.Root);
            }
        }
    }
}

/// <summary>A kavrels table of the second world, played to points.</summary>
public sealed class TilesForKavrelsScene() : TileScene(Rooms.Tables.Single(table => table.Id == 2223), "contract-hunt")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("The multiplier", () => stage.Host.PressButton("KavrelsButton"));
    }
}

public sealed class TileTimeBankScene() : TileScene(TestTables.TilesTimeBank, "contract-hunt")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // Without a table, or with another kind of timer view, the pattern doesn't match, so the
        // step stays incomplete until the rim's arc exceeds .1.
        stage.Step("Wait for the time bank", () =>
            stage.IsComplete = () => TableView.Instance?.TableContentsView.timerView is TessoraMultipleTimerView { playerTimer.globalTimerRim.Arc: > .1f });
    }
}

public sealed class TileQuestBoostScene() : TileScene("contract-hunt")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        foreach (var momentum in Enumerable.Range(1, 4))
        {
            stage.Step($"Momentum {momentum}", () =>
            {
                // Takes away the award of the step before, so that two don't lie on each other.
                OverlaysManager.Instance.HideAllOverlays();
                RummyOverlaysManager.Instance.ShowQuestAwardOverlay(
                    new(QuestId: 1, TurnNumber: 1, BagId: 0, BagsCount: 3, DicePoints: 9, momentum), Callback: null, close_delegate: null);
            });
        }
    }
}
