using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Decides whether clients remind a player who has minimised the game.</summary>
public sealed class Reminders : Feature
{
    [Switch("From their next login, clients show a reminder ten seconds after they are minimised (experiment 34).")]
    public bool AreOn { get; set; }

    public override void AtLogin(Visit visit, JsonObject answer) =>
        (answer["ab"] ??= new JsonArray()).AsArray().Add(new JsonObject { ["id"] = "34", ["vVe"] = AreOn ? 2 : 0 });
}
