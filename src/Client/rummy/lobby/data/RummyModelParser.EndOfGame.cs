/*
 * Reads the extra data that comes with the start and the end of a match, such as payouts,
 * balances, a new level, missions, offers and the mini leaderboard. ParseEndGameExtraData works in
 * two stages: it parses all parts first, and only then announces the level, hands on the offers
 * and stores the leaderboard. The data of the start arrives as packed text, which HandleContests
 * and GetVoucherID unpack and read as JSON. Both the start and the end use the same leaderboard
 * code, which fills a contest found by its id in ContestsLists.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using common;
using common.comm;
using common.controllers.purchase;
using common.ims;
using common.models;
using common.utils;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

public sealed partial class RummyModelParser
{
    /// <summary>
    /// Counted in buy-ins. The text that ReportStrangeBalance sends spells out the same 4.
    /// </summary>
    private const int EntriesOfABadLoss = 4;

    /// <summary>
    /// Holds a leaderboard that has been read but not yet stored, so that damaged data can still
    /// fail without touching the contest.
    /// </summary>
    private sealed record MiniLeaderboard(Contest Contest, List<ContestPlayer> Rows, List<ContestPlayer> TopThree);

    /// <summary>Raised with the new level.</summary>
    public event Action<int>? LevelUp;

    /// <summary>Between the rounds of a match there is nothing in it. If damaged data raises an error, nothing has been stored or announced.</summary>
    public EndGameExtraData ParseEndGameExtraData(JsonNode? json)
    {
        LoggerController.Write(json == null
            ? "end game extra data was empty. this can happen between rounds when game does not end."
            : "end game extra data: " + json.ToJsonString());
        // Runs before the parsing, so a strange balance is reported even if a later part can't be
        // read.
        ReportStrangeBalance(json);
        var level = json.Has("lUp") ? ParseLevelData(json.Member("lUp")) : null;
        var goods = ParseGoodsList(json.Array("rGs"));
        var missions = json.Has("chs") ? ParseMissionUpdate(json.Member("chs")) : null;
        var messages = json.Member("ims") as JsonObject;
        var cashier = ParseCashier(messages.Member("bPe"));
        // With the switch for fake data on, only the leaderboard comes from the samples; the rest
        // is still read from the answer.
        var contests = RummyCommManager.Instance.m_contestsFakeData ? ContestSamples.EndOfGame : json;
        var leaderboard = ParseMiniLeaderboard(contests.Array("mLBs").FirstOrDefault(), "Response endgame contest data: ");
        // Listed goods win over 'cGs': with any entry in 'rGs' the payout is goods.CoinsValue,
        // even if that is 0. A missing 'xp' becomes NoBalance, so that it can be told from a
        // balance of 0.
        var data = new RummyEndGameExtraData
        {
            ImsgoodsList = goods,
            CoinsPayout = json.Array("rGs").Count > 0 ? goods.CoinsValue : json.Long("cGs"),
            XpPayout = json.Long("xPt"),
            NewCoinsBalance = CoinBalance.FindIn(json),
            NewXpBalance = json.Has("xp") ? json.Long("xp") : EndGameExtraData.NoBalance,
            AdditionalPayout = json.Long("c4PPt"),
            LevelData = level,
            MissionUpdate = missions,
            Cashier = cashier,
            IsPenaltyGreaterThanBalance = json.Flag("mRe") || json.Flag("pSMRe"),
            QuitMultiplier = json.Float("pSFMr"),
            KavrelsTotalLoss = json.Long("pSTLs"),
        };
        // Announcing and storing start here and must stay below the parsing, or damaged data could
        // leave half of it done.
        if (level != null)
            AnnounceLevel(level.level);
        if (missions != null)
            CardGamesNotificator.Instance.SetUserMissionTags();
        TakeOffers(messages, cashier);
        data.Contest = StoreMiniLeaderboard(leaderboard);
        return data;
    }

    public LevelData ParseLevelData(JsonNode? json)
    {
        var data = new LevelData { level = json.Int("lel"), xpThreshold = json.Int("xTd") };
        // Without 'bAd' levelBonus keeps its default, so a new level may come without a bonus.
        if (json.Has("bAd"))
            data.levelBonus = BonusModelParser.ParseBonusAwarded(json.Member("bAd"));
        return data;
    }

    /// <summary>Reads the leaderboard that comes with the start of a match, as a packed text.</summary>
    /// <returns>None when the player takes part in no such contest.</returns>
    public Contest? HandleContests(string packed)
    {
        // Having no contest shows in two ways, as an empty text or as the word null, and neither
        // is logged as an error.
        if (Unpack(packed, "contests data: ") is not { } text || text.Trim() == "null")
            return null;
        // An empty 'mLBs' array is valid too and gives null quietly; only a missing or wrongly
        // typed one reaches the error below.
        if (ReadStart(text).Member("mLBs") is JsonArray leaderboards)
            return StoreMiniLeaderboard(ParseMiniLeaderboard(leaderboards.FirstOrDefault(), "Response startSingleMatch contest data: "));
        LoggerController.Error("leaderboard data expected but it seems corrupted or missing. " + text);
        return null;
    }

    /// <summary>The voucher that has paid for the match.</summary>
    public string? GetVoucherID(string packed) => Unpack(packed, "vouchers data: ") is { } text ? ReadStart(text).TextOrNull("vId") : null;

    /// <summary>
    /// Compares with the level of the stored user, which isn't changed here. At level 7 an answer
    /// with 7 or less does nothing, and one with 8 first tells the contests and then the listeners
    /// of LevelUp. Without a stored user nothing is announced.
    /// </summary>
    private void AnnounceLevel(int level)
    {
        if (ModelManager.Instance.GetUser() is { } user && user.GetLevel() < level)
        {
            ContestsController.Instance.HandleLevelUp();
            Engine.Host.Current.Raise(LevelUp, level);
        }
    }

    /// <summary>After a match the player may see other messages and another shop.</summary>
    private static void TakeOffers(JsonObject? messages, Cashier? cashier)
    {
        if (messages != null)
        {
            LoggerController.Write("IMS JSON END GAME: " + messages.ToJsonString());
            IMSController.Instance.ParseIMSData(messages, fireChangeEvent: true);
        }
        // Also called when no messages came, and the cashier may then be null.
        PurchaseController.Instance.UpdatePurchaser(cashier);
    }

    /// <summary>
    /// Turns an empty text into null, so that callers can test for data and take it in one pattern.
    /// </summary>
    private static string? Unpack(string packed, string logText)
    {
        var text = FormatUtils.UnpackExtraData(packed);
        if (text == "")
            return null;
        LoggerController.Write(logText + text);
        return text;
    }

    /// <summary>
    /// Damaged text and valid JSON of another kind, such as an array, both become null, so a
    /// JsonException doesn't reach the start of the match.
    /// </summary>
    private static JsonObject? ReadStart(string text)
    {
        try
        {
            return JsonUtils.Parse(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <returns>Null when the player takes part in no such contest.</returns>
    private MiniLeaderboard? ParseMiniLeaderboard(JsonNode? json, string logText)
    {
        if (json == null)
            return null;
        LoggerController.Write(logText + json.ToJsonString());
        var contest = ModelManager.Instance.ContestsLists.GetContestByID(json.Int("ctId"));
        // A contest that isn't in the lists is passed over, since its rows would have nowhere to
        // go.
        return contest == null ? null : new(contest, ParseContestPlayers(json, "pLs"), ParseContestPlayers(json, "tOp3"));
    }

    /// <summary>
    /// Replaces both lists as a whole, so no rows of an earlier leaderboard stay behind.
    /// </summary>
    private static Contest? StoreMiniLeaderboard(MiniLeaderboard? leaderboard)
    {
        if (leaderboard == null)
            return null;
        leaderboard.Contest.Contest_players_mini_leaderboard_rank = leaderboard.Rows;
        leaderboard.Contest.Contest_players_mini_leaderboard_top3 = leaderboard.TopThree;
        return leaderboard.Contest;
    }

    /// <summary>Coins that vanish are worth a look at the log.</summary>
    private static void ReportStrangeBalance(JsonNode? json)
    {
        var game = GameController.Instance;
        // This switch silences both reports, the one for a missing balance as well.
        if (game.dont_report_if_balance_is_zero)
            return;
        var store = ModelManager.Instance;
        // Sends one report at most. A balance of 0 counts as strange only if the round didn't end
        // by the wall or a disconnection, a match is active and the last known coins were at least
        // four buy-ins: with a buy-in of 500, from 2000 on. The cast to long keeps the product
        // from overflowing an int.
        if (!json.Has("cBe"))
            LoggerController.Instance.SendLogDataToServer("noBalanceDataAtEndGame", "game ended and end game extra data did not have the key 'cBe'", true);
        else if (json.Long("cBe") == 0 && !game.RoundEndedByHittingTheWallOrOnDisconnection
            && store.GetActiveMatch()?.Match is { } match && store.LastProgress?.Coins >= (long)match.Buy_in * EntriesOfABadLoss)
            LoggerController.Instance.SendLogDataToServer("susLosingPants", "game ended and the player lost at least 4 times the buy-in and left with 0 coins", true);
    }
}
