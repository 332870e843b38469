using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The short forms that start a tween, on a node or on any of its components. "To" leads to a value, "By" adds an amount:
/// two of the latter at once add up. Times are in seconds, or <see cref="Pace.At"/> a speed.
/// </summary>
public static class Animations
{
    extension(TreeObject thing)
    {
        /// <summary>Any value of one's own.</summary>
        public Tween<T> Animate<T>(Func<T> get, Action<T> set, T to, Pace pace, Ease? ease = null, double delay = 0)
        {
            var math = Arithmetic.Of<T>();
            return thing.Start(get, set, start => new(part => math.Between(start, to, part), math.Size(math.Subtract(to, start))), pace, ease, delay);
        }

        /// <summary>Hands on the values from one to another: for numbers that count up, and for what can only be set.</summary>
        public Tween<T> Animate<T>(T from, T to, Pace pace, Action<T> set, Ease? ease = null, double delay = 0) =>
            thing.Animate(() => from, set, to, pace, ease, delay);

        /// <summary>Adds an amount to a value of one's own.</summary>
        public Tween<T> AnimateBy<T>(Func<T> get, Action<T> set, T amount, Pace pace, Ease? ease = null, double delay = 0)
        {
            var math = Arithmetic.Of<T>();
            return thing.Start(get, set, _ => new(part => math.Scale(amount, part), math.Size(amount)), pace, ease, delay, true);
        }

        /// <summary>Plays tweens and calls in a set order. The function makes the tweens and gives each its place.</summary>
        public Sequence Sequence(Action<Sequence> build, Ease? ease = null)
        {
            var host = thing.NodeHere.Host;
            var sequence = new Sequence(thing, host, build, ease ?? Ease.Linear);
            host.Tweens.Add(sequence);
            return sequence;
        }

        public Tween<Vector2> MoveTo(Vector2 to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.Position, (n, v) => n.Position = v, to, pace, ease, delay);

        public Tween<float> MoveXTo(float to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.X, (n, v) => n.X = v, to, pace, ease, delay);

        public Tween<float> MoveYTo(float to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.Y, (n, v) => n.Y = v, to, pace, ease, delay);

