using Engine;

namespace common;

public enum ProgressBarCheckpointState { Unreached = 0, ReadyToCollect = 1, Collected = 2 }

/// <summary>A chest on a <see cref="GenericProgressBar"/>.</summary>
public record struct ProgressBarCheckpoint
{
    /// <summary>The progression at which it lies.</summary>
    public int progressBarValue;

    /// <summary>Its place along the bar, from 0 to 1.</summary>
    public float normalizedProgressBarLocation;

    /// <summary>What the bar makes the marker from.</summary>
    public Template checkpointTemplate;

    /// <summary>The marker; null until a bar has made it.</summary>
    public Node? checkpointGo;

    public ProgressBarCheckpointState state;

    /// <summary>Counts from 0.</summary>
    public int orderID;

    /// <summary>The chest's picture, kept for its views. The bars don't use it.</summary>
    public string? _currentChest;
}

/// <summary>Orders checkpoints by their value; those with the same value are equal.</summary>
public sealed class ProgressBarCheckpointComparer : IComparer<ProgressBarCheckpoint>
{
    public int Compare(ProgressBarCheckpoint x, ProgressBarCheckpoint y) => x.progressBarValue.CompareTo(y.progressBarValue);
}
