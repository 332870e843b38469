using common;
using Velmora.Bits;

namespace cardGames;

/// <summary>Runs the timed events.</summary>
public sealed class NewTopicalsController : SingletonBehaviour<NewTopicalsController>
{
    /// <summary>False while a prize is being claimed and its animation runs.</summary>
    public bool isCollectAnimationOver = true;

    /// <summary>The chest that the event's bar reaches next. The bar writes it.</summary>
    public ProgressBarCheckpoint? _upcomingProgressBarCheckpoint;

    public bool IsActive => NotBuilt.YetReturns(false);

    public void NewRoundStarted(bool newGame, bool missionsPresent) => NotBuilt.Yet();
}
