/*
 * Lets a tester choose a quest and one of its stages, and sends that stage to the controller.
 * ShowQuest keeps currentQuest and the list of stages in step with the chosen quest.
 */
using cardGames.models;
using cardGames.quests.models;
using Engine;

namespace cardGames.views.popups;

/// <summary>Moves quests on.</summary>
public sealed class QAAdminPanelPopup_Quests : QAAdminPanelTab
{
    private Quest? currentQuest;

    public DropDown questSelectDropDown = null!;
    public DropDown questStageToProgressDropDown = null!;

    private static List<Quest> Quests => ModelManager.Instance.GetQuestsList()?.Quests ?? [];

    public void ResetAllQuests_Clicked()
    {
        Close();
        Admin.ResetAllQuests();
    }

    public void ProgressQuest_Clicked()
    {
        if (currentQuest == null)
            return;
        Close();
        // The stages on offer begin at 1, so the first option, index 0, is sent as stage 1.
        Admin.ProgressStageForQuest(currentQuest.QuestId, questStageToProgressDropDown.Chosen + 1);
    }

    protected override void OnCreated()
    {
        questStageToProgressDropDown.Reacts = false;
        // Fill shows the first quest itself, so the handler is added only afterwards.
        Fill(questSelectDropDown, [.. Quests.Select(quest => $"{quest.QuestId} | {quest.QuestName}")], ShowQuest);
        questSelectDropDown.Changed += ShowQuest;
    }

    private void ShowQuest(int _)
    {
        // Without quests IdOf gives null, no quest matches, and the list of stages becomes empty
        // and switched off.
        currentQuest = Quests.Find(quest => quest.QuestId == IdOf(questSelectDropDown));
        Fill(questStageToProgressDropDown, [.. Enumerable.Range(1, currentQuest?.NumStages ?? 0).Select(stage => $"{stage}")]);
    }
}
