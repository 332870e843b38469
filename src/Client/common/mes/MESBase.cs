using System.Text.Json.Nodes;
using Engine;

namespace common.mes;

/// <summary>
/// Runs the server's marketing rules: for each event, the first set of rules whose conditions all hold decides. This game gets its
/// messages by in-app messaging and has no subclass, so <see cref="Current"/> stays null.
/// </summary>
public abstract class MESBase : Component
{
    public static MESBase? Current => Singles.Find<MESBase>();

    /// <summary>The sets of rules of each event, in the server's order.</summary>
    public Dictionary<string, List<MESSet>> EventMap { get; } = [];

    /// <summary>The store's product ids of the packages that the rules sell, by package id.</summary>
    public Dictionary<string, string> MESPackageIds { get; } = [];

    /// <summary>The last material that sells a package.</summary>
    public MESMaterial? PO_material { get; set; }

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Does nothing for an empty object. Otherwise replaces the rules of the events in it.</summary>
    /// <param name="clearAllEvents">Drops the rules of all other events too.</param>
    public void ParseMESJson(JsonObject? json, bool clearAllEvents) => MESJsonParser.Parse(this, json, clearAllEvents);

    /// <returns>True if decisions were handed on.</returns>
    public virtual bool Execute(int eventId, bool banners)
    {
        LoggerController.Write($"Executing event: {eventId}");
        return EventMap.GetValueOrDefault($"{eventId}")?.Find(set => set.Validate()) is { } set && DoDecision(set, eventId, banners);
    }

    public bool DoDecision(MESSet set, int eventId, bool banners)
    {
        if (set.Decisions.Count == 0)
            return false;
        if (banners)
            ExecuteBannerDecision(set.Decisions);
        else
            ExecuteDecision(set.Decisions, eventId);
        return true;
    }

    public abstract long GetOperandValue(int operandId);

    public abstract void ExecuteDecision(List<MESDecision> decisions, int eventId);

    public abstract void ExecuteBannerDecision(List<MESDecision> decisions);

    /// <param name="delta">The coins that are missing.</param>
    public abstract void HandleInsufficientFunds(long delta, AddMode addMode);
}
