using System.Numerics;

namespace Engine;

/// <summary>What a person does with pointer and keys, each in steps of its own.</summary>
public static class Gestures
{
    private const double Frame = 1.0 / 60;

    extension(HeadlessHost host)
    {
        public void MoveTo(Vector2 point)
        {
            host.Input.PointerMoved(point);
            host.Step(Frame);
        }

        public void Press(Vector2 point)
        {
            host.Input.PointerPressed(point);
            host.Step(Frame);
        }

        public void Release(Vector2 point)
        {
            host.Input.PointerReleased(point);
            host.Step(Frame);
        }

        public void Click(Vector2 point)
        {
            host.MoveTo(point);
            host.Press(point);
            host.Release(point);
        }

        /// <summary>Clicks in the middle of a node; fails if nobody could.</summary>
        public void Click(Node node)
        {
            var middle = node.Middle;
            if (!node.IsActive)
                throw new InvalidOperationException($"{node} can't be clicked: it is not active.");
            var top = host.Display.FindTop(middle);
            if (top?.IsWithin(node) != true)
                throw new InvalidOperationException($"{node} can't be clicked: at {middle} the pointer finds {top?.ToString() ?? "nothing"}.");
            host.Click(middle);
        }

        public void Drag(Vector2 from, Vector2 to, int steps = 10)
        {
            host.MoveTo(from);
            host.Press(from);
            for (var i = 1; i <= steps; i++)
                host.MoveTo(Vector2.Lerp(from, to, (float)i / steps));
            host.Release(to);
        }

        public void Drag(Node node, Vector2 to, int steps = 10) => host.Drag(node.Middle, to, steps);

        public void Type(string text)
        {
            host.Input.TextTyped(text);
            host.Step(Frame);
        }

        public void PressKey(KeyCode key, Modifiers modifiers = Modifiers.None)
        {
            host.Input.KeyDown(key, modifiers);
            host.Input.KeyUp(key);
            host.Step(Frame);
        }
    }
}
