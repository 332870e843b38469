/*
 * Takes a live connection through silence, failed attempts, recovery and a cut, by adding faults
 * to the test world and clearing them. Each step names the event it waits for, and ServerLine's
 * list tells whether it has come.
 */
using common.comm;
using Engine;
using LocalServer;

namespace Gallery.networking;

/// <summary>The connection to the game server: its echo, and what the player sees when the server falls silent or the line is cut.</summary>
public sealed class ServerLineScene : GalleryScene
{
    public override string? Ground => null;

    public override string Player => SamplePlayer.Device;

    public override void Build(Stage stage)
    {
        var world = stage.Game.World;
        var line = stage.Open<ServerLine>();
        stage.IsComplete = () => line.Echoes > 0;
        Step("A silent server", "Dropped", () =>
        {
            world.Faults.Add(Fault.Silence(Target.FromClient()));
            // The silence makes the connection drop, and this fault keeps the attempts that follow
            // from succeeding.
            world.Faults.Add(Fault.Missing(Target.Connect));
        });
        Step("Three attempts fail", "Gave up", () =>
        {
            world.Faults.Add(Fault.Missing(Target.Connect));
            // Attempts that are already running are left to fail by themselves.
            if (!GameServerManager.Instance.IsAttemptingToReconnect)
                Interrupt();
        });
        Step("The server is back", "Reconnected", () =>
        {
            world.Faults.Clear();
            // The player's own way is taken if the popup offers its button. Otherwise the
            // connection is interrupted or retried directly.
            if (stage.Host.FindButton("Reconnect") is { } button)
                stage.Host.Click(button.Node);
            else
                Interrupt();
        });
        Step("Cut the line", "Reconnected", () =>
        {
            world.Faults.Clear();
            Interrupt();
        });

        // Whatever step came before, attempts to reconnect follow.
        void Interrupt()
        {
            if (GameServerManager.Instance.IsConnected)
                world.Server.Game.CutAll();
            else
                GameServerManager.Instance.TryReconnecting();
        }

        void Step(string name, string outcome, Action play) => stage.Step(name, () =>
        {
            var known = line.Events.Count;
            // Events from before the step are skipped: with three known, only the fourth and later
            // ones count, so an old "Reconnected" does not end it. A line that is already down may
            // bring no new "Dropped", so being disconnected is enough there.
            stage.IsComplete = () => line.Events.Skip(known).Contains(outcome) || (outcome == "Dropped" && !GameServerManager.Instance.IsConnected);
            play();
        });
    }
}
