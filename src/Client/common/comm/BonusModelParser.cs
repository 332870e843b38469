/*
 * Builds a BonusAwarded from the server's JSON, leaving the goods to the card games parser and
 * adding the separately sent coins to them.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using common.models;
using common.utils;

namespace common.comm;

public static class BonusModelParser
{
    public static BonusAwarded ParseBonusAwarded(JsonNode? json)
    {
        var goods = CardGamesCommManager.Parser.ParseGoodsList(json.Array("rGs"));
        // The coins among the goods come first, so they are what counts.
        goods.Coins.Add(json.Long("cGs"));
        // The cast doesn't check the number, so an unknown type passes through as an undefined
        // enum value.
        return new()
        {
            Type = (Bonus.BonusTypes)json.Int("bTe"),
            GoodsList = goods,
            Interval = json.Int("nSIl"),
            NextStep = json.Int("nSp"),
            GoodsIndex = json.Int("gIx"),
            FriendsFactor = json.Int("fFr"),
            IsLast = json.Flag("lat"),
        };
    }
}
