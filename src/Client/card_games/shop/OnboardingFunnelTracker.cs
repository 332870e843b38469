using common.facebook;

namespace common.controllers;

/// <summary>Reports the steps of a newcomer to the social network, named after his group in an experiment.</summary>
public sealed class OnboardingFunnelTracker(string expId)
{
    public bool TrackEvents { get; set; }

    public void LogEvent(string eventName)
    {
        if (TrackEvents)
            FacebookController.Instance.LogAppEvent($"OF4_{ExperimentsManager.Instance.GetValue(expId)}_{eventName}");
    }
}
