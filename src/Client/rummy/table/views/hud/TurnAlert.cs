using Engine;

namespace rummy.views;

/// <summary>The ticking in the last seconds of a turn. Whoever counts a turn down has one.</summary>
internal sealed class TurnAlert
{
    private const float LongestAlert = 10;

    private bool hasBegun;

    /// <summary>Call it in every frame of the turn.</summary>
    /// <param name="isDecided">The time doesn't matter any more, as while a player goes out.</param>
    public void Update(float remainingTime, float roundTime, bool isDecided)
    {
        if (!hasBegun && remainingTime <= Math.Min(roundTime / 4, LongestAlert))
        {
            hasBegun = true;
            RummySoundsController.Instance.PlayTurnTimerAlert();
        }
        if (hasBegun && isDecided)
            Stop();
    }

    /// <summary>The sound service holds an alert until it is stopped, and plays no other meanwhile. So each way out of a turn must come here.</summary>
    public void End()
    {
        if (hasBegun)
            Stop();
        hasBegun = false;
    }

    private static void Stop() => Singles.Find<RummySoundsController>()?.StopTurnTimerAlert();
}
