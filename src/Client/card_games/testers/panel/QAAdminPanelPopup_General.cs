/*
 * Passes the figures that testers type to the controller and tries out notifications through
 * NotificationController. Most figures go through CloseAnd, which closes the panel only for a
 * whole number; the balance has its own parsing because it may exceed an int. A small number of
 * games also resets the lessons on the rules. The notification buttons leave the panel open.
 */
using System.Text;
using cardGames.controllers;
using common;
using common.apple;
using Engine;

namespace cardGames.views.popups;

/// <summary>The player's figures, and the notifications.</summary>
public sealed class QAAdminPanelPopup_General : QAAdminPanelTab
{
    /// <summary>So few games begin with lessons.</summary>
    private const int GamesWithLessons = 5;

    public TextField levelInput = null!;
    public TextField balanceInput = null!;
    public TextField gpsInput = null!;
    public TextField uvsInput = null!;
    public TextField gamesPlayedInput = null!;
    public TextField gamesAndLevelInput = null!;
    public TextField nottificationHeaderInput = null!;
    public TextField nottificationBodyInput = null!;

    /// <summary>In minutes.</summary>
    public TextField nottificationTimeInput = null!;

    /// <summary>The day of the notification for new players, from 0.</summary>
    public TextField newUserNotifNumbernput = null!;

    private static NotificationController Notifications => NotificationController.Instance;

    public void SetLevel_Clicked() => CloseAnd(levelInput, Admin.UpdateLevel);

    public void SetBalance_Clicked()
    {
        // An int ends at 2147483647, so the balance is read as a decimal and held to the range of
        // a long, beyond which the cast below would throw. The cast drops a fraction: 12.9 is sent
        // as 12. Which separators are understood depends on the current culture.
        if (!decimal.TryParse(balanceInput.Text, out var coins) || coins is < long.MinValue or > long.MaxValue)
            return;
        Close();
        Admin.SetBalance((long)coins);
    }

    public void UpdateGPS_Clicked() => CloseAnd(gpsInput, Admin.UpdateGPS);

    public void UpdateUVS_Clicked() => CloseAnd(uvsInput, Admin.UpdateUvs);

    public void SetGamesPlayedClicked() => CloseAnd(gamesPlayedInput, games =>
    {
        Admin.UpdateGamesPlayed(games);
        // Runs at once, without waiting for the answer, so the flags are reset even if the server
        // refuses the number of games.
        ResetRulesIfFew(games);
    });

    public void SetGamesAndLevelClicked() => CloseAnd(gamesAndLevelInput, games =>
    {
        Admin.UpdateGamesAndLevel(games);
        ResetRulesIfFew(games);
    });

    public void ResetFTUERules() => QAAdminPanelController.ResetFTUERules();

    public void MakeNewUser_Clicked()
    {
        Close();
        // Both flags are set before the request for a new user goes out. They have no callback;
        // the login comes from SetNewUser alone.
        ServerPlayerStateController.Instance.Set("DailyMission_FTUE_Shown", 0);
        ServerPlayerStateController.Instance.Set(MissionController.SuperUnlockedFlag, 0);
        Admin.SetNewUser();
    }

    public void ScheduleQANotification()
    {
        if (int.TryParse(nottificationTimeInput.Text, out var minutes))
            Notifications.TestNotification(nottificationHeaderInput.Text, nottificationBodyInput.Text, minutes);
    }

    public void ScheduleNewUserNotification()
    {
        if (!int.TryParse(newUserNotifNumbernput.Text, out var day))
            return;
        Notifications.SheduleNewUSerNotificationForQA(day);
        // Puts the next day in the field, so that repeated clicks from 0 schedule days 0, 1, 2 and
        // so on.
        newUserNotifNumbernput.Text = $"{day + 1}";
    }

    /// <summary>Whoever reads them whole could log in as the player, so only their beginnings are shown.</summary>
    public void DisplayIOSAuthTokens()
    {
        var apple = AppleController.Instance.AppleData;
        // One token that is not empty is enough. The patterns do not match missing data, so before
        // any sign-in the second text is shown instead of an exception.
        var text = apple is { AuthorizationCode.Length: > 0 } or { IdentityToken.Length: > 0 }
            ? $"AuthorizationCode: {Shortened(apple.AuthorizationCode)}\nIdentityToken: {Shortened(apple.IdentityToken)}"
            : "Nobody has signed in with Apple on this device.";
        PopupManager.Instance.ShowMessagePopup(text, AddMode.ShowAndRemove);

        static string Shortened(byte[] secret)
        {
            var text = Encoding.UTF8.GetString(secret);
            // Must come before Hide, which would otherwise be given a text that Secrets does not
            // hold yet.
            LoggerController.Secrets.Add(text);
            return LoggerController.Secrets.Hide(text);
        }
    }

    public void ClearLocalNotification() => LocalNotificationController.Instance.DebugClearNotificationCount();

    private static void ResetRulesIfFew(int games)
    {
        // 5 games or fewer reset the flags, and so do 0 and negative numbers; 6 leave them as they
        // are.
        if (games <= GamesWithLessons)
            QAAdminPanelController.ResetFTUERules();
    }
}
