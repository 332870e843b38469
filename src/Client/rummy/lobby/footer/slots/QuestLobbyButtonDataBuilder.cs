using cardGames.quests;
using cardGames.quests.models;
using common.utils;

namespace rummy.views;

public sealed class QuestLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    private const long CountdownSeconds = 48 * 3600;

    public override MetaType metaType => MetaType.Quests;

    private static QuestsController Quests => QuestsController.Instance;

    public static void SetMomentum(Momentum momentum, GenericLobbyButtonData buttonData)
    {
        buttonData.ShouldShowMomentum = true;
        buttonData.MomentumText = $"x{(int)momentum.Factor}";
        buttonData.MomentumFactor = momentum.Factor;
        buttonData.TimeLeftMomemntumGetterFunc = () => DateUtils.TotalSeconds(momentum.EndDate) + 1;
    }

    protected override void OnCreated()
    {
        var quests = Quests;
        quests.OnQuestsDataReceived += UpdatedDataArrived;
        quests.OnEndGameQuestUpdated += UpdatedDataArrived;
        AtEnd(() =>
        {
            quests.OnQuestsDataReceived -= UpdatedDataArrived;
            quests.OnEndGameQuestUpdated -= UpdatedDataArrived;
        });
    }

    protected override bool Fill(GenericLobbyButtonData data)
    {
        if (Quests.GetActiveQuest() is not { } quest)
            return false;
        data.BottomText = "Quests";
        data.IconDeltaSize = DELTA_SIZE;
        data.ButtonIcon = Quests.GetQuestBoostIcon_Footer(quest.QuestId);
        if (!RunsFrom(Quests.MinQuestsLevel, data))
            return true;
        data.OnclickAction = Quests.FooterButtonClicked;
        SetMomentum(quest.CurrentMomentumData, data);
        var percent = quest.CurrentStageData.StageProgressPercent;
        if (quest.StagesToCollect > 0)
            data.ShouldShowCollect = true;
        else if (DateUtils.TotalSeconds(quest.EndDate) < CountdownSeconds)
            CountDownTo(quest.EndDate, data);
        else
            ShowPercent(data, percent, percent / 100f);
        return true;
    }
}
