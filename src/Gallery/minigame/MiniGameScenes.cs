/*
 * Plays through the mini-game on the local server, from the start button over a prize, a skip, a
 * bomb and a revive to a late stage and the rules. Prepare logs in and opens the game, and the
 * steps of Build then go on from where the step before has left it. GoTo sets the stage on the
 * server, Lift does so and then picks a dish, and Press clicks a button and lets the game run on.
 */
using LocalServer;
using Velmora.Bits.Minigame;
using Velmora.Bits.Minigame.View;

namespace Gallery.minigame;

/// <summary>The sample player's supper, on the real server.</summary>
public sealed class MidnightSupperScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LogInWithMiniGame();
        game.OpenMiniGame();
    }

    public override void Build(Stage stage)
    {
        var game = stage.Game;
        stage.Step("Start", () => Press("Start"));
        stage.Step("A prize", () => Lift(DishKind.Prize));
        stage.Step("Skip", () => Lift(DishKind.Skip));
        stage.Step("Every dish", () => Lift(DishKind.EveryDish));
        stage.Step("The boxes open", () =>
        {
            // ChooseDish returns right after its click, unlike Lift, so this step itself waits
            // until the boxes are open.
            game.ChooseDish(2);
            game.World.RunUntil(() => stage.Host.Root.GetBelow<MiniGamePrizeBoxesView>(onlyActive: true)!.prizeBoxes.TrueForAll(box => box.IsOpen));
            game.World.Run(.4);
        });
        stage.Step("Stop here?", () => Press("CloseButton"));
        stage.Step("Collect", () => Press("Collect"));
        stage.Step("Bomb", () => Lift(DishKind.Bomb));
        stage.Step("Revive", () => Press("Revive"));
        stage.Step("The last stage", () => GoTo(10));
        stage.Step("Rules", () => Press("InfoButton"));
        stage.Step("Next page", () => Press("Forth"));
        stage.Step("Six stages", () =>
        {
            MiniGamesController.Instance.CloseMiniGame();
            // The switch is set before the request goes out, so the game opened next already has
            // it.
            game.FetchMiniGame(switches => switches.IsOfLobby = true);
            game.OpenMiniGame();
        });

        void Press(string button)
        {
            game.Press(button);
            game.World.Run(1.5);
        }

        void Lift(DishKind wanted)
        {
            // From stage 3 this leads to stage 4, with the wanted dish under the dome that is
            // lifted next.
            GoTo(MiniGameModel.Instance.CurrentStage + 1, wanted);
            game.Lift();
        }

        void GoTo(int stage, DishKind wanted = DishKind.Prize) => game.GoToStage(stage, wanted);
    }
}
