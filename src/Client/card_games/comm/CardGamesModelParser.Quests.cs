/*
 * Reads quests, their stages and momentum, the lobby's boost data and what a match changes or
 * awards. ParseQuestsData calls ParseQuest for each entry, which fills the plain fields first and
 * then lets AddStages join the current stage with the three reward lists. AddStages throws when
 * the rewards do not fit the stages, and ParseQuestsData catches that and ends its list. Unknown
 * letters are milder: they are logged and become an Unknown value. ParseQuestForGame also depends
 * on the active quest held by QuestsController.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.ims.model;
using common.models;
using common.utils;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    /// <summary>A quest that can't be read ends the list: the next one must not pass for the quest being played.</summary>
    public QuestsList ParseQuestsData(JsonNode? quests)
    {
        // Created outside the try so that the quests read before an error are still returned: if
        // the second of three fails, the list holds the first alone.
        var list = new QuestsList([]);
        try
        {
            foreach (var quest in quests.Elements())
                list.Quests.Add(ParseQuest(quest));
        }
        catch (Exception error)
        {
            LoggerController.Error("Cannot parse quests data: " + error.Message);
        }
        return list;
    }

    public Quest ParseQuest(JsonNode? json)
    {
        // Table ids and stage targets come as text and are converted one by one, so "12" becomes
        // 12.
        var quest = new Quest
        {
            QuestId = json.Int("qId"),
            QuestName = json.Text("rDn"),
            State = (QuestState)json.Int("sTe"),
            QuestVersion = GetQuestVersion(json.TextOrNull("qCTe")),
            StartDate = json.Long("sDe"),
            EndDate = json.Long("eDe"),
            NumStages = json.Int("nSs"),
            RewardId = json.Int("rId"),
            CurrentMomentumData = ParseMomentum(json.Member("cMDa")),
            CompletedStages = GetCompletedStages(json.Member("cQSDa")),
            TableFilterData = ParseTableFilterData(json.Member("dFr")),
            TableIds = [.. json.Array("tIDs").Select(id => (id.AsText() ?? "").ToInt())],
            StagesTargetDPs = [.. json.Array("sDTs").Select(points => (points.AsText() ?? "").ToLong())],
            QuestBoostDefilterList = ParseQuestsLobbyDefilter(json.Member("uIGQDa")),
            QuestBoostAssetBundle = json.TextOrNull("qTBPh"),
            QuestDynamicTableGraphicLink = json is JsonObject members && members.ContainsKey("qTTPh") ? json.TextOrNull("qTTPh") : "",
        };
        // Runs after the initializer because it relies on NumStages and QuestName.
        AddStages(quest, json, ParseQuestStage(json.Member("cSDa")));
        return quest;
    }

    /// <summary>
    /// Describes the stage being played. The coins from cSNp are provisional within ParseQuest:
    /// AddStages replaces ImsGoodsList when it places this stage among the others.
    /// </summary>
    public QuestStage ParseQuestStage(JsonNode? json) => new()
    {
        CurrentStageNum = json.Int("cSNm"),
        CurrentQuestPoints = json.Long("cDp"),
        StartQuestPoints = json.Long("sDp"),
        TargetQuestPoints = json.Long("tDp"),
        ImsGoodsList = new() { Coins = [json.Long("cSNp")] },
        UVSLevels = [.. json.Array("uVSl").Select(level => (long)level.AsDouble())],
    };

    public Momentum ParseMomentum(JsonNode? json) => new()
    {
        CurrentMomentumStageNum = json.Int("cMSNm"),
        CurrentMomentumQuestPoints = json.Int("cMDp"),
        StartMomentumQuestPoints = json.Int("sMDp"),
        TargetMomentumQuestPoints = json.Int("tMDp"),
        EndDate = json.Long("eDe"),
        Factor = json.Member("fAr").AsDouble(),
        NextMomentumStageFactor = json.Member("nMSr").AsDouble(),
    };

    public List<CompletedQuestStage> GetCompletedStages(JsonNode? stages)
    {
        // Missing and empty data both end here, so callers get an empty list and never null.
        if (stages.Elements() is not { Count: > 0 } completed)
        {
            LoggerController.Write("quest No Completed stages");
            return [];
        }
        LoggerController.Write("quest Completed stages: " + completed.ToJsonString());
        return [.. completed.Select(stage => new CompletedQuestStage(stage.Int("sId"), stage.Int("sNm"), GetCompletedQuestStageState(stage.TextOrNull("sTe"))))];
    }

    public static QuestVersion GetQuestVersion(string? letter) => letter switch
    {
        "E" => QuestVersion.Original,
        "I" => QuestVersion.Boost,
        _ => Unknown(QuestVersion.Unknown, "Unknown quest version"),
    };

    public static QuestStageState GetCompletedQuestStageState(string? letter) => letter switch
    {
        "C" => QuestStageState.Completed,
        "A" => QuestStageState.Awarded,
        _ => Unknown(QuestStageState.Unknown, "Unknown quest stage"),
    };

    public List<QuestLobbyDefilterData> ParseQuestsLobbyDefilter(JsonNode? entries) => [.. entries.Elements().Select(entry => new QuestLobbyDefilterData(
        ParseTableFilterData(entry.Member("dFr")),
        new(entry.Member("bgDt").Int("bId"), entry.Member("bgDt").Int("qty"))))];

    /// <summary>
    /// A quest id of 0 stands for no quest in this match and gives an empty result without reading
    /// the rest.
    /// </summary>
    public EndGameQuestData ParseEndGameQuestData(JsonNode? json)
    {
        if (json.Int("qId") == 0)
            return new();
        var stage = json.Member("sDa");
        return new()
        {
            QuestID = json.Int("qId"),
            CoinsDelta = json.Int("cDa"),
            NewBalance = CoinBalance.In(json, "tBe"),
            State = (QuestState)json.Int("sTe"),
            Status = json.TextOrNull("sts"),
            StageData = new(stage.Long("cDp"), stage.Long("sDp"), stage.Long("tDp"), stage.Int("cSNm")),
            Momentum = ParseMomentum(json.Member("mDa")),
            CompletedStages = GetCompletedStages(json.Member("cQSDa")),
            IMSGoodsList = ParseGoodsList(json.Array("gLt").FirstOrDefault().Array("gILt")),
        };
    }

    /// <summary>What a boost quest gives during a match.</summary>
    public List<QuestBoostAward> ParseQuestForGame(JsonNode? json)
    {
        if (QuestsController.Instance.GetActiveQuest() is not { } quest)
            return [];
        // Awards are paid by whole factors.
        var momentum = (int)quest.CurrentMomentumData.Factor;
        // The cast above cuts the fraction off, so a factor of 2.9 counts as 2; the awards of one
        // call share that same factor.
        return [.. json.Array("qDADa").Select(award => new QuestBoostAward(
            award.Int("qId"), award.Int("tNm"), award.Int("bId"), award.Int("bCt"), award.Int("dPs"), momentum))];
    }

    /// <summary>
    /// Builds one stage per number from 1 to NumStages, taking its rewards from the same position
    /// in the three lists. All checks come before the first change to the quest.
    /// </summary>
    private void AddStages(Quest quest, JsonNode? json, QuestStage current)
    {
        // ToList runs the query at once; an entry without a gILt array therefore throws here and
        // not halfway through the stages.
        var whole = json.Array("gLt").Select(entry => ParseGoodsList(entry.Member("gILt") as JsonArray
            ?? throw new JsonException($"A stage of the quest '{quest.QuestName}' has no rewards in 'gLt'."))).ToList();
        var main = GoodsOfEach(json.Array("mGLt"));
        var secondary = GoodsOfEach(json.Array("sGLt"));
        // The shortest list decides: 5 stages with 5, 5 and 4 rewards throw, while surplus rewards
        // are ignored.
        if (Math.Min(whole.Count, Math.Min(main.Count, secondary.Count)) < quest.NumStages)
            throw new JsonException($"The quest '{quest.QuestName}' has {quest.NumStages} stages, but {whole.Count}, {main.Count} and {secondary.Count} rewards for them.");
        if (quest.NumStages < 1)
            throw new JsonException($"The quest '{quest.QuestName}' has no stages.");
        // Stage numbers start at 1 and indexes at 0, so stage 3 has index 2.
        quest.CurrStageIndex = current.CurrentStageNum - 1;
        for (var i = 0; i < quest.NumStages; i++)
        {
            // The current stage keeps its points; the others are new and carry only a number and
            // their rewards.
            var stage = i == quest.CurrStageIndex ? current : new() { CurrentStageNum = i + 1 };
            (stage.ImsGoodsList, stage.MainImsGoodsList, stage.SecondaryImsGoodsList) = (whole[i], main[i], secondary[i]);
            quest.Stages.Add(stage);
        }
    }

    private List<IMSGoodsList> GoodsOfEach(JsonArray entries) => [.. entries.Select(entry => ParseGoodsList(entry.Array("gILt")))];

    /// <summary>
    /// Lets a switch arm log an error and still yield a value, which a plain statement could not do
    /// there.
    /// </summary>
    private static T Unknown<T>(T value, string text)
    {
        LoggerController.Error(text);
        return value;
    }
}
