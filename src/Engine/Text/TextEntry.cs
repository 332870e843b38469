namespace Engine;

/// <summary>A text that the player writes, in its node's rectangle: on one line that moves along with the caret, or on several.</summary>
[Element(Content = nameof(Content))]
public partial class TextEntry : TextVisual
{
    private const char Dot = '•';

    private readonly EditedText edited = new();
    private string composition = "";

    /// <summary>The player or the game changed the text.</summary>
    public event Action<string>? Changed;

    /// <summary>The player went elsewhere.</summary>
    public event Action<string>? Ended;

    /// <summary>The player pressed Enter on a single line. He can go on writing, and press it again while an answer is on its way.</summary>
    public event Action<string>? Submitted;

    public string Content
    {
        get => edited.Text;
        set
        {
            var clean = Fit(value);
            if (clean == edited.Text)
                return;
            edited.Reset(clean);
            Tell();
        }
    }

    /// <summary>Shown while there is no text.</summary>
    public string Placeholder { get; set { field = value; Change(); } } = "";

    /// <summary>As in a string's length, which emoji fill faster; 0 for no limit.</summary>
    public int MaxLength { get => edited.MaxLength; set => edited.MaxLength = value; }

    /// <summary>Enter begins a new line.</summary>
    public bool HasLines { get; set { field = value; Change(); } }

    /// <summary>Shows dots, and copies nothing.</summary>
    public bool IsPassword { get; set { field = value; Change(); } }

    /// <summary>What is selected in <see cref="Content"/>; empty at the caret.</summary>
    public Range Selection => edited.Start..edited.End;

    /// <summary>Selects from one place in the text to another, where the caret then stands.</summary>
    public void SelectText(int from, int to)
    {
        edited.Select(Math.Clamp(from, 0, Content.Length), Math.Clamp(to, 0, Content.Length));
        Show();
    }

    public void SelectAll() => SelectText(0, Content.Length);

    private string Fit(string text)
    {
        text = PlainText.Clean(text);
        return HasLines ? text : text.Replace('\n', ' ');
    }

    private void Edit(Action change)
    {
        var before = Content;
        change();
        if (before == Content)
            Show();
        else
            Tell();
    }

    private void Tell()
    {
        Change();
        Show();
        if (IsCreated)
            Host.Raise(Changed, Content);
    }
}
