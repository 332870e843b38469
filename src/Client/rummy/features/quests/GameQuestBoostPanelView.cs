using common;
using Engine;

namespace rummy.views;

/// <summary>The table's panel for a boost quest.</summary>
[Element]
public sealed class GameQuestBoostPanelView : Component, ITopHeaderInTablePanel
{
    public Action<bool>? OnIntroAnimDone { get; set; }

    public void CloseIfOpen() => NotBuilt.Yet();

    public void MoveToEndGamePosition() => NotBuilt.Yet();
}
