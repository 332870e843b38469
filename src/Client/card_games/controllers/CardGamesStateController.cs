using System.Globalization;
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames;

/// <summary>What the game remembers of each player on this device.</summary>
public abstract partial class CardGamesStateController : StateController
{
    private const string AvatarNewItemIds = "AvatarNewItemIds";
    private const string ContestRemindMe = "_ContestRemindMe";
    private const string AssignedBotId = "AssignedBotId";
    private const string LocalPushTime = "_localPushTime";
    private const string LocalPushDate = "_localPushDate";
    private const string LocalPushCount = "_localPushDate_Count";
    private const int NoLeaderboard = -1;

    public static new CardGamesStateController Instance => Singles.Get<CardGamesStateController>();

    private static int PlayersLevel => ModelManager.Instance.GetUser()?.GetLevel() ?? 0;

    private DateTime Now => Host.Time.Now.LocalDateTime;

    /// <summary>New avatar items; a letter before each id tells its type.</summary>
    public HashSet<string> GetNewAvatarItemIdsWithPrefix() => [.. Ids(AvatarNewItemIds)];

    /// <returns>False when it was new already.</returns>
    public bool AddNewAvatarItemId(string id, ItemType itemType)
    {
        var known = GetNewAvatarItemIdsWithPrefix();
        if (!known.Add(LetterOf(itemType) + id))
            return false;
        SetIds(AvatarNewItemIds, known);
        return true;
    }

    public void RemoveNewAvatarItemIds(IEnumerable<string> idsToRemove, ItemType itemType) =>
        SetIds(AvatarNewItemIds, GetNewAvatarItemIdsWithPrefix().Except(idsToRemove.Select(id => LetterOf(itemType) + id)));

    /// <summary>With nothing stored it holds the 0.</summary>
    public HashSet<int> GetRemindMeContestIdSet() => [.. Ids(ContestRemindMe).DefaultIfEmpty("0").Select(int.Parse)];

    public bool IsContestRemindMe(int contest_id) => GetRemindMeContestIdSet().Contains(contest_id);

    public void RemovedOldContestRemindMe(IEnumerable<Contest> futureContests) =>
        SetIds(ContestRemindMe, GetRemindMeContestIdSet().Intersect(futureContests.Select(contest => contest.Id)));

    /// <summary>One bot is remembered, for one leaderboard at a time.</summary>
    public void SetAssignedBotId(int leaderboardId, int botId)
    {
        if (leaderboardId == NoLeaderboard)
            return;
        Store.SetText(Own(AssignedBotId), $"{leaderboardId}:{botId}");
        LoggerController.Write($"Setting assign bot id: {botId}");
    }

    public int GetAssignedBotId(int leaderboardId)
    {
        if (leaderboardId == NoLeaderboard)
            return 0;
        var bot = 0;
        if (Store.GetText(Own(AssignedBotId)).Split(':') is [var leaderboard, var stored])
        {
            if (leaderboard == leaderboardId.ToString())
                bot = stored.ToIntOrDefault(0);
            else
                Store.Delete(Own(AssignedBotId));
        }
        LoggerController.Write($"Getting assign bot: {bot}");
        return bot;
    }

    public DateTime GetLastLocalNotificationTime() => ReadTime(LocalPushTime) ?? Now.AddDays(-1);

    public void SetLastLocalNotificationTime(DateTime now) => WriteTime(LocalPushTime, now);

    /// <summary>Begins anew each day.</summary>
    public int GetLocalPushDailyCount()
    {
        if (ReadTime(LocalPushDate) != Now.Date)
        {
            WriteTime(LocalPushDate, Now.Date);
            ChangeLocalPushCount(0);
        }
        return Store.GetInt(Own(LocalPushCount));
    }

    public void ChangeLocalPushCount(int value) => Store.SetInt(Own(LocalPushCount), value);

    public int GetLastLevelInAvatarCreatorPopup() => Store.GetInt(Own("LastLevelInAvatar"), PlayersLevel);

    public void SaveLastLevelInAvatarCreatorPopup() => Store.SetInt(Own("LastLevelInAvatar"), PlayersLevel);

    public string LoadSendGiftsJson() => Store.GetText(Own("User_sent_gifts"), "{}");

    public void SaveSendGiftsJson(JsonObject SendGiftsJson) => Store.SetText(Own("User_sent_gifts"), SendGiftsJson.ToJsonString());

    public long LoadLeaderboardFriendsUpdatedTime() => Store.GetText(Own("LB_Friends_Updated_Time"), "0").ToLong();

    public void SaveLeaderboardFriendsUpdatedTime(long time) => Store.SetText(Own("LB_Friends_Updated_Time"), time.ToString());

    private static char LetterOf(ItemType type) => type switch
    {
        ItemType.Face => 'F',
        ItemType.Hair => 'H',
        ItemType.Outfit => 'O',
        ItemType.Trophy => 'B',
        ItemType.Costume => 'C',
        _ => 'A',
    };

    private string[] Ids(string name) => Store.GetText(Own(name)).Split(',', StringSplitOptions.RemoveEmptyEntries);

    private void SetIds<T>(string name, IEnumerable<T> ids) => Store.SetText(Own(name), ids.Join(","));

    private DateTime? ReadTime(string name) =>
        DateTime.TryParseExact(Store.GetText(Own(name)), "s", CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : null;

    private void WriteTime(string name, DateTime time) => Store.SetText(Own(name), time.ToString("s", CultureInfo.InvariantCulture));
}
