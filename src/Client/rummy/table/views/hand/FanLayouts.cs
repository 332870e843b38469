using System.Numerics;
using rummy.rules;

namespace rummy.views;

/// <summary>A place in the fan, relative to its middle. y grows downwards and the angle turns clockwise.</summary>
public readonly record struct FanSlot(Vector2 Position, float Angle)
{
    /// <summary>The direction in which a piece rises out of the fan here.</summary>
    public Vector2 Up => new(MathF.Sin(float.DegreesToRadians(Angle)), -MathF.Cos(float.DegreesToRadians(Angle)));
}

/// <summary>The slots of the hand's fan for each hand size, from left to right. A size is computed once and never changes.</summary>
public sealed class FanLayouts
{
    private readonly Dictionary<int, FanSlot[]> layouts = [];

    /// <summary>Throws for a size that was not built.</summary>
    public IReadOnlyList<FanSlot> this[int handSize] => layouts[handSize];

    public IReadOnlyList<FanSlot>? Find(int handSize) => layouts.GetValueOrDefault(handSize);

    public void Build(int handSize, IRummyRules rules)
    {
        if (layouts.ContainsKey(handSize))
            return;
        var spread = rules.GetSpread(handSize);
        var divisor = rules.handangleMulti;
        var slots = new FanSlot[Math.Max(0, handSize)];
        for (var i = 0; i < slots.Length; i++)
        {
            // Two cards are held a little closer, and not quite evenly.
            if (handSize == 2)
                divisor += .1f;
            var angle = handSize == 1 ? 0 : (spread / (handSize - 1) * i - spread / 2) / divisor;
            var (sin, cos) = Math.SinCos(double.DegreesToRadians(angle));
            slots[i] = new(new Vector2((float)sin, (float)(1 - cos)) * rules.handSpreadRadius, angle);
        }
        layouts[handSize] = slots;
    }

    /// <summary>Gives a small hand the middle slots of the default fan, which must have been built with and without a drawn card.</summary>
    public void BuildSmaller(int handSize, int defaultHandSize)
    {
        if (layouts.ContainsKey(handSize))
            return;
        var whole = layouts[defaultHandSize + handSize % 2];
        layouts[handSize] = whole.AsSpan((whole.Length - handSize) / 2, handSize).ToArray();
    }
}
