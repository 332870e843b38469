/*
 * Begins an event of chests on the server and brings it into the client's model. BeginChestEvent
 * finds the player's id, begins the event, gives keys and hearts, and only then fetches, so the
 * answer already holds them. FetchChestEvent asks for the plans, and Read turns the JSON into a
 * RummyTopical with the client's own parsers. A player must be logged in first.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.topicals.models;
using common.utils;
using LocalServer;
using rummy.models;

namespace Gallery;

/// <summary>Gives a game the server's event of chests, which no screen of the game asks for.</summary>
public static class SampleChestEvent
{
    /// <summary>Begins a new event for the player and fetches it.</summary>
    public static RummyTopical BeginChestEvent(this TestGame game, int keys = 0, int hearts = 0)
    {
        var player = game.Do(() => ModelManager.Instance.GetUser()!.GetID());
        var server = game.World.Backend.Get<ChestEvents>();
        server.Begin(player);
        server.Give(player, keys, hearts);
        return game.FetchChestEvent();
    }

    public static RummyTopical FetchChestEvent(this TestGame game)
    {
        var answer = game.Ask<JsonNode?>(received => CommManagerJava.Instance.GetTopicalPlans((_, answer) => received(answer)));
        return game.Do(() =>
        {
            // Reads and stores the event inside Do, as one piece of work in the game. The
            // controllers' active event comes from this model, so popups opened earlier don't show
            // it.
            var topical = Read(answer.Object("cEt"));
            ModelManager.Instance.ActiveTopical = topical;
            return topical;
        });
    }

    private static RummyTopical Read(JsonObject json)
    {
        var parser = CardGamesCommManager.Parser;
        var kinds = json.Array("cVDa").Select(parser.ParseLootBox).ToList();
        // Joins each list of rewards to the chest kind whose ID equals its cId. The kinds must
        // therefore be parsed first, and an entry without a matching kind throws.
        foreach (var prize in json.Array("cADa"))
            kinds.Find(kind => kind.ID == prize.Int("cId"))!.PossibleRewards = parser.ParseGoodsList(prize.Array("gLt"));
        var topical = new RummyTopical(new Topical
        {
            TopicalId = json.Int("tId"),
            EndDate = json.Long("eDe"),
            TopicalTableTheme = json.Text("tTBPh"),
            TopicalPopupBundleAddr = json.Text("lBPh"),
            PossibleLootBoxes = kinds,
        });
        // Fills in the progress on the finished object, so it has to follow the construction.
        parser.ParseTopicalProgressData(json, topical);
        topical.LobbyDefilterData = [.. json.Array("dFr").Select(filter => RummyTopicalLobbyDefilterData.ParseTopicalDefilteredData(new(filter)))];
        return topical;
    }
}
