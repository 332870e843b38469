/*
 * Builds an award from the message's first eight parameters and hands it, with the match total
 * from the ninth, to the controller of timed events.
 */
using cardGames;
using common.comm;

namespace rummy.comm;

/// <summary>An item of a timed event is awarded at the table.</summary>
public sealed class AwardItemsCommand : GameQueueCommand
{
    private const int MatchTotal = 8;

    public override void Execute(MMessage message)
    {
        ReleaseQueue();
        var award = new TopicalAward
        {
            PlanId = message.GetInt(0),
            ItemAssetId = message.GetInt(1),
            GameEventId = message.GetInt(2),
            AwardedTopicalPoints = message.GetInt(3),
            StageThreshold = message.GetInt(4),
            TopicalPointsBalance = message.GetInt(5),
            StageAssetId = message.GetInt(6),
            GameId = message.GetLong(7),
        };
        var topicals = NewTopicalsController.instance;
        // The total must be there and be a single value, not a composite, before GetInt reads it;
        // otherwise, or with no event active on the table, the award is dropped.
        if (!message.IsEmpty(MatchTotal) && !message.IsComp(MatchTotal) && topicals.IsTopicalActiveOnTable)
            topicals.InGameEventCompleted(award, message.GetInt(MatchTotal));
    }
}
