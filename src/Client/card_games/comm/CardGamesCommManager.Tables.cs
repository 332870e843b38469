/*
 * Asks the server for tables, reconnection, arena buy-ins and player statistics, and hands each
 * result to a callback without storing it here. The requests go through Send. A game supplies the
 * parts that differ: how a table is parsed and how empty statistics are created and filled.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using common.comm;
using common.utils;

namespace cardGames.comm;

public abstract partial class CardGamesCommManager
{
    public void GetTableData(string tableId, GetTableDataCompleted? onCompleted) => Send("getTable", new() { ["gTId"] = tableId }, (success, answer) =>
    {
        var isRead = Answers.TryRead(success, () => ParseTable(answer), out var match);
        onCompleted?.Invoke(isRead, match);
    });

    protected abstract SingleMatch ParseTable(JsonNode? json);

    public void StartReconnect(CommandCompleted? onComplete) => Send("reconnect", [], (success, _) => onComplete?.Invoke(success));

    /// <summary>
    /// After a failure both numbers are 0, so the callback must look at the flag before it uses the
    /// balance.
    /// </summary>
    public void ArenaBuyIn(int rebuy, int arenaId, ArenaBuyInCompleted? onComplete) =>
        Send("buyInArena", new() { ["aId"] = arenaId, ["iRy"] = rebuy }, (success, answer) =>
            onComplete?.Invoke(success, success ? answer.Int("aSId") : 0, success ? answer.Long("cBe") : 0));

    /// <param name="req_level">-1 asks for the player with that key, any other for an opponent of that level.</param>
    public void RequestUserStats(int req_level, int ukey, Match match, OtherUserStatsCompleted? onComplete)
    {
        // Level -1 with key 42 sends uky 42; level 7 sends lel 7 and leaves the key out.
        var body = req_level == -1 ? new JsonObject { ["uky"] = ukey } : new() { ["lel"] = req_level };
        (body["tId"], body["bIn"]) = (match.GetID(), match.Buy_in);
        Send("getOpponentStats", body, (success, answer) =>
        {
            var isRead = Answers.TryRead(success, () => ReadStats(answer.Member("uSs")), out var stats);
            // If the statistics could not be read, the numbers beside them are not taken from the
            // answer either.
            var told = isRead ? answer : null;
            onComplete?.Invoke(isRead, stats, told.Long("xp"), told.Int("lel"), told.Long("xTd"), told.Long("cBe"));
        });
    }

    public abstract UserStats CreateUserStats();

    protected abstract void HandleEmptyUserStats(UserStats stats);

    protected UserStats ReadStats(JsonNode? json)
    {
        // A missing node and the text "null" both count as no statistics; the game then fills a
        // fresh object.
        if (json != null && json.AsText() != "null")
            return UserStatsController.Instance.ParseUserStats(json);
        var empty = CreateUserStats();
        HandleEmptyUserStats(empty);
        return empty;
    }
}
