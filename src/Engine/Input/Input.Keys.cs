using SkiaSharp;

namespace Engine;

public sealed partial class Input
{
    private readonly List<BackHandler> backHandlers = [];

    /// <summary>A key that nobody used up.</summary>
    public event Action<KeyPress>? KeyPressed;

    /// <summary>Who gets typed text now; hosts turn input methods on for it.</summary>
    public ITextInput? TextInput => Selected == null ? null : Running<ITextInput>(Selected);

    /// <summary>Where on the canvas typed text goes on.</summary>
    public SKRect Caret =>
        TextInput is { } input ? Selected!.WorldMatrix.Seen().MapRect(Ask(input, static input => input.Caret, default)) : default;

    /// <summary>
    /// Puts a handler on top of those for the back key, Escape. The key goes to the newest one whose owner is running; if
    /// that answers false, to the next.
    /// </summary>
    public BackHandler HandleBack(Component owner, Func<bool> take)
    {
        var handler = new BackHandler(backHandlers, owner, take);
        backHandlers.Add(handler);
        handler.End = owner.AtEnd(handler.Dispose);
        return handler;
    }

    /// <summary>For a key that <see cref="IKeys"/> took and found no use for later: it does what it does everywhere.</summary>
    public void PassOn(KeyPress key)
    {
        if (!Command(key))
            host.Raise(KeyPressed, key);
    }

    private void Press(KeyPress key)
    {
        Modifiers = key.Modifiers;
        if (!IsTakenBySelected(key))
            PassOn(key);
    }

    private bool IsTakenBySelected(KeyPress key)
    {
        for (var node = Selected; node != null; node = node.Parent)
        {
            // A handler that failed had begun to do something, so nobody else should do more.
            if (Any<IKeys>(node, handler => handler.OnKeyDown(key), ifItFails: true))
                return true;
        }
        return false;
    }

    private bool Command(KeyPress key) => key.Key switch
    {
        KeyCode.Tab => SelectNext(key.HasShift ? -1 : 1),
        KeyCode.Enter => !key.IsRepeat && Submit(),
        KeyCode.Space => TextInput != null || (!key.IsRepeat && Submit()),
        KeyCode.Escape => !key.IsRepeat && GoBack(),
        _ => false,
    };

    private bool Submit() =>
        CanReach(Selected) && HandlerOf<ISubmit>(Selected) is { } node && Call<ISubmit, Input>(node, this, static (handler, _) => handler.OnSubmit());

    private bool GoBack()
    {
        for (var i = backHandlers.Count - 1; i >= 0; i--)
        {
            var handler = backHandlers[i];
            if (handler.Owner.IsRunning && Ask(handler, static handler => handler.Take(), ifItFails: true))
                return true;
            // It may have taken others off.
            i = Math.Min(i, backHandlers.Count);
        }
        return false;
    }

    private void Type(string text)
    {
        if (TextInput != null)
            Call<ITextInput, string>(Selected!, text, static (input, text) => input.OnTextTyped(text));
    }

    private void Compose(in RawEvent raw)
    {
        if (TextInput != null)
            Call<ITextInput, RawEvent>(Selected!, raw, static (input, raw) => input.OnTextComposed(raw.Text, raw.Start, raw.Length));
    }
}

/// <summary>Takes the back key until it is disposed or its owner ends.</summary>
public sealed class BackHandler : IDisposable
{
    private readonly List<BackHandler> all;

    internal BackHandler(List<BackHandler> all, Component owner, Func<bool> take) => (this.all, Owner, Take) = (all, owner, take);

    internal Component Owner { get; }
    internal Func<bool> Take { get; }
    internal EndCall? End { get; set; }

    public override string ToString() => Owner.ToString();

    public void Dispose()
    {
        all.Remove(this);
        End?.Dispose();
    }
}
