using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Answers the one request with which a game asks, at the first deal or after a reconnect, what the match's turns will bring.</summary>
public sealed class MatchPromises : Feature
{
    public override void Map(Commands commands)
    {
        foreach (var command in new[] { "startGame", "reconnectGame" })
        {
            commands.Signed($"quests/{command}", Get<Quests>().DescribePromises);
            commands.Signed($"collectibles/{command}", Get<Albums>().DescribePromises);
            commands.Signed($"features/{command}", (visit, request) => Success(
                ("qSGRe", new JsonObject { [command] = Get<Quests>().DescribePromises(visit, request) }),
                ("cSGRe", new JsonObject { [command] = Get<Albums>().DescribePromises(visit, request) })));
        }
    }
}
