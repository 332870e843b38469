using cardGames;
using cardGames.models;
using cardGames.quests;
using rummy.controllers;
using rummy.models;

namespace rummy;

/// <summary>Adds the tags of rummy's missions, and follows the player's quests and inventory.</summary>
public sealed class RummyNotificator : CardGamesNotificator
{
    private static readonly string[] missionTags = ["dm_not_colleted", "dm_last_action", "dm_super_mission", "dm_challenge"];

    public override void SetUserMissionTags() => Guard(() =>
    {
        if (RummyMissionController.Instance.getMissionTagData() is { } values)
            SendTags(missionTags.Zip(values).ToDictionary());
    });

    protected override void OnStarted()
    {
        base.OnStarted();
        var lobby = LobbyController.Instance;
        lobby.OnLogin += FollowPlayer;
        // Matches and purchases are counted in the models only after their answers have been read.
        var missions = MissionController.Instance;
        missions.OnEndGameMissionUpdated += FollowMissions;
        AtEnd(() =>
        {
            lobby.OnLogin -= FollowPlayer;
            missions.OnEndGameMissionUpdated -= FollowMissions;
        });
    }

    private void FollowMissions(MissionEndGameExtraData update) => SetUserMissionTags();

    /// <summary>Each login brings a new inventory.</summary>
    private void FollowPlayer()
    {
        var quests = QuestsController.Instance;
        quests.OnEndGameQuestUpdated -= SetUserQuestTags;
        quests.OnEndGameQuestUpdated += SetUserQuestTags;
        var inventory = RummyModelManager.Instance.Inventory;
        inventory.OnInventoryUpdate -= SetUserInventoryTags;
        inventory.OnInventoryUpdate += SetUserInventoryTags;
        SetUserInventoryTags();
    }
}
