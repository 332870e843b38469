using System.Text.Json.Nodes;
using cardGames.models;
using common.utils;

namespace cardGames.comm;

public abstract partial class CardGamesCommManager
{
    public void GetTableData(string tableId, GetTableDataCompleted? onCompleted) =>
        Send("getTable", new() { ["gTId"] = tableId }, (success, answer) => onCompleted?.Invoke(success, success ? ParseTable(answer) : null));

    protected abstract SingleMatch ParseTable(JsonNode? json);

    public void StartReconnect(CommandCompleted? onComplete) => Send("reconnect", [], (success, _) => onComplete?.Invoke(success));

    public void ArenaBuyIn(int rebuy, int arenaId, ArenaBuyInCompleted? onComplete) => Send("buyInArena", new() { ["aId"] = arenaId, ["iRy"] = rebuy }, (success, answer) =>
        onComplete?.Invoke(success, success ? answer.Int("aSId") : 0, success ? answer.Long("cBe") : 0));
}
