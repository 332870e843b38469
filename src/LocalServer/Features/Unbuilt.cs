using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>The commands whose features aren't there yet, each with the least answer that the client understands. Whoever builds one removes its row.</summary>
internal sealed class Unbuilt : Feature
{
    public override void Map(Commands commands)
    {
        // Accounts
        commands.Plain("updateExternalTracking", Succeed);
        commands.Plain("getOpponentStats", Always("""{"uSs":"null","xp":0,"lel":1,"xTd":100,"cBe":0}"""));
        commands.Signed("general/accessClientLogs", Always("""{"aCe":false}"""));

        // Shop
        commands.Signed("buyItem", Refuse);

        // Tables
        commands.Plain("reconnect", Succeed);
        commands.Plain("buyInArena", (_, _) => Failure(NotThere, "There is no such arena."));
    }

    private static JsonObject Succeed(Visit visit, Request request) => Success();

    private static JsonObject Refuse(Visit visit, Request request) => NothingToClaim();

    private static CommandHandler Always(string members) => (_, _) => SuccessWith(JsonNode.Parse(members)!.AsObject());
}
