using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.table;

/// <summary>A tile round up to its end, and the next deal. The steps after the robot's moves only wait for the moments of the animation.</summary>
public abstract class TileEndScene(string deal, params (string Name, string Moves)[] steps) : TileScene(deal, steps)
{
    /// <summary>In every prepared deal that ends a round.</summary>
    private const int LosersPoints = 107;

    public override void Build(Stage stage)
    {
        base.Build(stage);
        Await("The last tile", reveal => reveal.animator.State != "Game State" || reveal.Node.GetBelow<TileView>() != null);
        Await("The title", reveal => reveal.animator.State is "GoOut" or "Tessora");
        Await("The bonus", reveal => reveal.pointValue == LosersPoints);
        Await("The next deal", _ => GameController.Instance.currentTable?.State == RummyGameState.Deal);

        void Await(string name, Func<TessoraLoserCardView, bool> moment) =>
            stage.Step(name, () => stage.IsComplete = () => TableView.Instance?.LoserCardView is TessoraLoserCardView reveal && moment(reveal));
    }
}

/// <summary>The player wins in one turn.</summary>
public sealed class TileHuntScene() : TileEndScene("contract-hunt", ("Draw", "draw"), ("Go out", "go-out"));

/// <summary>The opponent goes out, and the player's tiles are counted.</summary>
public sealed class TileDefeatScene() : TileEndScene("contract-opponent-goes-out", ("Draw and discard", "draw-discard"));
