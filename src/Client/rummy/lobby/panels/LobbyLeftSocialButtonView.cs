using common;
using Engine;

namespace rummy.views;

/// <summary>The lobby's sign-in buttons.</summary>
[Element]
public sealed class LobbyLeftSocialButtonView : Component
{
    public void SetSocialButtonsState(bool isActive) => NotBuilt.Yet();
}
