using Velmora.Bits;

namespace cardGames;

/// <summary>Runs the timed events.</summary>
public sealed class NewTopicalsController : SingletonBehaviour<NewTopicalsController>
{
    /// <summary>False while a prize is being claimed and its animation runs.</summary>
    public bool isCollectAnimationOver = true;
}
