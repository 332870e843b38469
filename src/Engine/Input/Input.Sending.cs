namespace Engine;

public sealed partial class Input
{
    /// <summary>
    /// Sends a pointer event to a node or the nearest one above that takes its kind, and answers which one took it:
    /// <c>input.Send&lt;IClick&gt;(node, e, (handler, e) => handler.OnPointerClick(e))</c>.
    /// </summary>
    public Node? Send<T>(Node? to, PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        // Handlers send on the event that they are handling, so its answers must be as before afterwards.
        var answers = (e.IsPassed, e.Heir);
        var taker = Deliver(ref to, e, call);
        (e.IsPassed, e.Heir) = answers;
        return taker;
    }

    /// <param name="origin">Where to look first; afterwards the node to which the event was handed, if it was.</param>
    internal Node? Deliver<T>(ref Node? origin, PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        Node? giver = null;
        var node = origin;
        while (node != null)
        {
            // A handler may move or destroy its node.
            var above = node.Parent;
            (e.IsPassed, e.Heir) = (false, null);
            // The way up from the heir can lead past the giver, who would only give it away again.
            var isTaken = node != giver && Call(node, e, call);
            if (giver == null && e.Heir is { } heir)
                (giver, node, origin) = (node, heir, heir);
            else if (isTaken && !e.IsPassed)
                return node;
            else
                node = above;
        }
        return null;
    }

    /// <summary>Calls every running component of the node that takes this, and answers whether there was one.</summary>
    internal bool Call<T, TArgument>(Node node, TArgument argument, Action<T, TArgument> call) where T : class
    {
        var taken = false;
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (!component.IsOn || component is not T handler)
                continue;
            taken = true;
            try { call(handler, argument); }
            catch (Exception e) { host.Report(e, component, typeof(T).Name); }
            // It may have taken itself off the node.
            if (i < node.Components.Count && node.Components[i] != component)
                i--;
        }
        return taken;
    }

    /// <summary>Whether a running component of the node says yes.</summary>
    private bool Any<T>(Node node, Func<T, bool> question, bool ifItFails) where T : class
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is { IsOn: true } component && component is T handler && Ask(handler, question, ifItFails))
                return true;
        }
        return false;
    }

    internal TAnswer Ask<T, TAnswer>(T handler, Func<T, TAnswer> question, TAnswer ifItFails) where T : class
    {
        try
        {
            return question(handler);
        }
        catch (Exception e)
        {
            host.Report(e, handler, typeof(T).Name);
            return ifItFails;
        }
    }

    /// <summary>The node, or the nearest above, that would take this.</summary>
    internal static Node? HandlerOf<T>(Node? node) where T : class
    {
        for (; node != null; node = node.Parent)
        {
            if (Running<T>(node) != null)
                return node;
        }
        return null;
    }

    internal static T? Running<T>(Node node) where T : class
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is { IsOn: true } component && component is T handler)
                return handler;
        }
        return null;
    }
}
