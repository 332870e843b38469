using Engine;

namespace rummy.views;

/// <summary>A slot of a tile meld. It takes no press itself, so a tap on it reaches the table controller like any other on the board.</summary>
public sealed class TessoraHighlight : Rummy51Highlight
{
    public override bool IsLeftHighlight() => base.IsLeftHighlight() || ((TessoraMeldView)meldView).halfLeftHighlight == this;

    /// <summary>A meld shows either its full slot or its half slot, and only the one that is shown counts.</summary>
    public override bool IsOverHighlight(PointerEvent eventData) => Node.IsActive && base.IsOverHighlight(eventData);
}
