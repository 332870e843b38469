using common.models;

namespace common.controllers.achievementadaptors;

/// <summary>Reports an achievement in the way of one platform.</summary>
public interface AchievementsAdaptor
{
    void UpdateAchievement(Achievement ac);
}

public abstract class GameCenterAchievementsAdaptor(Func<Achievement, string> idOf) : AchievementsAdaptor
{
    public void UpdateAchievement(Achievement ac)
    {
        if (ac.Total != 0)
            GameCentersManager.instance.UpdateAchievementProgress(idOf(ac), ac.Counter * 100.0 / ac.Total);
    }
}

public sealed class AndroidAchievementsAdaptor() : GameCenterAchievementsAdaptor(ac => ac.Google_id);

public sealed class iOSAchievementsAdaptor() : GameCenterAchievementsAdaptor(ac => ac.Apple_id);

public sealed class EditorAchievementsAdaptor : AchievementsAdaptor
{
    public void UpdateAchievement(Achievement ac) => LoggerController.Write("Achievement updated in Editor " + ac.Name);
}

/// <summary>The social network has no achievements.</summary>
public sealed class FBAchievementsAdaptor : AchievementsAdaptor
{
    public void UpdateAchievement(Achievement ac) { }
}
