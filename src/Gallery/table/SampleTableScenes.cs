/*
 * Holds the base for scenes at a hand-filled table, and two scenes that show such a table in its
 * states. SampleTableScene logs the player in and loads the wardrobe, which SampleTable needs
 * before it is constructed, so an override of Prepare has to call the base. GinTableScreenScene
 * rebuilds the table in each step through Refresh. PlayerPlateScene mostly changes the opponent or
 * the model in place, so its steps add up.
 */
using LocalServer;
using rummy.controllers;
using rummy.models;
using static rummy.models.RummyGameState;

namespace Gallery.table;

/// <summary>A scene at a table that no server plays.</summary>
public abstract class SampleTableScene : GalleryScene
{
    public override string? Ground => null;

    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        game.LoadWardrobe();
    }
}

/// <summary>The Gin table in every state of the server, as a reconnect rebuilds it.</summary>
public sealed class GinTableScreenScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        // In this state Refresh deals an eleventh card, QD; the other states below get ten cards.
        table.Refresh(GameState.Play, PlayerTurnDiscard);
        stage.Step("Deal", () => table.Refresh(GameState.Deal, Deal));
        stage.Step("Pass", () => table.Refresh(GameState.Pass, PlayerPass));
        // The flag goes on to the controller's BeginReturn. This step and "Discard" cover the
        // return that isn't full, the others the full one.
        stage.Step("Opponent may pass", () => table.Refresh(GameState.Pass, OppoPass, isFull: false));
        stage.Step("Draw", () => table.Refresh(GameState.Play, PlayerTurnDraw, secondsLeft: 15));
        stage.Step("Discard", () => table.Refresh(GameState.Play, PlayerTurnDiscard, secondsLeft: 8, isFull: false));
        stage.Step("Opponent's turn", () => table.Refresh(GameState.Play, OppoTurnDraw));
        stage.Step("Between rounds", () => table.Refresh(GameState.BetweenRounds, EndRound, secondsLeft: 9));
        stage.Step("Game over", () => table.Refresh(GameState.GameOver, EndGame));
    }
}

/// <summary>What the seats and the header can show, with the longest texts.</summary>
public sealed class PlayerPlateScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        var match = new RummySitAndGoMatch
        {
            GameType = GameType.Gin,
            Variant = Variant.Jokers,
            SubVariant = SubVariant.C4P_3,
            WinType = WinType.Both,
            NumOfRounds = 3,
            Target = 250,
            Buy_in = 1_250_000,
        };
        var table = new SampleTable(stage.Root, match, timeBank: 60);
        var opponent = table.Model.GetPlayer(1)!;
        // The tags in the name show whether a plate prints markup as text or applies it.
        opponent.OverrideName("<b>Maximilian</b> the Magnificent");
        opponent.Score = 248;
        // With no seconds left in the turn, only the time bank of 60 seconds from the constructor
        // remains. "Own time bank" does the same for the player's side.
        table.Refresh(GameState.Play, OppoTurnDraw, secondsLeft: 0);
        stage.Step("Both talk", () =>
        {
            opponent.Chat("", "That was the very card that I have been waiting for all evening.");
            table.Screen.TableContentsView.PlayerChatPass();
        });
        // Here the first argument carries the mood and the text is empty, the other way round from
        // the talk above.
        stage.Step("A mood", () => opponent.Chat("A4", ""));
        stage.Step("A weak connection", () => opponent.UpdateState(PlayerState.Connection_Problems));
        stage.Step("Disconnected", () => opponent.UpdateState(PlayerState.Auto_Play_Disconnect));
        stage.Step("Away", () => opponent.UpdateState(PlayerState.AFK));
        stage.Step("Own time bank", () => table.Refresh(GameState.Play, PlayerTurnDraw, secondsLeft: 0));
        // Changes only the state, without a Refresh, so the screen has to react to the model by
        // itself. SampleTable sets round 3 and the match has three rounds, which makes this the
        // last.
        stage.Step("The last round ends", () => table.Model.State = EndRound);
    }
}
