namespace common.ims.model;

/// <summary>A moment in the game at which the server wants something done.</summary>
public sealed class IMSEvent
{
    public IMSEvent(string id, List<IMSDecision> decisions)
    {
        Id = id;
        Decisions = decisions;
        decisions.Each(decision => decision.SetImsEvent(this));
    }

    public string Id { get; }

    public List<IMSDecision> Decisions { get; }
}

/// <summary>What to do at an event, and with which zones.</summary>
public sealed class IMSDecision(int id, int weight, List<string> interactionZoneIds, List<string> values)
{
    public IMSEvent? ImsEvent { get; private set; }

    /// <summary>The kind of decision.</summary>
    public int Id => id;

    public IMSDecisionKind Kind => (IMSDecisionKind)id;

    public int Weight => weight;

    public List<string> InteractionZoneIds => interactionZoneIds;

    public List<string> Values => values;

    public void SetImsEvent(IMSEvent imsEvent) => ImsEvent = imsEvent;
}
