using Engine;

namespace rummy.views;

/// <summary>A place where a piece can join a meld. It pulses while the player holds such a piece, and shows its indication when the piece is over it.</summary>
[Element]
public class Rummy51Highlight : Component
{
    public Node indication = null!;

    public ContractMeldView meldView => Node.GetAbove<ContractMeldView>() ?? throw new InvalidOperationException($"{this} is not part of a meld view.");

    public virtual bool IsLeftHighlight() => meldView.leftHighlight == this;

    public bool IsRightHighlight() => meldView.rightHighlight == this;

    public bool IsJokerHighlight() => meldView.jokerHighlight == this;

    public virtual bool IsOverHighlight(PointerEvent eventData) => PointingAreaView.Holds(Node, eventData.Position);

    public void ShowIndication(bool show)
    {
        if (indication.Active == show)
            return;
        indication.Active = show;
        meldView.ShowHideHighlightAnimation(this, !show);
    }
}
