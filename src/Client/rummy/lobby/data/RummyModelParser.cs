using System.Text.Json.Nodes;
using cardGames.comm;
using common.models;
using common.utils;
using rummy.models;

namespace rummy.comm;

/// <summary>Reads what only the rummy games have.</summary>
public sealed partial class RummyModelParser : CardGamesModelParser
{
    public override TableFilterData ParseTableFilterData(JsonNode? json)
    {
        var gameType = GetGameType(json.Text("gMe"));
        return new RummyTableFilterData
        {
            GameType = gameType,
            PlayingVariants = [.. json.Array("gVt").Select(letter => GetVariant(letter.AsText(), gameType))],
            PlayingSubVariants = [.. json.Array("gSVt").Select(letter => GetSubVariant(letter.AsText()))],
            SpecialOnly = json.Flag("iSl"),
            MinBuyIn = json.Int("min"),
            MaxBuyIn = json.Int("max"),
        };
    }
}
