/*
 * Opens the player's profile and the settings through RummyPopupManager, for scenes that build on
 * WardrobeScene. The profile is shown editable and, as at a table, not editable. The settings
 * scene reveals a hidden row, signs in there and then counts wins towards an achievement.
 */
using common;
using common.controllers;
using common.controllers.achievementadaptors;
using common.models;
using Gallery.avatars;
using rummy;

namespace Gallery.profiles;

public sealed class RummyPlayerProfilePopupScene : WardrobeScene
{
    public override void Build(Stage stage)
    {
        var popups = RummyPopupManager.Instance;
        popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true);
        stage.Step("At a table", () => popups.ShowPlayerProfile(AddMode.ShowAndRemove, editable: false));
    }
}

/// <summary>The row of the settings that this platform hides.</summary>
public sealed class GameCenterScene : WardrobeScene
{
    public override void Build(Stage stage)
    {
        var popups = RummyPopupManager.Instance;
        popups.ShowSettingsPopup(AddMode.ShowAndRemove, disable_FB_button: false);
        var settings = popups.GetOpenPopup!.Node;
        // Makes room for the row that is switched on next.
        settings.Height += 108;
        settings.Find("GameCenterRow")!.Active = true;
        // Created once per Build and kept by the step, so its counter grows with each press and
        // the fourth reaches the total.
        var wins = new Achievement(1, 1, "Winner", "Win four matches", coins: 500, AchievementType.Accumulative, total: 4, "", "", google_id: "four-wins");
        stage.Click("GameCenter", "Sign in");
        stage.Step("A win", () =>
        {
            wins.IncCounter(1);
            new AndroidAchievementsAdaptor().UpdateAchievement(wins);
        });
        stage.Step("Achievements", GameCentersManager.instance.ShowNativeAchievementsScreen);
    }
}
