using common;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>The answer to the player's quit.</summary>
public sealed class QuitGameCommand : Command
{
    private const int Done = 0;
    private const int NothingToDo = 1;

    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message)
    {
        LoggerController.Write("QUIT Commnad answer back");
        var game = GameController.Instance;
        var store = RummyModelManager.Instance;
        var status = message.GetInt(1);
        if (status == NothingToDo)
        {
            game.AwaitEndInsteadOfQuit();
            return;
        }
        if (status != Done || !MultiPlayerUtils.CheckGameID(message.GetString(0)) || store.GetTable() is not { } table)
        {
            LoggerController.Warning("Game Not found in quit command");
            game.GoToLobby();
        }
        else if (!game.IsSettled)
        {
            game.GameEnded = true;
            StopViews();
            store.SaveLastProgress();
            if (message.Params.Count > 2)
                game.LeaveTable(BaseEndCommand.ParseEndData(message.GetString(2)), BaseEndCommand.GetScores(table, message.GetComp(3)));
            else
                game.LeaveTable(null, (0, 0));
        }
        store.ClearCachedUsersStats();
    }

    private static void StopViews()
    {
        if (RummyGTFactory.Instance?.GetAnimationView() is { } view)
        {
            view.StopActiveDragging(false);
            view.HandView.LockHand();
            view.HandView.Enabled = false;
            view.ShuffleView?.TurnOffAllAnimations();
        }
        TableView.Instance?.TableContentsView.StopRoutines();
        OverlaysManager.Instance.GetActiveOverlay<PassTutorialOverlay>()?.Hide();
        GameController.Instance.SkipTutorial();
    }
}
