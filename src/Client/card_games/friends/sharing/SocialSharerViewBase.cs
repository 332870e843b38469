using Engine;

namespace common.controllers.social;

/// <summary>The sharers of a screen.</summary>
[Element]
public sealed class SocialSharerViewBase : Component
{
    public SharerBase[] sharers = [];

    public void Init() => sharers.Each(sharer => sharer.Config());
}
