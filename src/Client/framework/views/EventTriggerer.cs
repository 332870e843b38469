/*
 * Runs a list of calls when the component is created, started, enabled or disabled, handing them
 * to the host's guard one by one in list order.
 */
using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>A call that a template names.</summary>
public delegate void VelmoraEvent();

/// <summary>Makes calls at the turning points of its own life: <c>EventTriggerer.onEnableEvents="Refresh Shine.Play"</c>.</summary>
[Element]
public sealed class EventTriggerer : Component
{
    public List<VelmoraEvent> onAwakeEvents = [];
    public List<VelmoraEvent> onStartEvents = [];
    public List<VelmoraEvent> onEnableEvents = [];
    public List<VelmoraEvent> onDisableEvents = [];

    protected override void OnCreated() => PlayEvents(onAwakeEvents);

    protected override void OnStarted() => PlayEvents(onStartEvents);

    protected override void OnEnabled() => PlayEvents(onEnableEvents);

    protected override void OnDisabled() => PlayEvents(onDisableEvents);

    private void PlayEvents(List<VelmoraEvent> events)
    {
        // The loop walks a copy, so a call may change its own list without breaking the
        // enumeration; the change counts from the next run.
        foreach (var call in events.ToArray())
            Host.Guard(call.Invoke, this, "one of its calls");
    }
}
