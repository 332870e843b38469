using common;
using Engine;

namespace rummy.views;

/// <summary>The sort, hunt and going-out buttons.</summary>
public class ButtonsSpinView : Component
{
    public Node? buttonArea;

    public void SetSortButtonInteractability(bool interactable) => NotBuilt.Yet();
}
