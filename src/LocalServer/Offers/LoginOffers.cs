using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What a login tells beside the player's own account.</summary>
public static class LoginOffers
{
    public static void AddTo(JsonObject answer, int level, DateTimeOffset now)
    {
        // Without them the client locks all tiles and hides the hints.
        answer["ab"] = new JsonArray(new JsonObject { ["id"] = "16", ["vVe"] = 0 }, new JsonObject { ["id"] = "99", ["vVe"] = 0 });
        answer["lby"] = Rooms.Lobby(level);
        answer["msns"] = Missions.Today(now);
        answer["cOts"] = Contests.All(now);
        answer["cAd"] = Contests.Prizes();
        answer["vLt"] = Goods.List(Goods.Vouchers(3, 250), Goods.Vouchers(1, 5_000, days: 2));
        answer["ims"] = new JsonObject { ["bPe"] = Shop.Offers(), ["iZMp"] = new JsonObject { ["offer-of-the-day"] = Shop.OfferOfTheDay(now) } };
    }
}
