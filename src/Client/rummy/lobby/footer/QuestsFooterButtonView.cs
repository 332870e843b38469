/*
 * Shows the quest button as locked, as running with progress and countdown, or without a quest.
 * SetView rebuilds it when quest data arrives or the footer refreshes, and passes on to ShowQuest
 * or SetToNoQuestView. The latter hands the choice between quest and timed event back to the
 * footer above it, except where it hides the node itself. A click raises an event whose handler
 * ShowQuest attaches.
 */
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common.utils;
using Engine;

namespace rummy.views;

/// <summary>The quest's button. It shares its place in the footer with that of the timed event.</summary>
[Element]
public sealed class QuestsFooterButtonView : Component
{
    private const long CountdownSeconds = 8 * 3600;

    public LobbyButtonFace face = null!;

    public event Action<Quest?>? FirstTimeQuestButtonClicked;

    private static QuestsController Quests => QuestsController.Instance;

    /// <param name="questsList">Is not read: the store has the quests.</param>
    public void SetView(QuestsList? questsList)
    {
        face.Clear();
        if (ModelManager.Instance.GetUser() is not { } user)
        {
            SetToNoQuestView(showComingSoon: true, user: null);
            return;
        }
        var isLocked = user.GetLevel() < Quests.MinQuestsLevel;
        if (isLocked)
            face.ShowLock(LobbyButtonFace.LevelText(Quests.MinQuestsLevel));
        if (!isLocked && Quests.GetActiveQuest() is { } quest && Quests.IsQuestImsDataValid())
            ShowQuest(quest);
        else
            SetToNoQuestView(showComingSoon: false, user);
    }

    public void SetToNoQuestView(bool showComingSoon, User? user)
    {
        face.StopCountdown();
        face.HideProgress();
        face.ShowCount(0);
        face.newIndicationImage.Active = false;
        var level = user?.GetLevel();
        // With limits of 8 and 17, a player at level 12 gets the lock for 17 in place of the
        // coming-soon picture. A missing user leaves level null, which makes the comparisons
        // false.
        var waitsForSecondQuest = level >= Quests.MinQuestsLevel && level < Quests.MinSecondQuestsLevel;
        if (waitsForSecondQuest)
            face.ShowLock(LobbyButtonFace.LevelText(Quests.MinSecondQuestsLevel));
        face.comingSoonImage.Active = showComingSoon && !waitsForSecondQuest;
        if (showComingSoon && level >= Quests.MinSecondQuestsLevel)
            Node.Active = false;
        else
            Node.GetAbove<LobbyFooterView>()?.SetQuestOrTopicalButton();
    }

    public void QuestEnded() => SetToNoQuestView(showComingSoon: true, ModelManager.Instance.GetUser());

    public void Btn_QuestsClicked()
    {
        face.newIndicationImage.Active = false;
        Host.Raise(FirstTimeQuestButtonClicked, Quests.GetActiveQuest());
        // Taken off after the click, so further clicks don't reach it until ShowQuest fills the
        // button again.
        FirstTimeQuestButtonClicked -= Quests.FirstTimeQuestClicked;
        Quests.FooterButtonClicked();
    }

    // The footer may hide this button before it starts, and it must still hear of a quest that comes later.
    protected override void OnCreated()
    {
        var quests = Quests;
        quests.OnQuestsDataReceived += SetView;
        AtEnd(() => quests.OnQuestsDataReceived -= SetView);
    }

    protected override void OnStarted() => SetView(null);

    private void ShowQuest(Quest quest)
    {
        face.buttonRegIcon.Art = Quests.GetQuestBoostIcon_Footer(quest.QuestId);
        // A stage at 40 percent gives a bar of .4 with the text 40%; below 1 there is no bar.
        if (quest.CurrentStageData.StageProgressPercent is >= 1 and var percent)
            face.ShowProgress(percent / 100f, $"{percent}%");
        // Prizes that wait outlast the quest.
        if (quest.StagesToCollect == 0 && DateUtils.TotalSeconds(quest.EndDate) is < CountdownSeconds and var secondsLeft)
            face.StartCountdown(secondsLeft, " ", QuestEnded);
        face.ShowCount(quest.StagesToCollect);
        face.newIndicationImage.Active = Quests.CheckIfQuestIsNew(quest);
        // Removing before adding keeps a single subscription however often the view is rebuilt;
        // removing a handler that isn't there does nothing.
        FirstTimeQuestButtonClicked -= Quests.FirstTimeQuestClicked;
        FirstTimeQuestButtonClicked += Quests.FirstTimeQuestClicked;
    }
}
