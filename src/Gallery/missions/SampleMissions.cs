using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.ims;
using LocalServer;

namespace Gallery.missions;

/// <summary>Moves the missions of a game that is logged in, on the real server.</summary>
public static class SampleMissions
{
    public static Mission Held(MissionKind kind) => ModelManager.Instance.GetMission((Mission.MissionTypes)kind)
        ?? throw new InvalidOperationException($"The player has no {kind} mission: call {nameof(BeginMission)} first.");

    /// <summary>Logs in anew, with a new mission.</summary>
    public static void BeginMission(this TestGame game, MissionKind kind, int stages = 3)
    {
        var missions = game.World.Backend.Get<Missions>();
        missions.Next = kind;
        missions.Stages = stages;
        game.LogIn();
    }

    /// <summary>Sets a challenge's progress as a tester does, which finishes those before it, and fetches the missions.</summary>
    public static void SetProgress(this TestGame game, MissionKind kind, int order, int progress = int.MaxValue)
    {
        game.Ask<bool>(done => CardGamesCommManager.Instance.SetMission(Held(kind).Number, order, progress, (success, _) => done(success)));
        game.FetchMissions();
    }

    public static void FetchMissions(this TestGame game) => game.Ask<bool>(done => MissionController.Instance.RefreshDailyMission(done));

    /// <summary>Changes the player's running missions on the server, and fetches them.</summary>
    public static void ChangeMissions(this TestGame game, Action<PlayerMission> change)
    {
        var backend = game.World.Backend;
        backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => backend.Get<Missions>().Running(visit).ForEach(change));
        game.FetchMissions();
    }

    /// <summary>Lowers all bets to that of the cheapest table.</summary>
    public static void CountEveryTable(this TestGame game) =>
        game.ChangeMissions(mission => mission.Challenges.ForEach(challenge => challenge.Bet = Rooms.All[0].CheapestBuyIn));

    /// <summary>Opens one of the server's sample messages in place of all popups.</summary>
    public static void OpenSample(this TestGame game, string sample)
    {
        PopupManager.Instance.RemovePopups();
        game.GiveSample(sample);
        IMSController.Instance.TriggerEvent(IMSController.EVENT_LOGIN, deleteAfterTriggering: false);
    }

    /// <summary>Takes the prize that is shown, as a player does.</summary>
    public static void TakePrize(this TestGame game)
    {
        var popup = (cardGames.views.popups.AdHocMissionClaimPopup)PopupManager.Instance.GetOpenPopup!;
        var button = popup.IsAMission ? popup.claimMissionButton : popup.claimChallengeButton.Node;
        game.World.RunUntil(() => button.Active && popup.Node.Scale.X == 1);
        game.Press(button.Name);
        game.World.RunUntil(() => PopupManager.Instance.GetOpenPopup != popup);
    }
}
