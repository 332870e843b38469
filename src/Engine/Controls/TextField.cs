namespace Engine;

/// <summary>A <see cref="TextEntry"/> in its frame.</summary>
public sealed class TextField : Control, IPress
{
    private bool isWriting;

    public event Action<string>? Changed;

    /// <summary>The field has been selected, so that the player can write.</summary>
    public event Action? Began;

    /// <inheritdoc cref="TextEntry.Ended"/>
    public event Action<string>? Ended;

    /// <inheritdoc cref="TextEntry.Submitted"/>
    public event Action<string>? Submitted;

    public TextEntry Entry { get; set; } = null!;

    /// <summary>What is seen only while the player writes here.</summary>
    public Node? WritingLook { get; set; }

    public string Text { get => Entry.Content; set => Entry.Content = value; }
    public string Placeholder { get => Entry.Placeholder; set => Entry.Placeholder = value; }

    protected override bool CanBeSelected => false;

    protected override Cursor Cursor => CanBeUsed ? Cursor.Text : Cursor.Arrow;

    /// <summary>The player can write at once.</summary>
    public void Select() => Host.Input.Select(Entry.Node);

    protected internal override void OnCreated()
    {
        base.OnCreated();
        Entry.Changed += text => Host.Raise(Changed, text);
        Entry.Ended += text => Host.Raise(Ended, text);
        Entry.Submitted += text => Host.Raise(Submitted, text);
        WritingLook?.Active = false;
    }

    protected internal override void OnUpdate()
    {
        if (isWriting == (Host.Input.Selected == Entry.Node))
            return;
        isWriting = !isWriting;
        WritingLook?.Active = isWriting;
        if (isWriting)
            Host.Raise(Began);
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        // A press in the frame's margin places the caret too, and a drag selects.
        if (CanBeUsed)
            e.HandTo(Entry.Node);
    }

    protected override void ShowState()
    {
        base.ShowState();
        if (Reacts)
        {
            Entry.Node.Get<Group>()?.Reacts = true;
            return;
        }
        Entry.Node.GetOrAdd<Group>().Reacts = false;
        if (Host.Input.Selected == Entry.Node)
            Host.Input.Select(null);
    }
}
