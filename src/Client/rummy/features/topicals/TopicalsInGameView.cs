using common;
using Engine;

namespace rummy.views;

/// <summary>The table's panel for a timed event.</summary>
[Element]
public sealed class TopicalsInGameView : Component, ITopHeaderInTablePanel
{
    public Action<bool>? OnIntroAnimDone { get; set; }

    /// <summary>False on the end screen, until the player has its buttons.</summary>
    public bool Clickable { get; set; } = true;

    public void CloseIfOpen() => NotBuilt.Yet();

    public void ResetPosition() => NotBuilt.Yet();

    public void HideUnclaimedCounter() => NotBuilt.Yet();
}
