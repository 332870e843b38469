using System.Text.Json.Nodes;

namespace Velmora.Bits.IMS;

// The framework's own picture of in-app messages. It parses none: the game fills them and hands them over through its adapter.

/// <summary>A part of an <see cref="IMSEvent"/>.</summary>
public abstract class IMSEventComponent
{
    public IMSEvent? ImsEvent { get; private set; }

    public virtual void SetImsEvent(IMSEvent imsEvent) => ImsEvent = imsEvent;
}

public sealed class IMSEvent
{
    public IMSEvent(string id, List<IMSDecision> decisions)
    {
        Id = id;
        Decisions = decisions;
        decisions.ForEach(decision => decision.SetImsEvent(this));
    }

    public string Id { get; }
    public List<IMSDecision> Decisions { get; }
}

/// <summary>One possible outcome of an event.</summary>
public sealed class IMSDecision(int id, int weight, List<string> values, List<string> interactionZoneIds) : IMSEventComponent
{
    public int Id => id;
    public int Weight => weight;
    public List<string> Values => values;

    /// <summary>The zones that this decision shows.</summary>
    public List<string> InteractionZoneIds => interactionZoneIds;
}

/// <summary>What a zone does when it is used.</summary>
public sealed class IMSAction(int id, List<IMSActionValue> values, JsonObject? dynamicContent = null) : IMSEventComponent
{
    public int Id => id;
    public List<IMSActionValue> Values => values;
    public JsonObject? DynamicContent => dynamicContent;

    public override string ToString() =>
        $"ID: {id}\nValues: {string.Concat(values.Select(value => value + "\n"))}\nDynamic: {dynamicContent?.ToJsonString() ?? "null"}";
}

public sealed record IMSActionValue(string Value, string ExternalPackageId, string ExtraData)
{
    public override string ToString() => $"ExtPackageID: {ExternalPackageId} extraData: {ExtraData} value: {Value}";
}

/// <summary>What the view of a zone fills in at run time.</summary>
public sealed class IMSDynamicContent(List<JsonObject>? content, List<JsonObject>? style, JsonObject? placeholders) : IMSEventComponent
{
    public List<JsonObject>? Content => content;
    public List<JsonObject>? Style => style;
    public JsonObject? Placeholders => placeholders;

    public override string ToString()
    {
        var lines = (content ?? []).Concat(style ?? []).Select(part => part.ToJsonString() + "\n");
        var text = string.Concat(lines) + placeholders?.ToJsonString();
        return text == "" ? "Null" : text;
    }
}

/// <summary>How long and where a zone may be seen.</summary>
public sealed class IMSViewLimit(long expires, string position, bool isVIsible) : IMSEventComponent
{
    public long Expires => expires;
    public string Position => position;
    public bool IsVIsible => isVIsible;
}

/// <summary>How often a zone may be used.</summary>
public sealed class IMSUseLimit(int count, int max) : IMSEventComponent
{
    public int Count => count;
    public int Max => max;
}
