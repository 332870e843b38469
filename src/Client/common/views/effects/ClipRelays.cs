using cardGames;
using Engine;

namespace common;

// Clips call these at their moments.

/// <summary>Tells the shop when its page has turned far enough for the gems to be filled in.</summary>
[Element]
public sealed class GemStoreAnimationEvent : Component
{
    public Action? onAnimationEnd { get; set; }

    public void InjectDataNow() => Host.Raise(onAnimationEnd);
}

/// <summary>Tells the timed event, of whichever kind it is, that its prize has been collected.</summary>
[Element]
public sealed class IsAnimationOver : Component
{
    public void OnAnimationEnd() => TopicalsController.Instance.isCollectAnimationOver = true;
}

[Element]
public sealed class DestroyOwnObject : Component
{
    public void SelfDestruct() => Node.Destroy();
}

[Element]
public sealed class SetSiblingLast : Component
{
    /// <summary>Lays its node over those beside it.</summary>
    public void SetSiblings() => Node.MoveTo(Node.Parent!.Children.Count - 1);
}