        public Tween MoveYBy(float amount, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.By(OffsetKind.Place, new(0, amount, 0), pace, ease, delay);

        public Tween<float> LiftTo(float to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.Lift, (n, v) => n.Lift = v, to, pace, ease, delay);

        /// <summary>Moves to a place of the canvas, wherever the parent lies or goes.</summary>
        public Tween<Vector2> FlyTo(Vector2 canvasPosition, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.CanvasPosition, (n, v) => n.CanvasPosition = v, canvasPosition, pace, ease, delay);

        /// <summary>Moves through the points of a route, and turns with it if asked: then a node that looks to the right looks ahead.</summary>
        public Tween<Vector3> MoveAlong(Route route, Pace pace, Ease? ease = null, double delay = 0, bool turns = false) =>
            thing.Along(n => n.Position, (n, v) => n.Position = v, route, pace, ease, delay, turns);

        /// <summary>The same for a route on the canvas.</summary>
        public Tween<Vector3> FlyAlong(Route route, Pace pace, Ease? ease = null, double delay = 0, bool turns = false) =>
            thing.Along(n => n.CanvasPosition, (n, v) => n.CanvasPosition = v, route, pace, ease, delay, turns);

        public Tween<float> ScaleTo(float to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.Scale.X, (n, v) => n.Scale = new(v), to, pace, ease, delay);

        public Tween<Vector2> ScaleTo(Vector2 to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.Scale, (n, v) => n.Scale = v, to, pace, ease, delay);

        public Tween ScaleBy(Vector2 amount, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.By(OffsetKind.Scale, new(amount, 0), pace, ease, delay);

        /// <summary>Turns to an angle the shortest way.</summary>
        public Tween<float> TurnTo(float to, Pace pace, Ease? ease = null, double delay = 0)
        {
            var node = thing.NodeHere;
            return thing.Animate(() => Near(node.Turn, to), v => node.Turn = v, to, pace, ease, delay);
        }

        /// <summary>Turns by any number of degrees: 720 is twice around.</summary>
        public Tween TurnBy(float amount, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.By(OffsetKind.Angles, new(0, 0, amount), pace, ease, delay);

        /// <summary>Turns and tilts in space, around each axis the shortest way.</summary>
        public Tween<Vector3> TiltTo(Vector3 angles, Pace pace, Ease? ease = null, double delay = 0)
        {
            var node = thing.NodeHere;
            Vector3 Start() => new(Near(node.Angles.X, angles.X), Near(node.Angles.Y, angles.Y), Near(node.Angles.Z, angles.Z));
            return thing.Animate(Start, v => node.Angles = v, angles, pace, ease, delay);
        }

        public Tween<Vector2> SizeTo(Vector2 to, Pace pace, Ease? ease = null, double delay = 0) =>
            thing.To(n => n.Size, (n, v) => n.Size = v, to, pace, ease, delay);

        /// <summary>
        /// Opacity. A visual or a group fades alone; a node, or any other component's, with all below it, by a group that it gets if it needs one.
        /// </summary>
        public Tween<float> FadeTo(float to, Pace pace, Ease? ease = null, double delay = 0)
        {
            var node = thing.NodeHere;
            var visual = thing as Visual ?? (thing is not Group && node.Children.Count == 0 && node.Get<Group>() == null ? node.Visual : null);
            if (visual != null)
                return thing.Animate(() => visual.Opacity, v => visual.Opacity = v, to, pace, ease, delay);
            var group = node.GetOrAdd<Group>();
            return thing.Animate(() => group.Opacity, v => group.Opacity = v, to, pace, ease, delay);
        }

        /// <summary>Colours the node's visual.</summary>
        public Tween<SKColorF> TintTo(SKColorF to, Pace pace, Ease? ease = null, double delay = 0)
        {
            var visual = thing as Visual ?? thing.NodeHere.Visual ?? throw new InvalidOperationException($"{thing} shows nothing that could be tinted.");
            return thing.Animate(() => visual.Tint, v => visual.Tint = v, to, pace, ease, delay);
        }

        /// <summary>Swells by a part of the size and settles again.</summary>
        public Tween PunchScale(float amount, double seconds, float swings = 2) =>
            thing.ScaleBy(new(amount), seconds, Ease.Punch(swings));

        /// <summary>Turns to and fro.</summary>
        public Tween PunchTurn(float degrees, double seconds, float swings = 4) =>
            thing.TurnBy(degrees, seconds, Ease.Punch(swings));

        /// <summary>Trembles, always in the same way.</summary>
        public Tween Shake(float strength, double seconds, float swings = 6)
        {
            // Two swings that never fall into step look like chance.
            var (x, y) = (Ease.Punch(swings), Ease.Punch(swings * .73f));
            return thing.Offset(OffsetKind.Place, part => new Vector3(x.At(part), y.At(part), 0) * strength, seconds, Ease.Linear, 0);
        }

        /// <summary>Finishes the tweens of this node and of all below it.</summary>
        public void FinishTweens()
        {
            foreach (var tween in thing.NodeHere.Host.Tweens.Below(thing.NodeHere))
                tween.Finish();
        }

        /// <summary>Cancels the tweens of this node and of all below it.</summary>
        public void CancelTweens()
        {
            foreach (var tween in thing.NodeHere.Host.Tweens.Below(thing.NodeHere))
                tween.Cancel();
        }

        internal Node NodeHere => thing switch
        {
            Node node => node,
            Component component => component.Node,
            Scene scene => scene.Root,
            _ => throw new NotSupportedException($"{thing.GetType().Name} has no node."),
        };

        private Tween<T> To<T>(Func<Node, T> get, Action<Node, T> set, T to, Pace pace, Ease? ease, double delay)
        {
            var node = thing.NodeHere;
            return thing.Animate(() => get(node), v => set(node, v), to, pace, ease, delay);
        }

        private Tween By(OffsetKind kind, Vector3 amount, Pace pace, Ease? ease, double delay) =>
            thing.Offset(kind, part => amount * part, pace.For(amount.Length()), ease, delay);

        private Tween Offset(OffsetKind kind, Func<float, Vector3> way, double length, Ease? ease, double delay)
        {
            var node = thing.NodeHere;
            var tween = new OffsetTween(thing, node, kind, way, length, ease, delay);
            node.Host.Tweens.Add(tween);
            return tween;
        }

        private Tween<Vector3> Along(Func<Node, Vector2> get, Action<Node, Vector2> set, Route route, Pace pace, Ease? ease, double delay, bool turns)
        {
            var node = thing.NodeHere;
            return thing.Start(() => new Vector3(get(node), node.Turn), v =>
            {
                set(node, new(v.X, v.Y));
                if (turns)
                    node.Turn = v.Z;
            }, start => route.From(new(start.X, start.Y)), pace, ease, delay);
        }

        private Tween<T> Start<T>(Func<T> get, Action<T> set, Func<T, Way<T>> plan, Pace pace, Ease? ease, double delay, bool isOffset = false)
        {
            var host = thing.NodeHere.Host;
            var tween = new Tween<T>(thing, host, get, set, plan, pace, ease, delay, isOffset);
            host.Tweens.Add(tween);
            return tween;
        }
    }

    /// <summary>The same direction as <paramref name="angle"/>, at most half a turn from <paramref name="other"/>.</summary>
    private static float Near(float angle, float other) => other + MathF.IEEERemainder(angle - other, 360);
}
