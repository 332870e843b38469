using common;
using common.comm;
using common.ims;
using common.utils;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>Rebuilds a Gin table from the server's snapshot, with the features around it.</summary>
public sealed class ReconnectCommand : RestoreTableCommand
{
    private const int HasPassedAt = 21;

    public override void ProcessReconnectCommand(MMessage message)
    {
        var snapshot = new TableSnapshot(message);
        var hasPassed = message.GetInt(HasPassedAt) == 1;
        Restore(snapshot, RestoreGin, hasDrawn: () => snapshot.Hand.Count > Controller.RummyRules!.HandSize);

        void RestoreGin(RummyTable table)
        {
            CheckHand(snapshot, isOwnTurn: table.CurrentPlayer == CLIENT_POS);
            AnimationView?.PassKnockView?.HasPlayerPassed = hasPassed;
            RestoreFeatures(table, snapshot);
        }
    }

    /// <summary>The error leaves the reconnect open, so the snapshot is asked for again. The views would ask for a short hand at once, and for ever.</summary>
    private static void CheckHand(TableSnapshot snapshot, bool isOwnTurn)
    {
        var size = Controller.RummyRules!.HandSize;
        var count = snapshot.Hand.Count;
        if (isOwnTurn && count != size && count != size + 1)
            throw new FormatException($"client received illegal hand (not {size}/{size + 1} cards) while re-connecting on its turn.");
        if (count < size && snapshot.State < GameState.BetweenRounds)
            throw new FormatException($"The snapshot's hand has {count} cards, but a hand has at least {size}.");
    }

    private static void RestoreFeatures(RummyTable table, TableSnapshot snapshot)
    {
        if (MultiPlayerUtils.ReadExtraData(snapshot.StartData).ObjectOrNull("ims") is { } messages)
        {
            LoggerController.Write("IMS JSON RECONNECT GAME: " + messages.ToJsonString());
            IMSController.Instance.ParseIMSData(messages, fireChangeEvent: true);
        }
        OppoHandCardsInfo.ShowIfWanted();
        Controller.CachedBotData ??= MultiPlayerUtils.ReGenerateBotDataFromExisting([table.GetUser(GameController.OPPONENT)!]);
    }
}
