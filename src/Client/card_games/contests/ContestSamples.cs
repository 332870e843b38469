using System.Text.Json.Nodes;
using cardGames.models;

namespace cardGames;

/// <summary>What developers see in place of the server's contests while the fake data are switched on.</summary>
public static class ContestSamples
{
    public static JsonNode Lists => JsonNode.Parse("""
        {"oGg":[{"ctId":412,"pOTs":[2],"dRn":1800,"tTs":1100,"gTe":20,"wFr":2,"lFr":1,"bet":{"sTt":500,"eNd":2500},"gMe":"G","rak":12,"tPs":86,"tPPl":48500,"pTPPl":47000}]}
        """)!;

    public static JsonNode StartOfGame => MiniLeaderboard(rank: 12, points: 8_500);

    public static JsonNode EndOfGame => MiniLeaderboard(rank: 7, points: 13_500);

    private static JsonObject MiniLeaderboard(int rank, int points) => new()
    {
        ["mLBs"] = new JsonArray(new JsonObject
        {
            ["ctId"] = 412,
            ["pLs"] = new JsonArray(Row(-4, rank - 1, points + 750), Row(ModelManager.Instance.GetUser()!.GetID(), rank, points), Row(-5, rank + 1, points - 750)),
            ["tOp3"] = new JsonArray(Row(-1, 1, 31_250), Row(-2, 2, 28_000), Row(-3, 3, 24_750)),
        }),
    };

    private static JsonObject Row(int id, int rank, int points) => new() { ["uky"] = id, ["rak"] = rank, ["pts"] = points };
}
