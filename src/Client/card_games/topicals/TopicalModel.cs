using common;
using common.utils;

namespace cardGames.topicals.models;

/// <summary>A timed event that follows a plan: what it is, which matches count, and how far the player has come.</summary>
public sealed class TopicalModel(TopicalPlansData plansData, TopicalInGameConfigurationData inGameConfigurationData, TopicalProgressData progressData)
{
    public TopicalPlansData PlansData => plansData;
    public TopicalInGameConfigurationData InGameConfigurationData => inGameConfigurationData;
    public TopicalProgressData ProgressData { get; private set; } = progressData;

    /// <summary>Always there in the event that the game holds.</summary>
    public TopicalActivityPlanData currentlyActivePlan { get; } = plansData.ActivityPlanData.FirstOrDefault()!;
    public TopicalInGameSingleConfigData? inGameSingleConfigData { get; } = inGameConfigurationData.InGameConfiguration.FirstOrDefault();

    public int TopicalID => currentlyActivePlan.TopicalID;
    public long StartDate => currentlyActivePlan.StartDate;
    public long EndDate => currentlyActivePlan.EndData;
    public bool IsOver => DateUtils.TotalSeconds(EndDate) <= 0;
    public string TopicalThemeBundleAddr => currentlyActivePlan.TopicalThemeBundleAddr;
    public string TopicalPopupBundleAddr => currentlyActivePlan.TopicalPopupBundleAddr;
    public string TableThemeBundlePath => currentlyActivePlan.TableThemeBundlePath;

    /// <summary>The plan's id, under which the device keeps what the table has shown of the points.</summary>
    public int ID => inGameSingleConfigData?.ID ?? 0;

    /// <summary>The first filter that a match fits counts. Without any, no match counts.</summary>
    public IReadOnlyList<TopicalDefilteredData> DefilteredData => inGameSingleConfigData?.DefilteredData ?? [];
    public long TopicalPoints => ProgressData.TopicalPoints;
    public IReadOnlyList<TopicalProgressBarCheckpoint> TopicalProgressBarCheckpoints => ProgressData.TopicalProgressPoints;

    /// <summary>The points tell, since a chest that the running match has reached becomes ready only with the next answer.</summary>
    public bool HasUncollectedPrize =>
        TopicalProgressBarCheckpoints.Any(chest => chest.Threshold <= TopicalPoints && chest.GetParsedState != ProgressBarCheckpointState.Collected);

    public void UpdateProgress(TopicalProgressData newProgress) => ProgressData = newProgress;
}
