using System.Text.Json.Nodes;
using cardGames.quests;
using cardGames.quests.models;
using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Knows which quest a match counts for.</summary>
public sealed class RummyQuestsController : QuestsController
{
    public static new RummyQuestsController Instance => Singles.Get<RummyQuestsController>();

    public Quest? GetQuestForMatch(IRummyMatch match) => NotBuilt.YetReturns<Quest?>(null);

    public void GetQuestForGameDone(bool success, JsonNode? answer, bool isReconnect) => NotBuilt.Yet();
}
