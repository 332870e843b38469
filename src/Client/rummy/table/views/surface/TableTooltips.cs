using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>How the small hints of a table come and go.</summary>
public static class TableTooltips
{
    extension(Node tooltip)
    {
        /// <summary>Scales and fades together: 1 is shown, 0 is gone.</summary>
        public Tween PopTo(float to, double seconds) =>
            tooltip.Sequence(fade => fade.Append(tooltip.ScaleTo(to, seconds)).Join(tooltip.GetOrAdd<Group>().FadeTo(to, seconds)));

        /// <summary>Hides it at once.</summary>
        public void PopAway()
        {
            tooltip.CancelTweens();
            tooltip.Scale = Vector2.Zero;
            tooltip.GetOrAdd<Group>().Opacity = 0;
        }
    }
}
