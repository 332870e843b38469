using cardGames.comm;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common.ims;
using common.ims.model;
using LocalServer;

namespace Gallery.quests;

/// <summary>Moves the quest of a game that is logged in, on the real server.</summary>
public static class SampleQuests
{
    public static Quest Held => QuestsController.Instance.GetActiveQuest() ?? throw new InvalidOperationException($"The player has no quest: call {nameof(FetchQuests)} first.");

    /// <summary>The message with the quest's plain popup, to which the lobby's banner leads.</summary>
    public static IMSInteractionZone PlainZone => IMSController.Instance.FindIZoneByTemplateId("QU")
        ?? throw new InvalidOperationException("The messages have not come yet.");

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

    /// <summary>Finishes all stages up to this one, as a tester does, and fetches the quest.</summary>
    public static void FinishStages(this TestGame game, int stage)
    {
        game.Ask<bool>(done => CommManagerJava.Instance.ProgressStageForQuest(Held.QuestId, stage, (success, _) => done(success)));
        game.FetchQuests();
    }

    /// <summary>Ends a match at the server alone, at a table that counts.</summary>
    public static void EndMatch(this TestGame game, MatchOutcome outcome) =>
        game.World.Backend.Visit(PlayerId, visit => visit.EndMatch(new(outcome, "G", BuyIn: 10_000)));
}
