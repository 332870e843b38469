/*
 * Sends the mini-game's requests to its server as JSON and passes on what comes back.
 * GetActivePlans writes the plan into MiniGameModel and goes on to GetUserPlanProgress for the
 * lobby plan; progress ends in Controller.TakeProgress, a move in Controller.OnPlayerAction. These
 * three methods note player and login before they send, because both can change during the wait,
 * and then let Succeeds read the answer or report why not. The counter moves links UserPlay with
 * GetUserPlanProgress, so that an old answer can't undo a newer move. Cheats go through Cheat,
 * which logs a failure without reporting it to the comms adapter.
 */
using System.Text.Json.Nodes;
using common.comm;
using common.models;
using common.utils;
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Goods.Parsing;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.VelmoraRestNetworking;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>Talks to the mini-game's server by web requests.</summary>
public sealed class MiniGameRestImpl(string baseUrl) : IMiniGameComm
{
    private const string GetActivePlanCommand = "getActivePlan";
    private const string GetUserPlanProgressCommand = "getUserPlanProgress";
    private const string PlayCommand = "play";
    private const string AwardGemsCommand = "awardGems";
    private const string AwardTicketsCommand = "awardTickets";
    private const string SkipStagesCommand = "skipStages";
    private const string SkipTiersCommand = "skipTiers";
    private const string PurgeUserPlanCommand = "purgeUserPlan";

    private const string Prefix = "minigame";
    private const string CheatsPrefix = "minigame/cheats";

    /// <summary>In seconds: how long a lost move is sent again. The player waits meanwhile, and not as long as for other claims.</summary>
    private const double LongestMove = 8;
    private const double PauseBetweenMoves = 2;

    /// <summary>
    /// Counts the moves begun through this object. The number itself means nothing:
    /// GetUserPlanProgress compares it before and after its wait to see whether a move was begun
    /// meanwhile.
    /// </summary>
    private int moves;

    public VelmoraRestClient RestClient { get; } = new(baseUrl);

    private static MiniGamesController Controller => MiniGamesController.Instance;

    private static MiniGameModel Model => MiniGameModel.Instance;

    /// <summary>An answer that finds another player belongs to nobody here. Whoever waited for it has gone, so the request counts as done.</summary>
    private static int Player => Controller.GeneralGameAdapter.GetUserData().ID;

    /// <summary>Changes with each login, and also when another device has taken the place of this one.</summary>
    private static string? Login => VelmoraRestClient.LoginToken;

    /// <summary>
    /// The response's own error number gives the text. A response that came without JSON has no
    /// such number and gets the same text as no response.
    /// </summary>
    public static string GetErrorMessage(Response? response) => response?.JsonNode == null
        ? "Velmora MiniGame Server response is null."
        : MiniGameResponseStatuses.ToErrorMessage(RestEnvelope.ErrorNumber(response.JsonNode));

    /// <summary>
    /// True means that nothing is left to do for this request: the plan was read, the server has
    /// none, or the player has changed. For the lobby plan the result is that of the progress
    /// request that follows.
    /// </summary>
    public async Task<bool> GetActivePlans()
    {
        // Taken before the wait. Read afterwards, they would be those of whoever is logged in by
        // then, and the comparisons below would find no difference.
        var (player, login) = (Player, Login);
        var response = await RestClient.SendRequest(GetActivePlanCommand, new JsonObject(), commandPrefix: Prefix);
        if (player != Player)
            return true;
        // A plan that doesn't exist is a proper answer to this question, so it counts as done and
        // isn't reported as an error.
        if (TakesPlanAway(response))
            return true;
        // Carries the path out of the reader below, which runs synchronously and so can't await
        // the picture itself.
        string? icon = null;
        if (!Succeeds(response, login, answer =>
        {
            // Converted before the model is touched: a type that isn't exactly one letter throws
            // here and leaves the former plan's data as they were.
            var plan = ToLetter(answer.Text("tPe"));
            Model.assetBundlePath = answer.Array("bAs")[0].AsText() ?? "";
            // The second entry is the lobby icon. A list with fewer than two entries gives null,
            // and the icon already in the model stays.
            icon = answer.Array("iAs") is [_, var path, ..] ? path.AsText() : null;
            Model.assistantTextPath = answer.Text("lPh");
            Model.StartDate = answer.Long("sDe");
            Model.EndDate = answer.Long("eDe");
            Model.ActivePlan = answer.Int("pId");
            Model.MainCurrencyMaxCapacity = answer.Int("tCp");
            // Set last, so that a key above that can't be read leaves the former plan type in
            // place.
            Model.Plan = (PlanType)plan;
        }))
            return false;
        if (!string.IsNullOrEmpty(icon))
            Model.MiniGameLobbyIcon = await Controller.GetSpriteFromCDN(icon);
        // Asks for progress at once if the plan is the lobby's; for other types the work ends
        // here.
        return Model.Plan != PlanType.Lobby || await GetUserPlanProgress(PlanType.Lobby);
    }

