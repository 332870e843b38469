using cardGames.models;
using common;
using Engine;

namespace cardGames.views;

/// <summary>An ad-hoc mission in a message: its countdown, a layout for each number of challenges, and the look of one that has expired.</summary>
public sealed class AdHocMissionViewPopup : AdHocMissionView
{
    private AdHocMissionPopupController? controller;
    private AdHocMissionChallengesViewManager? manager;

    public Node? ChallengesContainer;
    public Node? MissionExpired;
    public Node? AdditionalCoinsHeader;
    public Text? AdditionalCoinsHeaderText;

    /// <summary>The parts "1_Challenge", "2_Challenges" and so on, as far as the template has them.</summary>
    public List<ChallengesContainerView> ChallengesContainerViewList { get; } = [];

    private AdHocMissionChallengesViewManager Manager => manager ?? throw new InvalidOperationException($"{this} has no layout: call {nameof(Init)} first.");

    /// <returns>False if the template has no valid layout for so many challenges.</returns>
    public bool Init(AdHocMissionPopupController controller, int numChallenges, string additionalCoinsPercentage)
    {
        this.controller = controller;
        if (ChallengesContainerViewList.Count < numChallenges)
            LoggerController.Error("The Ad hoc mission view is receiving more challenges then it set up for");
        if (ChallengesContainerView.Choose(ChallengesContainerViewList, numChallenges) is not { } layout)
            return false;
        manager = new(layout, controller.challengeDisplayType, setLastViewed: true);
        AdditionalCoinsHeader?.Active = additionalCoinsPercentage != "";
        AdditionalCoinsHeaderText?.Content = additionalCoinsPercentage;
        return true;
    }

    public void SetMissionView(Mission mission, PrizeFormat format)
    {
        Manager.SetMissionView(mission, format, showGoods: true);
        if (MissionController.IsMissionFinished(mission.Status))
            timerContainer?.Active = false;
        else
            StartTimer(mission.TimeLeft.Duration());
    }

    public void PlayAnimationIfNeeded(Mission lastViewed, Mission current) => Manager.PlayAnimationIfNeeded(lastViewed, current);

    public void SetToExpiredView()
    {
        timerContainer?.Active = false;
        ChallengesContainer?.Active = false;
        MissionExpired?.Active = true;
    }

    /// <summary>For templates. Despite its name, true shows the timer.</summary>
    public void HideTimer(bool flag) => timerContainer?.Active = flag;

    /// <summary>Shows or hides the marks on the packages beside this view that count for a purchase mission.</summary>
    public void ResetBCIndicator(bool visible) =>
        Node.Parent?.Find("ItemsHolder")?.Children.Each(item => item.Find("Coins_Goods_Small")?.Find("BCIndicator")?.Active = visible);

    // This is earlier than the start, in which the controller needs the list.
    protected override void OnCreated() => InitializeChallengeContainer();

    protected override void OnTimeIsUp() => controller?.MissionExpired();

    private void InitializeChallengeContainer()
    {
        for (var count = 1; Node.Find(count == 1 ? "1_Challenge" : $"{count}_Challenges")?.Get<ChallengesContainerView>() is { } layout; count++)
            ChallengesContainerViewList.Add(layout);
        LoggerController.Write("At start ChallengesContainerViewList: " + ChallengesContainerViewList.Count);
    }
}
