using Engine;

namespace common.ims.views;

/// <summary>What a part of a downloaded template does when it is pressed or clicked. Wiring a part again replaces what it did before.</summary>
public sealed class MessageClick : Component
{
    private Action? clicked;
    private Action? pressed;

    /// <summary>Takes the click of the part's button, or else the release of the pointer. Does nothing for a part that is missing.</summary>
    public static void OnClick(Node? part, Action action)
    {
        if (On(part) is not { } route)
            return;
        if (route.clicked == null && route.Node.Get<Button>() is { } button)
            button.Clicked += route.Click;
        else if (route.clicked == null)
            route.Node.GetOrAdd<PointerUpHandler>().OnUp += route.Click;
        route.clicked = action;
    }

    /// <summary>Acts as soon as the pointer goes down. Does nothing for a part that is missing.</summary>
    public static void OnPress(Node? part, Action action)
    {
        if (On(part) is not { } route)
            return;
        if (route.pressed == null)
            route.Node.GetOrAdd<PointerDownHandler>().OnPress += route.Press;
        route.pressed = action;
    }

    /// <summary>Lets the part do nothing any more.</summary>
    public static void Silence(Node? part)
    {
        if (part?.Get<MessageClick>() is { clicked: not null } route)
            route.clicked = static () => { };
    }

    private static MessageClick? On(Node? part)
    {
        part?.GetOrAdd<ButtonsOverViewRummy>();
        return part?.GetOrAdd<MessageClick>();
    }

    private void Click() => clicked?.Invoke();

    private void Press() => pressed?.Invoke();
}
