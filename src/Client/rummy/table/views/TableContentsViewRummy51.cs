namespace rummy.views;

/// <summary>The contents view of Contract, and the base of that of the tiles.</summary>
public class TableContentsViewRummy51 : BaseTableContentsView
{
    public ButtonsSpinView? ButtonsView { get; set; }
}
