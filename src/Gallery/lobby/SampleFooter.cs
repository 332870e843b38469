/*
 * Fills the models behind the lobby's footer with a mission, a quest, an album, a challenge banner
 * and a mini game. Each setter replaces what its feature held, and those for the quest and the
 * album then fire an event, so that views already open can follow. Refresh redraws the buttons
 * from these models and is therefore called after the setters. Setters that build an object also
 * return it, so a scene can go on using it.
 */
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common.collectibles;
using common.ims;
using common.utils;
using Engine;
using rummy.models;
using rummy.views;
using Velmora.Bits.Minigame;

namespace Gallery;

/// <summary>Puts the data behind the footer's buttons into the models, as the features' controllers do.</summary>
public static class SampleFooter
{
    private static ModelManager Store => ModelManager.Instance;

    /// <summary>Fills footer, slots and sign-in buttons as a login does.</summary>
    public static void Refresh(Node lobby)
    {
        // Without a mission the footer would write a flag, and most samples have no server to take it.
        if (!Store.DailyMissionExist)
            SetMission(progress: 2, total: 3, MissionController.ChallengeStatus.InProgress);
        // The footer and the social buttons may be missing from the given node, but the slot
        // controller below must exist.
        lobby.GetBelow<LobbyFooterView>()?.RefreshAllButtons();
        lobby.GetBelow<LobbyLeftSocialButtonView>()?.SetSocialButtonsState(true);
        var slots = lobby.GetBelow<DynamicLobbyFooterController>()!;
        for (var slot = 0; slot < slots.genericBtns.Count; slot++)
            slots.UpdateButtonByIndex(slot);
    }

    /// <summary>The last of the challenges is the active one.</summary>
    public static Mission SetMission(int progress, int total, params MissionController.ChallengeStatus[] challenges)
    {
        // The active index is the number of statuses less one: two statuses give 1, while none
        // would give -1. Pass at least one.
        var mission = new RummyMission(Host.Current.Time.Now.UtcDateTime.AddDays(1))
        {
            MissionType = Mission.MissionTypes.Standard,
            Status = MissionController.MissionStatus.InProgress,
            Active_challenge_index = challenges.Length - 1,
        };
        // Every challenge gets the same progress and a single threshold, total; only the status
        // differs.
        foreach (var status in challenges)
        {
            mission.AddChallenge(new RummyChallenge
            {
                Type = rummy.controllers.RummyMissionController.ChallengeType.Play_X_Games,
                Status = status,
                Progress = progress,
                Thresholds = [total],
            });
        }
        // The mission goes into the store twice, in the list of daily missions and as the current
        // one.
        Store.SetDailyMissions([mission]);
        Store.SetMission(mission);
        return mission;
    }

    /// <summary>A boost quest that gives three bags at the tables from 20,000 coins on, and one at all others.</summary>
    public static Quest SetQuest(int percent, long secondsLeft, int stagesToCollect = 0, double momentum = 1)
    {
        // Read once, so that the quest's end and the momentum's end count from the same moment.
        var now = DateUtils.UnixTimestamp();
        // The one stage has a target of 100 points, which makes percent its points as well. A
        // stagesToCollect of 2 adds completed stages 1 and 2; the default of 0 adds none. Momentum
        // ends after 60 seconds, whatever secondsLeft says.
        var quest = new Quest
        {
            QuestId = 1,
            RewardId = 1,
            State = QuestState.Active,
            EndDate = now + secondsLeft,
            Stages = [new() { CurrentQuestPoints = percent, TargetQuestPoints = 100 }],
            CompletedStages = [.. Enumerable.Range(1, stagesToCollect).Select(stage => new CompletedQuestStage(stage, stage, QuestStageState.Completed))],
            CurrentMomentumData = new() { Factor = momentum, EndDate = now + 60 },
            QuestBoostDefilterList = [Boost(minBuyIn: 20_000, new(BagId: 2, BagQuantity: 3)), Boost(minBuyIn: 0, new(BagId: 0, BagQuantity: 1))],
        };
        IMSController.Instance.AddIZone("quest", new() { Id = "quest", TemplateId = "QU", OptionalParams = new() { ["diceId"] = "1" } });
        Store.SetQuests(new([quest]));
        // Fired last, when zone and quest are both in place for the listeners.
        QuestsController.Instance.FireEmptyDataReceivedEvent();
        return quest;

        // Ranges have no upper limit, so a buy-in of 20,000 lies in both of the quest's filters;
        // the narrower one comes first in the list.
        static QuestLobbyDefilterData Boost(int minBuyIn, BagData bag) => new(new RummyTableFilterData { MinBuyIn = minBuyIn, MaxBuyIn = int.MaxValue }, bag);
    }

    /// <summary>
    /// With a total of 100 cards, percent is also the number of cards collected. The new album
    /// replaces the whole list before the event tells the lobby.
    /// </summary>
    public static CollectiblesAlbumModel SetAlbum(int percent, long secondsLeft, int packs = 0)
    {
        var album = new CollectiblesAlbumModel
        {
            id = 1,
            endDate = DateUtils.UnixTimestamp() + secondsLeft,
            collectedNumberOfCards = percent,
            totalNumberOfCards = 100,
            numberOfPacks = packs,
        };
        var albums = CardGamesCollectiblesController.Instance;
        albums.Basecontroller.collectiblesModel.albums = [album];
        albums.FireLobbyDataArrived();
        return album;
    }

    public static void OpenChallengeAndMiniGame()
    {
        IMSController.Instance.AddBannerByLocation(new() { Id = "challenge", Location = "F2" });
        MiniGameModel.Instance.ActivePlan = 1;
        MiniGameModel.Instance.SetTickets(1);
    }
}
