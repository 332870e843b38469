using cardGames;
using LocalServer;
using rummy.controllers;
using rummy.models;

namespace Gallery.table;

/// <summary>A scene that goes through the search to a table of the rig's server. The game's own scene takes the stage's place.</summary>
public abstract class PlayedTableScene(TableOffer offer, string? deal = null) : SampleTableScene
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        DeckController.Instance.ListBuiltInDecks();
        if (deal != null)
            game.World.Backend.Get<Tables>().Prepare(deal);
        RummyModelManager.Instance.SetRummyMatch(game.FetchTable(offer));
    }

    public override void Build(Stage stage)
    {
        var game = GameController.Instance;
        LobbyController.Instance.ConnectToTable(RummyModelManager.Instance.ActiveRummyMatch!);
        stage.IsComplete = () => game.currentTable?.State > RummyGameState.Deal;
    }

    protected static GinRobot AddRobot() => TableRobot.Add<GinRobot>();
}

/// <summary>A match to play by hand.</summary>
public sealed class PlayGinScene() : PlayedTableScene(TestTables.Regular)
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        GinRobot? robot = null;
        stage.Step("Let a robot play", () => robot ??= AddRobot());
        stage.Step("Play by hand again", () =>
        {
            robot?.Node.Destroy();
            robot = null;
        });
        stage.Step("Deck menu", () => stage.Host.Root.GetBelow<cardGames.views.InGameDecksButton>()?.Button_Clicked());
        stage.Step("Four colors", () => DeckController.Instance.LoadDeck(new() { ID = DeckController.DEFAULT_DECK_ID_2 }));
    }
}

/// <summary>The open card sets the limit for a knock, and the plates take the colours of another felt.</summary>
public sealed class PlayOklahomaScene() : PlayedTableScene(TestTables.Oklahoma);

/// <summary>Wait until the turn is over to see the time bank.</summary>
public sealed class PlayWithTimeBankScene() : PlayedTableScene(TestTables.TimeBank, "passes");

/// <summary>Take a card and knock, or let a robot do it.</summary>
public sealed class OwnKnockScene() : PlayedTableScene(TestTables.Endless, "knock")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        var game = GameController.Instance;
        stage.Step("Let a robot knock", () =>
        {
            var hasKnocked = false;
            var robot = AddRobot();
            game.OnKnockPressed += () =>
            {
                hasKnocked = true;
                robot.Node.Destroy();
            };
            stage.IsComplete = () => hasKnocked;
        });
    }
}

/// <summary>The opponent knocks in his first turn.</summary>
public sealed class OpponentsKnockScene() : PlayedTableScene(TestTables.Endless, "opponent-knock")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        var hasKnocked = false;
        GameController.Instance.OnKnockPressed += () => hasKnocked = true;
        stage.IsComplete = () => hasKnocked;
    }
}
