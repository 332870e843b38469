/*
 * Reads the piggy bank in two forms: the full state with its goods and price, and the short result
 * that comes with the end of a match. Both return new objects and change no stored piggy bank.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using common.utils;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    /// <summary>Reads the player's piggy bank. Its dates arrive as seconds from now, not as Unix times.</summary>
    public UserPiggyData ParseUserPiggyData(JsonNode? json)
    {
        // Read once because the balance goes both into CoinsBalance and into each goods range
        // below.
        var balance = json.Long("cBe");
        return new(
            state: (PiggyState)json.Int("pSe"),
            endDateInterval: json.Int("eDe"),
            coinsMultiplier: json.Float("cMr"),
            coinsMultiplierStartDateInterval: json.Int("cMSDe"),
            coinsMultiplierEndDateInterval: json.Int("cMEDe"))
        {
            CoinsBalance = balance,
            InitialCoins = json.Long("iCs"),
            Cap = json.Long("cap"),
            CapReminderList = [.. json.Array("cRLt").Arrays().Select(reminders => reminders.Select(JsonExtensions.AsInt).ToList())],
            GoodsRanges = [.. json.Array("pGDt").Select(range => new PiggyGoodsRange(range.Float("mPe"), range.Float("mXPe"), GoodsIn(range, "pGs"), balance))],
            Cost = json.Float("cOt"),
            PackageID = json.Text("pId"),
            ExternalPackageID = json.Text("ePId"),
            PackageMetaData = json.Text("pMDa"),
            PiggyPlanID = json.Int("pPId"),
        };
    }

    /// <summary>
    /// Has its own keys: pCDa and pTCs carry the coins here, not cBe, while pPId and pSe mean the
    /// same as in the full form.
    /// </summary>
    public EndGamePiggyData ParseEndGamePiggyData(JsonNode? json) =>
        new(json.Long("pCDa"), json.Int("pPId"), (PiggyState)json.Int("pSe"), json.Long("pTCs"));
}
