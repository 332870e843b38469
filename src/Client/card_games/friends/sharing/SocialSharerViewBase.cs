using Engine;

namespace common.controllers.social;

/// <summary>The sharers of a screen.</summary>
[Element]
public sealed class SocialSharerViewBase : Component
{
    public SharerBase[] sharers = [];

    public event Action? OnStartClick;

    public event Action? OnEndClick;

    /// <summary>True if the player could share anything.</summary>
    public bool IsSharingAvailable() => sharers.Any(sharer => sharer.Node.GetBelow<Button>()!.Reacts);

    public void Init() => sharers.Each(sharer => sharer.Config(RaiseStart, RaiseEnd));

    private void RaiseStart() => Host.Raise(OnStartClick);

    private void RaiseEnd() => Host.Raise(OnEndClick);
}
