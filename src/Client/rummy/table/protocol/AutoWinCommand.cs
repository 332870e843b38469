/*
 * Ends a running match from the server's message: progress is saved first, then the controller
 * gets the parsed end data with a score of zero for both seats.
 */
using common;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>The match is won without play, because the opponent has left it.</summary>
public sealed class AutoWinCommand : GameQueueCommand
{
    public override void Execute(MMessage message)
    {
        LoggerController.Write("EndRoundAutoWinCommand received");
        // Comes before the checks, so that a message ignored below doesn't hold up the queue.
        ReleaseQueue();
        var store = RummyModelManager.Instance;
        if (!MultiPlayerUtils.CheckGameID(message.GetString(0)) || store.GetTable() == null || GameController.Instance.IsSettled)
            return;
        store.SaveLastProgress();
        GameController.Instance.RoundEndAutoWin(BaseEndCommand.ParseEndData(message.GetString(1)), (0, 0));
    }
}
