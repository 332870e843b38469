using System.Drawing;
using System.Numerics;
using Engine;

namespace common;

public enum PathType
{
    Linear = 0,

    /// <summary>Runs smoothly through all waypoints.</summary>
    CatmullRom = 1,

    /// <summary>Each stretch takes three waypoints: its end first, then the two points that pull the way towards them.</summary>
    CubicBezier = 2,
}

/// <summary>Lies on a coin that serves as a pattern, and says how a trail of its copies flies. All places are on the canvas.</summary>
[Element]
public sealed class CometTrail : Component
{
    /// <summary>The settings of one trail, which can be changed without changing the pattern.</summary>
    public sealed record TrailData
    {
        public RectangleF startRect;
        public double unitDelay;
        public double duration;
        public int coinAmount;
        public PathType pathType;
        public required Ease ease;
        public required Vector2[] waypoints;
        public required Ease coinScaleEase;
        public float coinStartScale;
        public float coinMidScale;
        public float coinEndScale;
        public Action? onUnitReached;
        public Action? onTrailComplete;
    }

    /// <summary>The key of its pool of coins.</summary>
    public string templateName = "";

    /// <summary>Each coin starts at a random point in it.</summary>
    public RectangleF startRect;

    /// <summary>Seconds between two coins.</summary>
    public double unitDelay;

    /// <summary>Seconds of one coin's flight.</summary>
    public double duration;

    public int coinAmount;
    public PathType pathType;
    public Ease ease = Ease.Linear;
    public Vector2[] waypoints = [];
    public Action? onUnitReached;
    public Action? onTrailComplete;
    public Ease coinScaleEase = Ease.Linear;
    public float coinStartScale = 1;
    public float coinMidScale = 1;
    public float coinEndScale = 1;

    public TrailData GetTrailData() => new()
    {
        startRect = startRect,
        unitDelay = unitDelay,
        duration = duration,
        coinAmount = coinAmount,
        pathType = pathType,
        ease = ease,
        waypoints = [.. waypoints],
        coinScaleEase = coinScaleEase,
        coinStartScale = coinStartScale,
        coinMidScale = coinMidScale,
        coinEndScale = coinEndScale,
        onUnitReached = onUnitReached,
        onTrailComplete = onTrailComplete,
    };
}
