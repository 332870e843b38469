namespace Engine;

/// <summary>
/// What people use with the pointer or with keys. What it shows lies in a row; children that hang on its edges lie behind
/// that row or before it. Its looks are templates.
/// </summary>
public abstract class Control() : Line(0), IHover, ISelectable, IHasCursor
{
    private bool reacts = true, isPale;
    private Node? frame;

    /// <summary>The control's own switch. What can't be used looks pale; what only a group above holds back keeps its look.</summary>
    public bool Reacts
    {
        get => reacts;
        set
        {
            if (reacts == value)
                return;
            reacts = value;
            if (IsCreated)
                ShowState();
        }
    }

    /// <summary>Opened around the control while it is selected by keys.</summary>
    public Template? SelectionFrame { get; set; }

    /// <summary>What the frame lies around, where clips move that part alone. Null means the whole control.</summary>
    public Node? Framed { get; set; }

    public bool IsHovered { get; private set; }

    public bool CanBeUsed => reacts && IsRunning && Node.Reacts;

    Cursor IHasCursor.Cursor => Cursor;

    protected virtual Cursor Cursor => CanBeUsed ? Cursor.Hand : Cursor.Arrow;

    bool ISelectable.CanBeSelected => CanBeSelected;

    protected virtual bool CanBeSelected => CanBeUsed;

    /// <summary>Brings the looks in line with the control's state, after that changed.</summary>
    protected virtual void ShowState()
    {
        if (isPale == LooksPale)
            return;
        isPale = !isPale;
        // Visual by visual, because a group would cost a layer for each control.
        foreach (var visual in Node.AllBelow<Visual>())
            visual.IsPale = isPale;
    }

    protected virtual bool LooksPale => !reacts;

    protected internal override void OnCreated()
    {
        if (Node.Visual == null)
            Node.Add<TouchArea>();
        ShowState();
    }

    protected internal override void OnDisabled()
    {
        IsHovered = false;
        HideFrame();
        ShowState();
    }

    void IHover.OnPointerEnter(PointerEvent e)
    {
        IsHovered = true;
        ShowState();
    }

    void IHover.OnPointerExit(PointerEvent e)
    {
        IsHovered = false;
        ShowState();
    }

    void ISelectable.OnSelected()
    {
        if (Host.Input.IsSelectedByKeys && SelectionFrame != null)
            frame ??= SelectionFrame.Open(Framed ?? Node);
    }

    void ISelectable.OnDeselected() => HideFrame();

    protected void HideFrame()
    {
        frame?.Destroy();
        frame = null;
    }
}
