using common;
using Engine;

namespace rummy.views;

/// <summary>The table's header, with the match's data and the menu.</summary>
public class HeaderView : Component
{
    public void CloseMenuIfOpen() => NotBuilt.Yet();
}
