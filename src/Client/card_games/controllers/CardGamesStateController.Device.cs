using common;

namespace cardGames;

/// <summary>Values of the device that are only written and read.</summary>
public abstract partial class CardGamesStateController
{
    public int ShouldShowAlbumTimesUp() => Store.GetInt(Own("AlbumTimesUp"), 1);

    public void SetShowAlbumTimesUp(bool flag) => Store.SetInt(Own("AlbumTimesUp"), flag.ToInt());

    public string GetLastSeendMissionId() => Store.GetText(Own("_mission_id"));

    public void SetLastSeenMissionId(string mission_id) => Store.SetText(Own("_mission_id"), mission_id);

    public string GetTableChatTextFavorites(string type) => Store.GetText(Own($"_{type}table_chat"));

    public void SetTableChatTextFavorites(string type, string v) => Store.SetText(Own($"_{type}table_chat"), v);

    public string GetTableChatEmojiFavorites(string type) => Store.GetText(Own($"_{type}table_chat_emoji"));

    public void SetTableChatEmojiFavorites(string type, string v) => Store.SetText(Own($"_{type}table_chat_emoji"), v);

    public int GetLastOpenItemLevel() => Store.GetInt(Own("Last_Open_Item_Level"));

    public void SetLastOpenItemLevel(int level) => Store.SetInt(Own("Last_Open_Item_Level"), level);

    public bool IsFBShare(string key) => Store.GetInt(Own("FB_Share_" + key), 1) == 1;

    public void SetFBShare(string key, int val) => Store.SetInt(Own("FB_Share_" + key), val);

    public string LoadUserStatsJson() => Store.GetText(Own("User_Stats"));

    public void SaveUserStatsJson(string userStatsJson) => Store.SetText(Own("User_Stats"), userStatsJson);

    public int LoadLeaderboardFriendsNum() => Store.GetInt(Own("LB_Friends_Num"));

    public void SaveLeaderboardFriendsNum(int friendsNum) => Store.SetInt(Own("LB_Friends_Num"), friendsNum);

    public string GetUserDetails() => Store.GetText(Own("UserDetails"));

    public void SetUserDetails(string userDetails) => Store.SetText(Own("UserDetails"), userDetails);

    public bool GetShouldShowGameCenterLogin() => Store.GetInt(Own("GC_Login")) == 1;

    public void SetDontShowGameCenterLogin(int value) => Store.SetInt(Own("GC_Login"), value);

    public string GetPushToken() => Store.GetText(Own("Push_Token"));

    public void SetPushToken(string pushToken) => Store.SetText(Own("Push_Token"), pushToken);

    public int GetAvatarScreenPanelIndex() => Store.GetInt(Own("AvatarScreenPanelIndex"));

    public void SetAvatarScreenPanelIndex(int index) => Store.SetInt(Own("AvatarScreenPanelIndex"), index);

    public int GetAvatarScreenItemTypeIndex() => Store.GetInt(Own("AvatarScreenItemTypeIndex"));

    public void SetAvatarScreenItemTypeIndex(int index) => Store.SetInt(Own("AvatarScreenItemTypeIndex"), index);

    public bool GetLocalServerSetting() => Store.GetInt(Own("UseLocalServer")) == 1;

    public bool GetPiggyWasActiveAtLastUpdate() => Store.GetInt(Own("activePiggyLastUpdate")) == 1;

    public void SetActivePiggyAtLastUpdate(bool isActive) => Store.SetInt(Own("activePiggyLastUpdate"), isActive.ToInt());

    public int GetNumberOfNewDecks() => Store.GetInt(Own("newDecks"));

    public void SetNumberOfNewDecks(int deckNum) => Store.SetInt(Own("newDecks"), deckNum);

    public void ClearNumberOfNewDecks() => Store.Delete(Own("newDecks"));

    /// <summary>All players of the device share it.</summary>
    public string GetAdHocMissionProgress(string missionId) => Store.GetText("MissionProgress_" + missionId);

    public void SetAdHocMissionProgress(string missionId, string missionProgress) => Store.SetText("MissionProgress_" + missionId, missionProgress);
}
