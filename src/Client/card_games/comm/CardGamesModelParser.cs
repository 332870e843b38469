/*
 * Holds what the subclasses share for signing in: copying the common fields into a User or World
 * they pass in, and storing the data needed later. StoreUserCommonData sets the initial world and
 * then keeps a copy of the block through SignInProviders. The subclass supplies the table filter
 * type used by the contest parser.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.comm;
using common.models;
using common.utils;

namespace cardGames.comm;

/// <summary>Reads what belongs to the player's progress outside the matches.</summary>
public abstract partial class CardGamesModelParser : ModelParser
{
    private const string LoginToken = "lTn";

    protected abstract TableFilterData CreateTableFilterdata();

    protected void ParseUserCommonData(User user, JsonNode? json)
    {
        // Prefers uky and falls back to uId when uky is 0.
        user.SetID(json.Int("uky") is var id and not 0 ? id : json.Int("uId"));
        user.SetCoins(CoinBalance.In(json));
        user.SetLevel(json.Int("lel"), json.Int("xTd"), json.Int("xp"), updateView: true);
        user.SetCountry(json.TextOrNull("coy"));
        user.SetMatchHistoryFlag(json.Flag("sGh"));
        user.User_type = (CommonUser.UserType)json.Int("uTe");
        user.SetReferralCode(json.TextOrNull("iNTn"));
        user.SetMAvatar(MAvatarController.Instance.DeserializeAvatarData(json.Member("avr"), isBot: false, level: 0));
        user.Uvs_level = json.Int("uvs");
        user.Activity_level = json.Int("aLl");
        user.Days_from_reg = json.Int("rDs");
        user.Days_From_Last_Login = json.Int("dFLLn");
        user.Account_Status = (CommonUser.AccountStatus)json.Int("aSs");
        user.Total_Deposits = json.Float("tPs2");
        user.AveragePurchases = json.Float("aPs");
        user.NumberofPurchases = json.Int("nOPs");
        user.ActivityDays = json.Int("aDs");
    }

    protected static void StoreUserCommonData(JsonNode? json)
    {
        ModelManager.Instance.InitialWorldId = json.TextOrNull("iWd");
        KeepForReconnecting(json);
    }

    protected static void ParseWorldCommonData(World world, JsonNode? json)
    {
        world.SetId(json.TextOrNull("wId"));
        world.SetName(json.TextOrNull("wNe"));
    }

    /// <summary>
    /// Data that is missing or no object is kept as an empty object. The token is removed from a
    /// deep copy, since removing it from the block would take it from later readers.
    /// </summary>
    private static void KeepForReconnecting(JsonNode? json)
    {
        // The game layer still reads the token from the block itself.
        var kept = json?.DeepClone() as JsonObject ?? [];
        kept.Remove(LoginToken);
        SignInProviders.KeepPlayer(kept);
    }
}
