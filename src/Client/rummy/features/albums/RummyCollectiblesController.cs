using System.Text.Json.Nodes;
using cardGames.collectibles.controllers;
using common;
using Engine;

namespace rummy.controllers;

/// <summary>Hands out the packs that a match promises.</summary>
public sealed class RummyCollectiblesController : CardGamesCollectiblesController
{
    public static new RummyCollectiblesController Instance => Singles.Get<RummyCollectiblesController>();

    public void GetCollectibleDataDone(bool success, JsonNode? answer, bool isReconnect) => NotBuilt.Yet();

    /// <summary>Forgets the packs that the last match promised, and stops listening to turns.</summary>
    public void ClearStartGameData() => NotBuilt.Yet();
}
