using cardGames;
using cardGames.models;
using cardGames.models.contests;
using common;
using Engine;
using rummy.models;
using static common.models.MAvatarModel;

namespace Client.Tests;

public sealed class PlayerStateTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    private GameRun Start(int userId)
    {
        var run = new GameRun(folder.Place);
        LogIn(userId);
        return run;
    }

    private static void LogIn(int userId)
    {
        var user = new RummyUser();
        user.SetID(userId);
        ModelManager.Instance.SetUser(user);
        StateController.Instance.User_id = userId;
    }

    private static CardGamesStateController State => CardGamesStateController.Instance;

    [Fact]
    public void AFlagBelongsToItsPlayer()
    {
        using var run = Start(7);
        State.SetShouldShowPiggyUnlocked();
        State.SaveLevelUnlocked("match", "world");
        Assert.Equal((true, "match"), (State.GetShouldShowPiggyUnlocked(), State.GetLevelUnlockedItemKey()));
        State.ClearShouldShowPiggyUnlocked();
        State.RemoveLevelUnlcoked();
        Assert.Equal((false, ""), (State.GetShouldShowPiggyUnlocked(), State.GetLevelUnlockedItemKey()));
        State.SetShouldShowPiggyUnlocked();
        LogIn(8);
        Assert.False(State.GetShouldShowPiggyUnlocked());
        ModelManager.Instance.SetUser(null);
        State.SetShouldShowPiggyUnlocked();
        Assert.Contains("before Login", Assert.Single(run.Host.TakeErrors()).Text);
    }

    [Fact]
    public void ListsOfThePlayerKeepEachEntryOnce()
    {
        using var run = Start(7);
        Assert.Equal((true, false), (State.AddNewAvatarItemId("12", ItemType.Hair), State.AddNewAvatarItemId("12", ItemType.Hair)));
        State.AddNewAvatarItemId("12", ItemType.Body);
        Assert.False(State.AddNewAvatarItemId("12", ItemType.Accessory));
        State.RemoveNewAvatarItemIds(["12", "13"], ItemType.Hair);
        Assert.Equal(["A12"], State.GetNewAvatarItemIdsWithPrefix());

        Assert.Equal((true, false), (State.IsContestRemindMe(0), State.IsContestRemindMe(5)));
        run.Host.Preferences.SetText("7__ContestRemindMe", "3,5");
        State.RemovedOldContestRemindMe([new Contest { Id = 5 }, new Contest { Id = 7 }]);
        Assert.Equal([5], State.GetRemindMeContestIdSet());

        State.SetAssignedBotId(4, 9);
        Assert.Equal([9, 0, 0], new[] { 4, 6, 4 }.Select(State.GetAssignedBotId));
    }

    [Fact]
    public void NotificationsAreCountedAnewEachDay()
    {
        using var run = Start(7);
        Assert.Equal(run.Host.Now.LocalDateTime.AddDays(-1), State.GetLastLocalNotificationTime());
        var sent = new DateTime(2030, 5, 4, 3, 2, 1);
        State.SetLastLocalNotificationTime(sent);
        Assert.Equal((sent, 0), (State.GetLastLocalNotificationTime(), State.GetLocalPushDailyCount()));
        State.ChangeLocalPushCount(3);
        Assert.Equal(3, State.GetLocalPushDailyCount());
        run.Host.Now = run.Host.Now.AddDays(1);
        Assert.Equal(0, State.GetLocalPushDailyCount());
    }
}