    /// <summary>
    /// Asks for the player's progress, and asks again as long as moves were begun during the wait.
    /// The object is built whole before the controller gets it, so an unreadable answer changes no
    /// progress.
    /// </summary>
    public async Task<bool> GetUserPlanProgress(PlanType planType)
    {
        // With moves at 4 when asking and 5 when the answer comes, the answer is dropped and the
        // request starts over with 5 as its mark.
        var (player, login, movesBefore) = (Player, Login, moves);
        var response = await RestClient.SendRequest(GetUserPlanProgressCommand, new JsonObject { ["pTe"] = Letter(planType) }, commandPrefix: Prefix);
        if (player != Player)
            return true;
        // The result isn't needed here. A missing plan is cleared from the model, and the refusal
        // still reaches Succeeds, which makes this request fail.
        TakesPlanAway(response);
        // The player has gone on meanwhile, and this answer would set him back.
        if (moves != movesBefore)
            return await GetUserPlanProgress(planType);
        MiniGameProgress? progress = null;
        if (!Succeeds(response, login, answer => progress = ReadProgress(answer)))
            return false;
        // Succeeds has returned true, so its reader has run to the end and progress is set.
        Controller.TakeProgress(progress!);
        return true;
    }

    /// <summary>
    /// Makes one move and hands the reply to the controller. It tries again only while there is no
    /// response at all; a refusal by the server ends the tries, since the move has then been
    /// answered.
    /// </summary>
    public async Task<bool> UserPlay(PlanType planType, UserAction action)
    {
        var body = new JsonObject { ["pTe"] = Letter(planType), ["aTe"] = ((char)action).ToString() };
        var (player, login) = (Player, Login);
        // Drawn once for the move and outside Send, so that each try carries the same claim. A
        // number drawn for each try would turn a repeated move into a second one.
        var number = new Dictionary<string, string> { ["claim"] = $"{Host.Current.Random.NextInt64(1, long.MaxValue)}" };
        // Raised before sending: progress asked for earlier is outdated from now on, whether or
        // not this move succeeds.
        moves++;
        var sent = Host.Current.Time.Real;
        var response = await Send();
        // The server may have made the move although its answer got lost. By the number it knows that all tries are one move, and answers
        // each like the first. After another login it would be a new move.
        if (response == null && login == Login)
            response = await Send();
        // The first repeat above comes without a pause, the later ones after 2 seconds each. If
        // each try fails at once, they go out at about 0, 0, 2, 4, 6 and 8 seconds. The limit is
        // checked before the pause, so the last try can start slightly after it.
        while (response == null && login == Login && Host.Current.Time.Real < sent + LongestMove)
        {
            await Ticker.instance.Until(Wait.Seconds(PauseBetweenMoves, Clock.Real));
            // The login can change during the pause. The move is then not sent again, and the loop
            // ends because its condition compares the login too.
            if (login == Login)
                response = await Send();
        }
        if (player != Player)
            return true;
        // The new login has brought what the move has paid, and the progress tells the rest.
        if (login != Login)
            return false;
        // Filled by the reader inside Succeeds, and therefore set whenever that returns true.
        MiniGameActionModel? reply = null;
        if (!Succeeds(response, login, answer => reply = ReadReply(answer)))
            return false;
        Controller.OnPlayerAction(reply!);
        return true;

        Task<Response?> Send() => RestClient.SendRequest(PlayCommand, body, commandPrefix: Prefix, urlParams: number);
    }

