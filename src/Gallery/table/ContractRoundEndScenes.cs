using LocalServer;
using rummy.views;

namespace Gallery.table;

/// <summary>A Contract round up to its end. The steps after the robot's moves only wait for the moments of the animation.</summary>
public abstract class ContractEndScene(string deal, params (string Name, string Moves)[] steps) : ContractScene(TestTables.Rummy51, deal, steps)
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        Await("The last card", reveal => reveal.endRoundAnimatior.State?.StartsWith("LastCard") == true);
        Await("The count", reveal => reveal.pointValue > 40);
        Await("The score", reveal => reveal.endRoundAnimatior is { State: "Hunt" or "GoingOut", Progress: >= 1 });

        void Await(string name, Func<Rummy51LoserCardView, bool> moment) =>
            stage.Step(name, () => stage.IsComplete = () => TableView.Instance?.LoserCardView is Rummy51LoserCardView reveal && moment(reveal));
    }
}

/// <summary>The player lays his whole hand down in one turn.</summary>
public sealed class ContractHuntScene() : ContractEndScene("contract-hunt", ("Draw", "draw"), ("Hunt", "go-out"));

/// <summary>The player opens, and goes out in his second turn.</summary>
public sealed class ContractGoingOutScene() : ContractEndScene("contract-going-out",
    ("Open", "draw, meld KCKDKH, meld 6H7H8H, discard QC, draw, sort"),
    ("Go out", "go-out"));

/// <summary>The opponent goes out, and the player's cards are counted.</summary>
public sealed class ContractDefeatScene() : ContractEndScene("contract-opponent-goes-out", ("Draw and discard", "draw-discard"));
