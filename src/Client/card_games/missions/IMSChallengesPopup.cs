using cardGames.models;
using common.ims;
using common.ims.views;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>A message that shows the daily mission's active challenge, in those of its parts that the template has.</summary>
public class IMSChallengesPopup : IMSPopup
{
    public void ButtonClicked() => IMSController.Instance.ExecuteAction(Zone);

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        if (ModelManager.Instance.GetMission(Mission.MissionTypes.Standard) is not { } mission || mission.GetActiveChallenge() is not { } challenge)
        {
            CloseButtonClicked();
            return;
        }
        Node.Find("Title").Write(MissionController.Instance.GetTitleFromChallenge(challenge));
        Node.Find("Description").Write(MissionController.Instance.GetDescriptionFromChallenge(challenge));
        Node.Find("Reward").Write(FormatUtils.FormatBalanceWithCoinSprite(challenge.Prize));
        Node.Find("TotalChallenges").Write($"{mission.GetNumChallenges()}");
        if (Node.Find("EndsIn")?.Get<Text>() is { } endsIn)
        {
            Run(MissionTimers.RunTimer(mission.TimeLeft, endsIn));
            Run(this.CountToMissionExpire(mission));
        }
        ShowProgress(challenge);
        MessageClick.OnClick(Node.Find("actionBtn"), ButtonClicked);
    }

    private void ShowProgress(Challenge challenge)
    {
        if (Node.Find("ProgressText") is not { } text)
            return;
        text.Write($"{FormatUtils.FormatBalance(challenge.Progress)}/{FormatUtils.FormatBalance(challenge.TotalProgress)}");
        if (Node.Find("FullProgress") is { } full)
            Node.Find("FillProgress")?.Width = full.Width * challenge.Progress / Math.Max(1, challenge.TotalProgress);
    }
}