    /// <summary>
    /// Closes the game only after success, while the other award and the skips go through
    /// CheatAndClose, which closes it in either case.
    /// </summary>
    public async Task<bool> AwardGemsCheat(PlanType planType, int gemsNumber)
    {
        var isDone = await Cheat(AwardGemsCommand, planType, "qTy", gemsNumber, "Award gems cheat was Unsuccessful");
        if (isDone)
            Controller.CloseMiniGame();
        return isDone;
    }

    public Task<bool> AwardTicketsCheat(PlanType planType, int ticketsNumber) =>
        CheatAndClose(AwardTicketsCommand, planType, "qTy", ticketsNumber, "Award tickets cheat was Unsuccessful");

    public Task<bool> SkipStagesCheat(PlanType planType, int stageId) =>
        CheatAndClose(SkipStagesCommand, planType, "nSI", stageId, "Skip stages cheat was Unsuccessful");

    public Task<bool> SkipTiersCheat(PlanType planType, int tierId) =>
        CheatAndClose(SkipTiersCommand, planType, "nTI", tierId, "Skip tiers cheat was Unsuccessful");

    /// <summary>
    /// The quantity is sent as 0 because Cheat puts one number into each body. The login that
    /// follows doesn't depend on the result.
    /// </summary>
    public async Task<bool> PurgeUserPlanCheat(PlanType planType)
    {
        var isDone = await Cheat(PurgeUserPlanCommand, planType, "qTy", 0, "Purge plan cheat was Unsuccessful");
        Controller.GeneralGameAdapter.Relogin();
        return isDone;
    }

    /// <summary>
    /// The screen is closed even after a failure; the caller learns of that from the result.
    /// </summary>
    private async Task<bool> CheatAndClose(string command, PlanType planType, string key, int value, string failure)
    {
        var isDone = await Cheat(command, planType, key, value, failure);
        Controller.CloseMiniGame();
        return isDone;
    }

    /// <summary>
    /// Puts the plan's letter and one number under the given key into the body: SkipStagesCheat
    /// with stage 12 sends "nSI" as 12. No response and a refusal are treated alike.
    /// </summary>
    private async Task<bool> Cheat(string command, PlanType planType, string key, int value, string failure)
    {
        var response = await RestClient.SendRequest(command, new JsonObject { ["pTe"] = Letter(planType), [key] = value }, commandPrefix: CheatsPrefix);
        if (response is { Success: true })
            return true;
        Host.Current.Log.Error(failure);
        return false;
    }

    /// <summary>
    /// True only for a refusal with the number of PlanDoesNotExist. No response, or one without
    /// JSON, says nothing about the plan and leaves the model alone. The null in ActivePlan is what
    /// MiniGamesController.GiveUp later takes as the sign that the plan has ended.
    /// </summary>
    private static bool TakesPlanAway(Response? response)
    {
        if (response is not { Success: false, JsonNode: { } refusal } || RestEnvelope.ErrorNumber(refusal) != (int)MiniGameResponseStatus.PlanDoesNotExist)
            return false;
        (Model.ActivePlan, Model.Plan) = (null, PlanType.None);
        return true;
    }

    /// <summary>Reads a successful answer; reports a refusal, and an answer that can't be read.</summary>
    /// <param name="login">The token that the request has carried. If it has ended, the next login asks anew for everything, so nothing is wrong.</param>
    private static bool Succeeds(Response? response, string? login, Action<JsonNode> read)
    {
        if (response is not { Success: true, JsonNode: { } answer })
        {
            // Stays silent if the login has changed since sending or the request went out with the
            // invalid token. The caller still gets false.
            if (login != Login || login == RestEnvelope.InvalidToken)
                return false;
            Controller.CommsGameAdapter.OnCommsError(GetErrorMessage(response));
            return false;
        }
        // The reader's own result isn't used, so it returns true merely to fit. What counts is
        // whether it got through without a reading error.
        if (Answers.TryRead(success: true, () => { read(answer); return true; }, out _))
            return true;
        Controller.CommsGameAdapter.OnCommsError("The answer of the Velmora MiniGame Server can't be read.");
        return false;
    }

