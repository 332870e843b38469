using common;
using Engine;

namespace rummy.views;

/// <summary>The table's panel for a quest of the original kind.</summary>
[Element]
public sealed class GameQuestPanelView : Component, ITopHeaderInTablePanel
{
    public Action<bool>? OnIntroAnimDone { get; set; }

    public void CloseIfOpen() => NotBuilt.Yet();
}
