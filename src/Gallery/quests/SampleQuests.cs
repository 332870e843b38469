using cardGames.comm;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.ims;
using common.ims.model;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace Gallery.quests;

/// <summary>Moves the quest of a game that is logged in, on the real server.</summary>
public static class SampleQuests
{
    public static Quest Held => QuestsController.Instance.GetActiveQuest()
        ?? throw new InvalidOperationException($"The player has no quest: call {nameof(FetchQuests)} first.");

    /// <summary>The message with the quest's plain popup, to which the lobby's banner leads.</summary>
    public static IMSInteractionZone PlainZone => IMSController.Instance.FindIZoneByTemplateId("QU")
        ?? throw new InvalidOperationException("The messages have not come yet.");

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    public static void FetchQuests(this TestGame game)
    {
        var list = ModelManager.Instance.GetQuestsList();
        game.Do(QuestsController.Instance.CheckIfNeedToGetQuests);
        game.World.RunUntil(() => ModelManager.Instance.GetQuestsList() != list);
    }

    /// <summary>Begins a new quest in place of whatever the player has.</summary>
    public static Quest BeginQuest(this TestGame game, QuestKind kind)
    {
        game.World.Backend.Get<Quests>().Next = kind;
        game.FetchQuests();
        return Held;
    }

    /// <summary>Lowers the quest's buy-in to that of the cheapest tables, and fetches it.</summary>
    public static void CountEveryTableForQuest(this TestGame game)
    {
        var backend = game.World.Backend;
        backend.Visit(PlayerId, visit => { backend.Get<Quests>().Running(visit)!.MinBuyIn = Rooms.All[0].CheapestBuyIn; });
        game.FetchQuests();
    }

    /// <summary>Leaves so few points to the stage's end that any match brings them, and fetches the quest.</summary>
    public static void LeadToEndOfStage(this TestGame game, int stage)
    {
        game.FinishStages(stage - 1);
        game.World.Backend.Visit(PlayerId, visit => { game.World.Backend.Get<Quests>().Running(visit)!.Points = Held.StagesTargetDPs[stage - 1] - 30; });
        game.FetchQuests();
    }

    /// <summary>Gives the quest its highest factor for the next half an hour, and fetches it.</summary>
    public static void GiveFullMomentum(this TestGame game)
    {
        game.World.Backend.Visit(PlayerId, visit =>
        {
            var quest = game.World.Backend.Get<Quests>().Running(visit)!;
            quest.MomentumLevel = 2;
            quest.MomentumEnds = visit.Now.AddMinutes(30);
        });
        game.FetchQuests();
    }

    /// <summary>Finishes all stages up to this one, as a tester does, and fetches the quest.</summary>
    public static void FinishStages(this TestGame game, int stage)
    {
        game.Ask<bool>(done => CommManagerJava.Instance.ProgressStageForQuest(Held.QuestId, stage, (success, _) => done(success)));
        game.FetchQuests();
    }

    /// <summary>Plays a match from the lobby to its end screen, where all phases have been shown.</summary>
    /// <param name="end">Ends the match; null lets a robot play it.</param>
    public static ModularEndGameOverlay PlayToEndScreen(this TestGame game, TableOffer table, Action<TestGame>? end = null)
    {
        game.World.RunUntil(() => LobbyController.Instance.Lobby_view != null && !AsyncSceneLoader.Instance.IsLoading);
        PopupManager.Instance.RemoveAllPopups();
        var match = game.FetchTable(table);
        var robot = end == null ? GinRobot.SitDown(game, match) : null;
        if (end != null)
        {
            game.Do(() => LobbyController.Instance.ConnectToTable(match));
            game.World.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal and < RummyGameState.EndGame }, gameSeconds: 60);
            end(game);
        }
        game.World.RunUntil(() => EndScreen is { EndGameUserControls.Node.Active: true } || CloseWhatBlocks(), gameSeconds: 3_600);
        robot?.Node.DestroyNow();
        return EndScreen!;
    }

    public static void ReturnToLobby(this TestGame game)
    {
        EndScreen!.EndGameUserControls.ReturnToLobby();
        game.World.RunUntil(() => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false });
    }

    /// <summary>The player wins without play.</summary>
    public static void Win(TestGame game) => game.World.Backend.Get<TableEvents>().AutoWin(PlayerId);

    public static void Quit(TestGame game) => game.Do(GameController.Instance.SendQuitGameCommand);

    /// <summary>Ends a match at the server alone, at a table that counts.</summary>
    public static void EndMatch(this TestGame game, MatchOutcome outcome) =>
        game.World.Backend.Visit(PlayerId, visit => visit.EndMatch(new(outcome, "G", BuyIn: 10_000)));

    /// <summary>A phase of the end screen may wait for a popup about something new.</summary>
    private static bool CloseWhatBlocks()
    {
        if (EndScreen != null && PopupManager.Instance.GetOpenPopup is { IsClosing: false })
            PopupManager.Instance.HidePopup();
        return false;
    }
}