    /// <summary>
    /// Builds the progress without touching the model. Stage prizes and jackpot become null if
    /// their object is absent, whereas the tier's goods become an empty list.
    /// </summary>
    internal static MiniGameProgress ReadProgress(JsonNode answer) => new()
    {
        PlanId = answer.Int("pId"),
        Plan = (PlanType)ToLetter(answer.Text("pTe")),
        State = answer.Text("sTe"),
        StagesAmount = answer.Int("nSs"),
        MaxStageReached = answer.Int("tMSr"),
        CurrentStage = answer.Int("cSe"),
        SafeStages = ReadNumbers(answer, "sSs"),
        SuperStages = [.. answer.Ints("sUSs")],
        CooldownEndDate = answer.Long("cEn"),
        Tickets = new() { balance = answer.Object("uMb").Long("quy"), entryFeeThreshold = answer.Long("mEFt") },
        Gems = new() { balance = answer.Object("uGb").Long("quy"), entryFeeThreshold = answer.Long("gEFt") },
        Coins = CoinBalance.FindIn(answer),
        ReviveCosts = ReadNumbers(answer, "rCs"),
        RevivesTotal = answer.Int("tRs"),
        NextStage = answer.ObjectOrNull("sPs") is { } prizes ? (ReadGoods(prizes, "gLt"), ReadGoodsLists(prizes, "rmGs")) : null,
        TierGoods = ReadGoods(answer, "uATp"),
        Jackpot = answer.ObjectOrNull("tJp") is { } jackpot ? ReadGoods(jackpot, "jts") : null,
        Assistant = ReadAssistant(answer),
    };

    /// <summary>
    /// Here "uMb" and "uGb" are plain numbers, the new balances; in the progress the same keys hold
    /// objects with the balance inside.
    /// </summary>
    private static MiniGameActionModel ReadReply(JsonNode answer)
    {
        var prizes = answer.ObjectOrNull("sPs");
        return new()
        {
            RevivesLeft = answer.Int("rLt"),
            GameType = answer.Int("gTe"),
            ActionType = (UserAction)ToLetter(answer.Text("aTe")),
            MainCurrency = answer.Long("uMb"),
            SecondaryItemCurrency = answer.Long("uGb"),
            Coins = CoinBalance.FindIn(answer),
            State = answer.Text("sTe"),
            PlanId = answer.Int("pId"),
            TierGoods = ReadGoods(answer, "uATp"),
            WonGoods = ReadGoods(prizes, "gLt"),
            OtherGoods = ReadGoodsLists(prizes, "rmGs"),
            Assistant = ReadAssistant(answer),
        };
    }

    /// <summary>An answer without these numbers is damaged: a run must not lose its revives by it.</summary>
    private static List<int> ReadNumbers(JsonNode answer, string key) =>
        answer.Member(key) is JsonArray ? [.. answer.Ints(key)] : throw new FormatException($"The answer has no '{key}'.");

    /// <summary>
    /// Anything but an array under the key counts as no goods and gives an empty list, unlike
    /// ReadNumbers, which throws.
    /// </summary>
    private static VelmoraGoodsList ReadGoods(JsonNode? from, string key) =>
        from.Member(key) is JsonArray goods ? VelmoraGoodsJsonParser.ParseGoodsList(goods) : new();

    private static List<VelmoraGoodsList> ReadGoodsLists(JsonNode? from, string key) => VelmoraGoodsJsonParser.ParseMultipleGoodsLists(from.Member(key) as JsonArray);

    private static List<MiniGameAssistant> ReadAssistant(JsonNode answer) =>
        [.. answer.Object("aSe").Array("ses").Objects().Select(line => new MiniGameAssistant(line.TextOrNull("sntcId"), line.TextOrNull("oId"), line.TextOrNull("cId")))];

    /// <summary>
    /// The enum's values are character codes, so a cast gives the letter that the server expects.
    /// ToLetter is the way back.
    /// </summary>
    private static string Letter(PlanType planType) => ((char)planType).ToString();

    /// <summary>
    /// Accepts exactly one character. An empty text or one of two letters throws, which makes the
    /// whole answer unreadable for Succeeds.
    /// </summary>
    private static char ToLetter(string text) => text is [var letter] ? letter : throw new FormatException($"'{text}' stands where one letter belongs.");
}
