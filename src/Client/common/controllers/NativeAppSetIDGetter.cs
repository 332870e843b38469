using Engine;
using platform;

namespace common;

/// <summary>Asks systems that have one for the id that they give this device in all apps of one maker.</summary>
public sealed class NativeAppSetIDGetter : Component
{
    protected override void OnStarted()
    {
        if (Platform.Current.GetAppSetID?.Invoke() is { } id)
            StateController.Instance.AndroidAppSetID = id;
    }
}
