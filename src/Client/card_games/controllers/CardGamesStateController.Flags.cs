namespace cardGames;

/// <summary>What has been unlocked and still waits to be shown. The server keeps it, for all devices of the player.</summary>
public abstract partial class CardGamesStateController
{
    private const string TableUnlock = "Table_Unlock";
    private const string WorldUnlock = "World_Unlock_Key";
    private const string MatchItemUnlock = "Match_Item_Unlock_Key";
    private const string MissionUnlock = "ShouldShowMissionUnlockOverlay";
    private const string LeaderboardsUnlocked = "Should_Show_Leaderboards_Unlocked";
    private const string ContestsUnlocked = "Should_Show_Contests_Unlocked";
    private const string PiggyUnlocked = "piggyUnlocked";
    private const string CollectiblesUnlocked = "collectiblesUnlocked";
    private const string QuestsUnlocked = "questsUnlocked";
    private const string TopicalsUnlocked = "topicalsUnlocked";
    private const string PartyUnlockedShown = "partyUnlockedShown";

    private static ServerPlayerStateController Flags =>
        ServerPlayerStateController.Instance;

    public int GetLastLevelBeforePopups() => Flags.GetInt(TableUnlock, 0);

    public void SaveCurrentLevelForTableUnlock(int level) => Flags.Set(TableUnlock, level);

    public void SaveLevelUnlocked(string match_key, string world_key)
    {
        Flags.Set(WorldUnlock, world_key);
        Flags.Set(MatchItemUnlock, match_key);
    }

    public string GetLevelUnlockedItemKey() => Flags.GetString(MatchItemUnlock, "");

    public void RemoveLevelUnlcoked()
    {
        Flags.DeleteKey(WorldUnlock);
        Flags.DeleteKey(MatchItemUnlock);
    }

    public bool GetShouldShowMissionUnlockedOverlay() => IsSet(MissionUnlock);

    public void SetShouldShowMissionUnlockOverlay(int value) => Flags.Set(MissionUnlock, value);

    public bool GetShouldShowLeaderboardsUnlocked() => IsSet(LeaderboardsUnlocked);

    public void SetShouldShowLeaderboardsUnlocked() => Flags.Set(LeaderboardsUnlocked, 1);

    public bool GetShouldShowContestsUnlocked() => IsSet(ContestsUnlocked);

    public void SetShouldShowContestsUnlocked() => Flags.Set(ContestsUnlocked, 1);

    public void ClearShouldShowContestsUnlocked() => Flags.DeleteKey(ContestsUnlocked);

    public bool GetShouldShowPiggyUnlocked() => IsSet(PiggyUnlocked);

    public void SetShouldShowPiggyUnlocked() => Flags.Set(PiggyUnlocked, 1);

    public void ClearShouldShowPiggyUnlocked() => Flags.DeleteKey(PiggyUnlocked);

    public bool GetShouldShowCollectiblesUnlocked() => IsSet(CollectiblesUnlocked);

    public void SetShouldShowCollectiblesUnlocked() => Flags.Set(CollectiblesUnlocked, 1);

    public void ClearShouldShowCollectiblesUnlocked() => Flags.DeleteKey(CollectiblesUnlocked);

    public bool GetShouldShowQuestUnlocked() => IsSet(QuestsUnlocked);

    public void SetShouldShowQuestUnlock() => Flags.Set(QuestsUnlocked, 1);

    public void ClearShouldShowQuestUnlocked() => Flags.DeleteKey(QuestsUnlocked);

    public bool GetShouldShowTopicalUnlocked() => IsSet(TopicalsUnlocked);

    public void SetShouldShowTopicalUnlocked() => Flags.Set(TopicalsUnlocked, 1);

    public void ClearShouldShowTopicalUnlocked() => Flags.DeleteKey(TopicalsUnlocked);

    public bool WasPartyUnlockedShown() => Flags.GetInt(PartyUnlockedShown, 0) == 1;

    public void SetPartyUnlockedShown() => Flags.Set(PartyUnlockedShown, 1);

    public void ClearPartyUnlockedKeyShown() => Flags.DeleteKey(PartyUnlockedShown);

    private static bool IsSet(string flag) => Flags.GetInt(flag, 0) != 0;
}
