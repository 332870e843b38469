using Engine;

namespace Gallery.networking;

public sealed class ServerLineScene : GalleryScene
{
    public override string? Ground => null;

    public override void Build(Stage stage)
    {
        var line = stage.Open<ServerLine>();
        stage.IsComplete = () => line.Hand.Children.Count > 0;
        Step(line.DealButton, "cards");
        Step(line.CutButton, "Disconnected");
        Step(line.ConnectButton, "cards");

        // The server answers on threads of its own, which the scene's time knows nothing of.
        void Step(Button button, string outcome) => stage.Step(button.Node.Name, () =>
        {
            stage.Host.RunUntil(stage.IsComplete, "the first hand");
            if (!button.CanBeUsed)
                return;
            var told = line.Events.Count;
            stage.Host.Click(button.Node);
            stage.Host.RunUntil(() => line.Events.Skip(told).Any(what => what.Contains(outcome)), $"what '{button.Node.Name}' does");
        });
    }
}
