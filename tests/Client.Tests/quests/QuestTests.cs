using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;

namespace Client.Tests;

public sealed class QuestTests : IDisposable
{
    private const string Reward = """{"gILt":[{"gTe":"C","quy":5}]}""";
    private const string Rewards = $"[{Reward},{Reward},{Reward}]";
    private const string Quest = $$"""
        {"qId":3,"qCTe":"E","nSs":3,"cSDa":{"cSNm":2,"cDp":7,"tDp":20},"cMDa":{"fAr":2.7},"gLt":{{Rewards}},"mGLt":{{Rewards}},"sGLt":{{Rewards}},"tIDs":["5",6],"sDTs":[5000000000]}
        """;

    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    private static CardGamesModelParser Parser => CardGamesCommManager.Parser;

    [Fact]
    public void TheStageBeingPlayedIsOneOfTheStages()
    {
        var quest = Parser.ParseQuestsData(JsonNode.Parse($"[{Quest}]")).Quests.Single();
        Assert.Equal([1, 2, 3], quest.Stages.Select(stage => stage.CurrentStageNum));
        Assert.Same(quest.CurrentStageData, quest.Stages[1]);
        Assert.Equal((7, "coins 5"), (quest.Stages[1].CurrentQuestPoints, quest.Stages[1].ImsGoodsList!.Describe()));
        Assert.Equal((QuestVersion.Original, "5 6", 5_000_000_000), (quest.QuestVersion, quest.TableIds.Join(" "), quest.StagesTargetDPs[0]));
        ModelManager.Instance.SetQuests(new([quest]));
        Assert.Equal(2, Assert.Single(Parser.ParseQuestForGame(JsonNode.Parse("""{"qDADa":[{"bCt":1}]}"""))).Momentum);
    }

    [Theory]
    [InlineData("", -1)]
    [InlineData("\"cSNm\":7,", 6)]
    public void AQuestWithoutACurrentStageStandsBeforeItsFirst(string named, int index)
    {
        var quests = Parser.ParseQuestsData(JsonNode.Parse($"[{Quest.Replace("\"cSNm\":2,", named)},{Quest}]")).Quests;
        Assert.Equal((2, index, 1, 0), (quests.Count, quests[0].CurrStageIndex, quests[0].CurrentStageData.CurrentStageNum, quests[0].CurrentStageData.StageProgressPercent));
    }

    [Theory]
    [InlineData("\"nSs\":4")]
    [InlineData("\"nSs\":3,\"nSs\":3")]
    [InlineData("\"nSs\":3,\"cQSDa\":7")]
    public void AnUnreadableQuestEndsTheList(string damaged)
    {
        var broken = Quest.Replace("\"nSs\":3", damaged);
        Assert.Single(Parser.ParseQuestsData(JsonNode.Parse($"[{Quest},{broken},{Quest}]")).Quests);
        Assert.StartsWith("Cannot parse quests data: ", Assert.Single(run.Host.TakeErrors()).Text);
    }

    [Fact]
    public void AMatchWithoutAQuestHasNoStage()
    {
        Assert.Equal((0, null), (Parser.ParseEndGameQuestData(null).QuestID, Parser.ParseEndGameQuestData(JsonNode.Parse("""{"tBe":5}""")).StageData));
        var data = Parser.ParseEndGameQuestData(JsonNode.Parse($$"""{"qId":3,"tBe":5000000000,"gLt":[{{Reward}}]}"""));
        Assert.Equal((5_000_000_000, "coins 5"), (data.NewBalance, data.IMSGoodsList!.Describe()));
    }

    [Fact]
    public void AnOpenedChestBringsTheBarUpToDate()
    {
        var topical = new Topical { PossibleLootBoxes = [new() { BundleAddr = "a" }, new() { BundleAddr = "b" }], TopicalProgressBarBalance = 4 };
        Parser.ParseTopicalProgressData(JsonNode.Parse("""{"sAId":2,"pBe":9,"tPCs":[{"cOId":3,"cSTs":"C"},{"cOId":1,"cSTs":"I"}]}"""), topical);
        Parser.ParseTopicalProgressData(JsonNode.Parse("""{"sAId":2,"pBe":1,"tPCs":[]}"""), topical);
        Assert.Equal(("b", 9), (topical.ActiveLootBox!.BundleAddr, topical.TopicalProgressBarBalance));
        Assert.Equal(["1 Progress", "3 Completed"], topical.ProgressCheckpoints.Select(checkpoint => $"{checkpoint.ID} {checkpoint.Status}"));
        Assert.Throws<JsonException>(() => Parser.ParseTopicalProgressData(JsonNode.Parse("""{"sAId":3}"""), topical));
        Assert.Throws<JsonException>(() => Parser.ParseTopicalProgressData(JsonNode.Parse("""{"sAId":1,"iBe":5,"tPCs":[7]}"""), topical));
        Assert.Equal(("b", 0), (topical.ActiveLootBox.BundleAddr, topical.TopicalPoints));
    }
}
