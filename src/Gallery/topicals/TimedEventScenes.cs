/*
 * Shows the timed event's popup and the overlay that points to it in the lobby. Prepare logs in
 * and sets the event up on the server, and Build opens the lobby and then the popup or overlay.
 * Later steps collect prizes, begin another event, or make the server refuse a claim, and so
 * depend on the steps before them.
 */
using cardGames;
using common;
using LocalServer;

namespace Gallery.topicals;

/// <summary>The popup of a timed event above the sample player's lobby, with the real server.</summary>
public sealed class RummyTopicalsPopupV2Scene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
        game.BeginEvent(points: 38);
        // Change alters only the server's record and throws if no event runs, so it follows
        // BeginEvent. The fetch after it brings the paid chests to the client.
        game.Change(running => running.Paid = [0, 1]);
        game.FetchEvent();
    }

    public override void Build(Stage stage)
    {
        var game = stage.Game;
        SampleLobby.OpenOnStore(stage.Root);
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
        Open();
        stage.Step("Collect", () =>
        {
            stage.Host.Run(1);
            game.Press("Collect");
            stage.Host.Run(1);
        });
        stage.Step("Take the prize", () => game.Press("Collect"));
        stage.Step("The orchard, with every chest ready", () =>
        {
            // Theme 1 makes BeginEvent start events until one has an odd number, and fetch it. The
            // popup still shows the former event, hence the Open after it.
            game.BeginEvent(points: 120, theme: 1);
            Open();
        });
        stage.Step("A refused claim", () =>
        {
            // Set before the press, so that the server turns down this very claim.
            game.World.Backend.Get<Topicals>().RefuseClaims = true;
            stage.Host.Run(1);
            game.Press("Collect");
            stage.Host.Run(1);
            // The refusal is logged as an error.
            stage.Host.TakeErrors();
        });
        stage.Step("The first time", () =>
        {
            // The flag is changed before the popup opens again, so that the new popup can read it.
            ServerPlayerStateController.Instance.Set("Topical_FTUE_Shown", 1);
            Open();
        });

        static void Open()
        {
            // Removes the popup of an earlier step, so that only one is open and the next press
            // meets the right button.
            PopupManager.Instance.RemovePopups();
            NewTopicalsController.instance.OpenTopicalPopup(AddMode.ShowAndRemove);
        }
    }
}

/// <summary>The overlay that points at the lobby's button of the first event.</summary>
public sealed class TopicalLobbyFTUEScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
        game.BeginEvent(points: 8);
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
        OverlaysManager.Instance.ShowTopicalLobbyFTUE();
        stage.Step("Show me", () => stage.Game.Press("OK"));
    }
}
