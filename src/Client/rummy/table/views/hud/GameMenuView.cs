using common;
using Engine;

namespace rummy.views;

/// <summary>The menu at the table.</summary>
[Element]
public sealed class GameMenuView : Component
{
    public void OpenMenuPanel(bool immediate) => NotBuilt.Yet();

    public void CloseMenuPanel(bool immediate) => NotBuilt.Yet();

    /// <summary>Takes the current table, after a rematch.</summary>
    public void GetTable() => NotBuilt.Yet();
}
