using common;
using Engine;

namespace rummy;

/// <summary>A chest on the timed event's bar.</summary>
[Element]
public sealed class RummyTopicalV2Chest : Component
{
    /// <summary>Shows the checkpoint's state, amount and prize.</summary>
    public void Initialize(ProgressBarCheckpoint checkpointData) => NotBuilt.Yet();
}
