using common;
using common.ims.model;
using Engine;

namespace cardGames.views;

/// <summary>The layout for missions of one length: a view for each challenge, and the mission's own prize.</summary>
[Element]
public sealed class ChallengesContainerView : Component
{
    public ChallengeView[] challengesContainer = null!;

    /// <summary>Its animator has the state "CompletedMission".</summary>
    public Node? missionPrizes;

    /// <summary>Shows the layout for so many challenges, and hides the others.</summary>
    /// <param name="layouts">The first is for one challenge, the second for two, and so on.</param>
    /// <returns>Null, with nothing changed, if there is no valid one.</returns>
    public static ChallengesContainerView? Choose(IReadOnlyList<ChallengesContainerView> layouts, int numChallenges)
    {
        if (layouts.ElementAtOrDefault(numChallenges - 1) is not { } chosen || !chosen.IsViewValid(numChallenges))
            return null;
        foreach (var layout in layouts)
            layout.Node.Active = layout == chosen;
        return chosen;
    }

    public ChallengeView GetChallengeView(int index) => challengesContainer[index];

    public void SetMissionGoodsView(IMSGoodsList? goods, PrizeFormat format)
    {
        if (goods != null && missionPrizes != null)
            format.Show(goods, missionPrizes);
    }

    public void PlayMissionPrizeCompleteAnimation() => missionPrizes?.Get<Animator>()?.Play("CompletedMission");

    public void SetAllStampsActive() => Array.ForEach(challengesContainer, view => view.challengeAnimator.Play("Completed"));

    /// <summary>A part that is missing has been reported when the template was opened; this checks what only the mission can show.</summary>
    public bool IsViewValid(int numChallenges)
    {
        if (challengesContainer.Length < numChallenges)
            LoggerController.Error("Challenge view reference is missing in the IMS bundle");
        else if (challengesContainer.Any(view => view.Node.Get<Animator>() == null))
            LoggerController.Error("A reference is missing in the ad-hoc-mission popup challenge view");
        else
            return true;
        return false;
    }
}
