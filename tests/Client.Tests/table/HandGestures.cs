using System.Numerics;
using Engine;
using rummy.views;

namespace Client.Tests;

/// <summary>How people use a table: slowly, slipping a little, or in haste.</summary>
internal static class HandGestures
{
    /// <summary>Long enough for a drop and what follows from it.</summary>
    private const double Rest = 1.2;

    extension(HeadlessHost host)
    {
        public void PressFor(double seconds, Vector2 at, Vector2 slip = default)
        {
            host.Press(at);
            host.Run(seconds / 2);
            host.MoveTo(at + slip);
            host.Run(seconds / 2);
            host.Release(at + slip);
            host.Run(Rest);
        }

        /// <param name="rest">The seconds after it.</param>
        public void DoubleClick(Vector2 at, double rest = Rest)
        {
            host.Click(at);
            host.Run(.1);
            host.Click(at);
            host.Run(rest);
        }

        /// <summary>Goes to a piece of the hand, and follows it there while it makes room for another one.</summary>
        /// <returns>Where the pointer is then.</returns>
        public Vector2 ReachFor(GamePieceView piece, Vector2 from, double seconds)
        {
            var frames = (int)(seconds * 60);
            for (var frame = 1; frame <= frames; frame++)
                host.MoveTo(new HandReach(from, piece.GripPoint).At((float)frame / frames));
            return piece.GripPoint;
        }

        /// <param name="seconds">Of the whole way.</param>
        /// <param name="letGo">The part of that time after which the piece is let go.</param>
        public void Reach(HandReach way, double seconds, float letGo)
        {
            host.Press(way.From);
            way.Lead(host, seconds * letGo, letGo);
            host.Release(way.At(letGo));
            host.Run(Rest);
        }

        /// <param name="hold">The seconds before the pointer moves.</param>
        /// <param name="places">Where the pointer goes, each in the given time.</param>
        public void Carry(Vector2 from, double hold, double seconds, params Vector2[] places)
        {
            host.Press(from);
            host.Run(hold);
            foreach (var place in places)
            {
                var frames = (int)(seconds * 60);
                for (var frame = 1; frame <= frames; frame++)
                    host.MoveTo(Vector2.Lerp(from, place, Ease.Out.At((float)frame / frames)));
                from = place;
            }
            host.Release(from);
            host.Run(Rest);
        }
    }
}
