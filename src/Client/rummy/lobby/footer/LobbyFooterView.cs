using common;
using Engine;

namespace rummy.views;

/// <summary>The bar with the features' buttons.</summary>
[Element]
public sealed class LobbyFooterView : Component
{
    public void RefreshAllButtons() => NotBuilt.Yet();

    public void SetQuestOrTopicalButton() => NotBuilt.Yet();
}
