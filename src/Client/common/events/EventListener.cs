using common;
using Engine;

namespace ScriptableEvents;

/// <summary>What follows on one event: each response that is set is called, with the value of its type that the event carries.</summary>
public sealed class EventAndResponse
{
    public GameEvent? gameEvent { get; set; }
    public Action? response { get; set; }
    public Action<string>? responseForSentString { get; set; }
    public Action<int>? responseForSentInt { get; set; }
    public Action<float>? responseForSentFloat { get; set; }
    public Action<bool>? responseForSentBool { get; set; }

    public void EventRaised()
    {
        var host = Host.Current;
        host.Raise(response);
        host.Raise(responseForSentString, gameEvent!.sentString);
        host.Raise(responseForSentInt, gameEvent.sentInt);
        host.Raise(responseForSentFloat, gameEvent.sentFloat);
        host.Raise(responseForSentBool, gameEvent.sentBool);
    }
}

/// <summary>Listens while it is switched on: <c>&lt;eventAndResponses gameEvent="Deal" response="Hand.Open"/&gt;</c>.</summary>
[Element]
public sealed class EventListener : Component
{
    public List<EventAndResponse> eventAndResponses { get; set; } = [];

    public void OnEventRaised(GameEvent passedEvent)
    {
        foreach (var pairing in eventAndResponses.ToArray().Reverse())
        {
            if (pairing.gameEvent == passedEvent)
                pairing.EventRaised();
        }
    }

    protected override void OnEnabled() => eventAndResponses.Each(pairing => pairing.gameEvent?.Register(this));

    protected override void OnDisabled() => eventAndResponses.Each(pairing => pairing.gameEvent?.DeRegister(this));
}

/// <summary>Raises its event when a button or a clip says so.</summary>
[Element]
public sealed class EventRaiser : Component
{
    public GameEvent? eventToRaise { get; set; }

    public void RaiseEvent()
    {
        if (eventToRaise == null)
            Host.Log.Warning($"{this} has no event to raise.");
        else
            eventToRaise.Raise();
    }
}
